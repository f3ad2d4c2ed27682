/*
 * Collects the service's addresses and token from the environment and builds authorized requests
 * from them. `FromEnvironment` starts from the defaults of the struct and overwrites those that
 * have a variable. `Request` is the common base of the calls, and `StatusName` turns status codes
 * into text for messages.
 */
#include "tools/level_editor/service/ServiceSettings.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/core/utils/Format.h"

#include <cstdlib>
#include <map>

namespace Lexmoor::LevelEditor {

ServiceSettings ServiceSettings::FromEnvironment() {
    const auto read = [](const char* name, std::string& setting) {
        // `getenv` gives null for an unset variable, which keeps the default; a variable set to an
        // empty text does replace it.
        if (const char* value = std::getenv(name))
            setting = value;
    };
    ServiceSettings settings;
    read("LEXMOOR_CONFIG_MANAGER_URL", settings.ConfigManagerUrl);
    // The order matters: the development server follows the configuration manager's address as
    // just read, and its own variable, read next, can still override that. Without this line it
    // would keep the built-in default when only the first variable is set.
    settings.DevelopmentServerUrl = settings.ConfigManagerUrl;
    read("LEXMOOR_DEVELOPMENT_SERVER_URL", settings.DevelopmentServerUrl);
    read("LEXMOOR_EDITOR_TOKEN", settings.Token);
    read("LEXMOOR_TOKEN_PAGE", settings.TokenPage);
    return settings;
}

Network::HttpRequest ServiceSettings::Request(std::string url) const {
    // The method is left at its default; a caller that needs another, such as the PUT for saving,
    // changes it on the returned request.
    Network::HttpRequest request{.Url = std::move(url)};
    request.AddHeader("Authorization", Format("Bearer {0}", Token));
    return request;
}

std::string StatusName(int statusCode) {
    static const std::map<int, const char*> names{
        {200, "OK"},
        {201, "Created"},
        {202, "Accepted"},
        {204, "NoContent"},
        {304, "NotModified"},
        {400, "BadRequest"},
        {401, "Unauthorized"},
        {403, "Forbidden"},
        {404, "NotFound"},
        {405, "MethodNotAllowed"},
        {408, "RequestTimeout"},
        {409, "Conflict"},
        {413, "RequestEntityTooLarge"},
        {429, "TooManyRequests"},
        {500, "InternalServerError"},
        {502, "BadGateway"},
        {503, "ServiceUnavailable"},
        {504, "GatewayTimeout"},
    };
    return names.contains(statusCode) ? names.at(statusCode) : std::to_string(statusCode);
}

} // namespace Lexmoor::LevelEditor
