/*
 * Keeps the app's folders in one record for the process and holds back actions that need them.
 * Init copies the folders from the current application, marks the record as ready and then runs
 * what was waiting. The getters pass through a check that throws until that has happened.
 */
#include "framework/core/io/PathsManager.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <utility>
#include <vector>

namespace Brindle::IO {
namespace {

struct Paths {
    bool IsInit = false;
    std::string PersistentData;
    std::string PackagedAssets;
    std::vector<std::function<void()>> Loaded;

    static Paths& Instance() {
        // Never destroyed, so references handed out by the getters stay valid while other statics
        // are torn down.
        static auto& paths = *new Paths;
        return paths;
    }

    static Paths& Initialized() {
        if (!Instance().IsInit)
            throw InvalidOperationException("Uninitialized PathsManager");
        return Instance();
    }
};

} // namespace

void PathsManager::Init() {
    Paths& paths = Paths::Instance();
    const Application& application = Application::Current();
    paths.PersistentData = application.persistentFolder;
    paths.PackagedAssets = application.packagedFolder;
    // Set before the actions run: they may read the folders, and a CallOnLoaded from inside one
    // runs at once.
    paths.IsInit = true;
    // The list is emptied first, so a second Init doesn't run the same actions again.
    for (const auto& action : std::exchange(paths.Loaded, {}))
        action();
}

void PathsManager::CallOnLoaded(std::function<void()> action) {
    if (Paths::Instance().IsInit)
        action();
    else
        Paths::Instance().Loaded.push_back(std::move(action));
}

const std::string& PathsManager::DataPath() { return PackagedAssetsPath(); }
const std::string& PathsManager::AppPersistentDataPath() { return Paths::Initialized().PersistentData; }
const std::string& PathsManager::PackagedAssetsPath() { return Paths::Initialized().PackagedAssets; }
const std::string& PathsManager::TemporaryDataPath() { return AppPersistentDataPath(); }

std::string PathsManager::Combine(const std::string& path1, const std::string& path2) {
    return std::filesystem::path(path1) / path2;
}

} // namespace Brindle::IO
