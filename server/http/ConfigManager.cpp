/*
 * Answers the level editor's requests on the content store: it reads and saves single sections,
 * and gives out the whole configuration or chosen tabs of one language. `AnswerEditor` takes two
 * path prefixes, checks the bearer token and then routes by path and method. A save leans on the
 * metadata that an earlier read or save handed out, since its hash shows whether the table has
 * changed in between.
 */
#include "server/Backend.h"
#include "server/base/Basics.h"
#include "server/http/Http.h"

#include <nlohmann/json.hpp>

namespace Server {
namespace {

constexpr const char* kProduct = "lm";
/// The version of the game that the configuration is for.
constexpr const char* kAppVersion = "1.0.0";

HttpResponse WithJson(const Json& body) { return {200, body.dump(), "application/json"}; }

/// ".../branches/B/files/F/sections/S"
std::optional<SectionName> ParseSectionName(const std::string& path) {
    // The leading slash makes the first part empty, so
    // "/products/lm/branches/B/files/F/sections/S" gives nine parts, with the three names at 4, 6
    // and 8.
    std::vector<std::string> parts;
    for (const auto part : std::views::split(path, '/'))
        parts.emplace_back(part.begin(), part.end());
    if (parts.size() != 9 || parts[2] != kProduct || parts[3] != "branches" || parts[5] != "files" ||
        parts[7] != "sections")
        return std::nullopt;
    return SectionName{parts[4], parts[6], parts[8]};
}

/// The editor sends it back with the table.
Json MetadataOf(const SectionName& name, const std::string& data) {
    return {{"branch", name.Branch}, {"hash", Hash(data)}};
}

HttpResponse GetSection(const SectionName& name, const std::string& data) {
    return WithJson({{"data", Json::parse(data)},
                     {"file", name.File},
                     {"local", name.Branch},
                     {"metadata", MetadataOf(name, data)},
                     {"project", kProduct},
                     {"section", name.Section}});
}

HttpResponse PutSection(Backend& backend, const SectionName& name, const std::string& oldData,
                        const std::string& body) {
    if (!IsJsonObject(body))
        return {400, "The body is no JSON object."};
    const Json document = Json::parse(body);
    const Json data = document.value("data", Json()), seen = document.value("metadata", Json());
    if (data.type() != Json::parse(oldData).type())
        return {400, "The section's \"data\" is missing, or of another kind than before."};
    // Who sends the same again may have missed the answer.
    const bool isNew = backend.Content.TextOf(name, data) != oldData;
    // A conflict needs metadata of the same branch whose hash is no longer that of the stored
    // text: loaded at hash 1, saved by another as hash 2, refused with 409. Metadata that is
    // missing or of another branch skips this check.
    if (isNew && seen.is_object() && seen.value("branch", Json()) == name.Branch && seen != MetadataOf(name, oldData))
        return {409, "Somebody else has saved this table since you loaded it. Export your levels, choose another "
                     "language and then this one again to load theirs, and import yours."};
    const std::string newData = backend.Content.SaveSection(name, data);
    // The hash is of the text that `SaveSection` returned, so the editor can save again without
    // loading first. The last argument of `dump` escapes what isn't ASCII, as the value goes into
    // a header.
    return {.Status = 204, .Headers = {{"X-Metadata", MetadataOf(name, newData).dump(-1, ' ', true)}}};
}

HttpResponse Download(const Backend& backend) {
    const auto game = backend.Content.GameDocument();
    Json snapshot = game->at("config");
    // Gathered before "builds" is touched below: `[]` adds that key where it is absent, and it
    // would then be listed as a document, too.
    Json names = Json::array();
    for (const auto& document : snapshot.items())
        names.push_back(document.key());
    snapshot["builds"]["versions"].push_back(
        {{"version", kAppVersion}, {"login_config_documents", names}, {"initial_state", game->at("user")}});
    return WithJson(snapshot);
}

/// "?id=LANGUAGE&nodes[TAB]=0"
HttpResponse PartialConfig(const Backend& backend, const HttpRequest& request) {
    const auto language = request.Query.find("id");
    if (language == request.Query.end())
        return {400, "The language's \"id\" is missing."};
    Json answer{{"content", Json::object()}, {"hashes", Json::object()}};
    for (const std::string name : Content::Tabs) {
        // Only the key counts; the value behind it is not read.
        if (!request.Query.contains("nodes[" + name + "]"))
            continue;
        const Content::Tab tab = backend.Content.FindTab(language->second, name);
        answer["content"][name] = Json::parse(tab.Rows);
        answer["hashes"][name] = tab.Hash;
    }
    return WithJson(answer);
}

} // namespace

std::optional<HttpResponse> AnswerEditor(Backend& backend, const HttpRequest& request) {
    if (!request.Path.starts_with("/products/") && !request.Path.starts_with("/api/"))
        return std::nullopt;
    if (!MatchesBearer(request.Authorization, backend.Settings.EditorToken))
        return HttpResponse{401, "This needs the server's LEXMOOR_EDITOR_TOKEN."};

    const bool isGet = request.Method == "GET";
    if (const auto name = ParseSectionName(request.Path)) {
        // `PutSection` gets whatever is not a GET. The server lets only GET, HEAD and PUT through
        // and turns HEAD into GET, so that means PUT. An unknown section falls through to the 404.
        if (const auto data = backend.Content.FindSection(*name))
            return isGet ? GetSection(*name, *data) : PutSection(backend, *name, *data, request.Body);
    } else if (isGet && request.Path == "/products/lm/envs/dynstable/download") {
        return Download(backend);
    } else if (isGet && request.Path == "/api/v3/0/0/query/partial_config") {
        return PartialConfig(backend, request);
    }
    return HttpResponse{404, "There is no such section."};
}

} // namespace Server
