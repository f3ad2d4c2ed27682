/*
 * Downloads a snapshot of the configuration and the level tabs of its languages, and writes them
 * into the assets folder. UpdateConfig runs Update for the preferred environment and, if that
 * throws, again for the fallback. Update picks the build of the app's version, writes
 * config_version.json and game.json, and then has DownloadLanguage fetch one tab after the other.
 * Requests go through Download, which takes any status but success for a failure.
 */
#include "tools/build_utils/LocalConfigUpdater.h"

#include "game/model/config/ConfigParser.h"
#include "game/model/levels/LevelFiles.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/utils/Documents.h"

#include "framework/backend/http/HttpRequest.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/core/utils/Format.h"

#include "engine/base/Console.h"
#include "engine/base/Files.h"

#include <algorithm>

namespace Lexmoor::LXBuildUtils {
namespace {

// The message stays short for whoever catches it, while Details keeps the status and the response
// for UpdateConfig to print.
class DownloadFailure : public IoException {
public:
    explicit DownloadFailure(const Network::HttpResponse& response)
        : IoException("Could not download the JSONs from config manager"),
          Details(Format("Download of config FAILED! error [{0}:{1}]", LevelEditor::StatusName(response.StatusCode),
                         response.ToString())) {}

    std::string Details;
};

AttrDic Download(const LocalConfigUpdater& updater, const std::string& url) {
    Network::HttpResponse response;
    // The callback fills a local variable that is looked at right after, so a client that answered
    // later would write to a variable that is gone.
    updater.Client.Send(updater.Settings.Request(url), [&](const Network::HttpResponse& answer) { response = answer; });
    if (response.StatusCode != Network::HttpStatus::kSuccess)
        throw DownloadFailure(response);
    return Documents::FromJson(response.Body).AsDic();
}

template <class Step>
void WithFallback(const std::string& first, const std::string& fallback, Step step) {
    // Any standard exception leads to the fallback, not just a failed download: rows that are
    // missing or a build that isn't found do so too. When both names are equal a second try would
    // only repeat the first, so its error goes on to the caller.
    try {
        step(first);
    } catch (const std::exception&) {
        if (fallback == first)
            throw;
        step(fallback);
    }
}

// The name becomes part of the paths of the level files, so it must not lead out of their folder.
void RequirePlainName(const std::string& name) {
    if (!LevelFiles::IsPlainName(name))
        throw InvalidDataException(Format("A language's \"config\" must be a plain file name, not '{0}'", name));
}

/// One row a line and without the members that say nothing, so that a change to one level reads as one line.
std::string WriteRows(const AttrList& rows) {
    std::string text = "[";
    for (const Attr& row : rows) {
        AttrDic members;
        for (const auto& [key, value] : row.AsDic())
            if (!value.IsNullOrEmpty())
                members.Set(key, value);
        // The opening bracket alone has size 1, so only the first row goes without a separator.
        // Null and empty rows are written as null, not dropped, because a row's position gives the
        // level number that ReportReplaced prints.
        text += (text.size() > 1 ? ",\n" : "") +
                (row.IsNullOrEmpty() ? "null" : Documents::ToJson(row.IsDic() ? Attr(members) : row));
    }
    return text + "]\n";
}

/// Something else than the editor may have changed the levels.
void ReportReplaced(const std::string& file, const std::string& newRows) {
    const auto old = ReadWholeFile(file);
    if (!old || *old == newRows)
        return;
    AttrList before;
    try {
        before = Documents::FromJson(*old).AsList();
    } catch (const SerializationException&) {
        return Console::Info(Format("Replaced {0}, which was damaged", file));
    }
    const AttrList after = Documents::FromJson(newRows).AsList();
    std::string levels;
    // Counting to the longer list takes in levels that only one of them has. Index 0 is level 1
    // and each number brings its own space, so changes at the indices 2 and 6 print as "the levels
    // 3 7".
    for (int i = 0; i < std::max(before.Count(), after.Count()); ++i)
        if (before[i] != after[i])
            levels += " " + std::to_string(i + 1);
    if (!levels.empty())
        Console::Info(Format("Replaced in {0}: the levels{1}", file, levels));
}

void DownloadLanguageTab(const LocalConfigUpdater& updater, const std::string& url, const std::string& language,
                         const std::string& tab) {
    std::vector<std::string> hashes;
    std::vector<Attr> contents;
    LevelFiles::GetHashesAndData(Download(updater, url + Format("&nodes[{0}]=0", tab)), hashes, contents, {tab});
    // An empty list is a valid reply for the other tabs; only the campaign can't do without rows.
    const bool isCampaign = LevelManager::GetLevelType(tab) == LevelManager::LevelType::Standard;
    if (!contents[0].IsList() || (isCampaign && contents[0].AsList().Count() == 0))
        throw InvalidDataException(Format("The reply for the tab \"{0}\" of {1} has no rows", tab, language));

    // The data first: a hash must never stand for rows that aren't there.
    const std::string folder = updater.AssetsFolder / "levels";
    const std::string file = LevelFiles::GetBundleDataPath(language, tab, true, folder);
    const std::string rows = WriteRows(contents[0].AsList());
    ReportReplaced(file, rows);
    WriteWholeFile(file, rows);
    WriteWholeFile(LevelFiles::GetBundleHashPath(language, tab, true, folder), hashes[0]);
}

void DownloadLanguage(const LocalConfigUpdater& updater, const std::string& language) {
    const auto urlOf = [&](const std::string& environment) {
        // The server's address from the settings is part of the format string, so a {0} in it
        // becomes the environment, while {1} is the language.
        return Format(updater.Settings.DevelopmentServerUrl + "/api/v3/0/0/query/partial_config?session_id=0&id={1}",
                      environment, language);
    };
    for (int type = 0; type < static_cast<int>(LevelManager::LevelType::Count); ++type) {
        const std::string tab = LevelManager::GetTabName(static_cast<LevelManager::LevelType>(type));
        // Each tab falls back by itself, so one language may end up with tabs of both
        // environments.
        WithFallback(urlOf(updater.ConfigEnvironment), urlOf(updater.FallbackConfigEnvironment),
                     [&](const std::string& url) { DownloadLanguageTab(updater, url, language, tab); });
    }
}

AttrDic FindBuild(const AttrDic& snapshot, const std::string& appVersion) {
    for (const Attr& build : snapshot["builds"].AsDic()["versions"].AsList())
        if (build.AsDic().GetValue("version").ToString() == appVersion)
            return build.AsDic();
    throw KeyNotFoundException("Config Version " + appVersion + " NOT FOUND");
}

void Update(const LocalConfigUpdater& updater, const std::string& environment) {
    const AttrDic snapshot =
        Download(updater, updater.Settings.ConfigManagerUrl + Format("/products/lm/envs/dyn{0}/download", environment));
    const AttrDic build = FindBuild(snapshot, updater.AppVersion);
    AttrDic config;
    // A document that the build lists but the snapshot lacks is left out without an error.
    for (const Attr& name : build["login_config_documents"].AsList())
        if (snapshot.ContainsKey(name.AsValue().ToString()))
            config.Set(name.AsValue().ToString(), snapshot[name.AsValue().ToString()]);

    std::vector<std::string> languages;
    for (const Attr& row : config["languages"].AsDic()["languages"].AsList())
        if (std::string language = row.AsDic().GetValue("config").ToString(); !language.empty())
            languages.push_back(std::move(language));
    // All names are checked before the first file is written, so a bad one ends this run of Update
    // with the assets untouched.
    std::ranges::for_each(languages, RequirePlainName);

    AttrDic game = Documents::Wrap("config", config);
    game.Set("user", build["initial_state"]);
    // Serialized once, so that the hash below covers exactly the bytes that go into game.json.
    const std::string gameData = Documents::ToJson(game);
    AttrDic version = Documents::Wrap("config_version", AttrValue(GetConfigVersion(game)));
    version.SetValue("content", CryptographyUtils::SHA256(gameData)); // by which a game knows its built-in data
    WriteWholeFile(updater.AssetsFolder / "config_version.json", Documents::ToJson(version));
    WriteWholeFile(updater.AssetsFolder / "game.json", gameData);
    for (const std::string& language : languages)
        DownloadLanguage(updater, language);
}

} // namespace

// Only a failed download has details to print here. It is thrown on afterwards, as other
// exceptions are, so the caller still learns that the update failed.
void LocalConfigUpdater::UpdateConfig() const {
    try {
        WithFallback(ConfigEnvironment, FallbackConfigEnvironment,
                     [this](const std::string& environment) { Update(*this, environment); });
    } catch (const DownloadFailure& failure) {
        Console::Error(failure.Details);
        throw;
    }
}

} // namespace Lexmoor::LXBuildUtils
