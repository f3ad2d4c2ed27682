#pragma once

#include <map>
#include <optional>
#include <string>

namespace Server {

struct Backend;

struct HttpRequest {
    std::string Method;
    /// Without its escapes.
    std::string Path;
    std::multimap<std::string, std::string> Query;
    std::string Authorization;
    std::string AcceptEncoding;
    std::string IfNoneMatch;
    std::string Body;
};

struct HttpResponse {
    int Status = 200;
    std::string Body = {};
    std::string Type = "text/plain";
    std::map<std::string, std::string> Headers = {};
};

/// What the level editor and the updater of the built-in content ask for; none for other addresses.
std::optional<HttpResponse> AnswerEditor(Backend& backend, const HttpRequest& request);
/// A file of "public" in the data folder, else a language file or a bundle that ships with the game.
HttpResponse AnswerWithFile(const Backend& backend, const HttpRequest& request);

} // namespace Server
