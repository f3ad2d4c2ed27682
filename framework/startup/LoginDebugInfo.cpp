/*
 * Keeps one debug line per topic and tells subscribers whenever a line is set. It also makes the
 * view that shows them, and destroys it once the game was loaded.
 */
#include "framework/startup/LoginDebugInfo.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace Brindle::Logging {

void LoginDebugInfo::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_uiFactory);
}

void LoginDebugInfo::CreateUI() {
    if (_ui)
        return;
    _ui = _uiFactory->Create();
    // Removed first, so that DestroyUI is not registered twice when a view is made again after an
    // earlier one is gone.
    _appEvents->GameWasLoaded().Remove(Bind<&LoginDebugInfo::DestroyUI>(this));
    _appEvents->GameWasLoaded().Add(Bind<&LoginDebugInfo::DestroyUI>(this));
}

void LoginDebugInfo::DestroyUI() {
    if (_ui)
        _ui->Destroy();
}

Subscription LoginDebugInfo::SubscribeDebugInfos(Callback<const Lines&> callback) {
    // Hands over the present lines at once, so a late subscriber needn't wait for the next change.
    // Must precede the move below.
    callback(_debugInfos);
    return _debugInfosChanged.Subscribe(std::move(callback));
}

void LoginDebugInfo::AddDebugInfo(const std::string& topic, const std::string& info) {
    const auto line = std::find(_debugTopics.begin(), _debugTopics.end(), topic) - _debugTopics.begin();
    const auto index = static_cast<size_t>(line);
    // Nothing found gives the size as index. Both lists then grow by one, so a topic and its line
    // keep the same index.
    if (index == _debugTopics.size()) {
        _debugTopics.push_back(topic);
        _debugInfos.emplace_back();
    }
    _debugInfos[index] = info;
    _debugInfosChanged.Raise(_debugInfos);
}

} // namespace Brindle::Logging
