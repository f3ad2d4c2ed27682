#include "framework/core/io/PathsManager.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <utility>
#include <vector>

namespace Brindle::IO {
namespace {

struct Paths {
    bool isInit = false;
    std::string persistentData;
    std::string packagedAssets;
    std::vector<std::function<void()>> loaded;

    static Paths& Instance() {
        static auto& paths = *new Paths;
        return paths;
    }

    static Paths& Initialized() {
        if (!Instance().isInit)
            throw InvalidOperationException("Uninitialized PathsManager");
        return Instance();
    }
};

} // namespace

void PathsManager::Init() {
    Paths& paths = Paths::Instance();
    const Application& application = Application::Current();
    paths.persistentData = application.persistentFolder;
    paths.packagedAssets = application.packagedFolder;
    paths.isInit = true;
    for (const auto& action : std::exchange(paths.loaded, {}))
        action();
}

void PathsManager::CallOnLoaded(std::function<void()> action) {
    if (Paths::Instance().isInit)
        action();
    else
        Paths::Instance().loaded.push_back(std::move(action));
}

const std::string& PathsManager::DataPath() { return PackagedAssetsPath(); }
const std::string& PathsManager::AppPersistentDataPath() { return Paths::Initialized().persistentData; }
const std::string& PathsManager::PackagedAssetsPath() { return Paths::Initialized().packagedAssets; }
const std::string& PathsManager::TemporaryDataPath() { return AppPersistentDataPath(); }

std::string PathsManager::Combine(const std::string& path1, const std::string& path2) {
    return std::filesystem::path(path1) / path2;
}

} // namespace Brindle::IO
