#pragma once

#include "framework/core/logging/ILoginDebugInfo.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Ref.h"

namespace Engine {
class SceneObject;
}

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::Logging {

/// Makes the view of the debug lines.
class ILoginDebugInfoUIFactory {
public:
    virtual ~ILoginDebugInfoUIFactory() = default;
    /// None when there is nothing to show them with.
    virtual SceneObject* Create() = 0;
};

class LoginDebugInfo : public Object, public ILoginDebugInfo, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void CreateUI() override;
    [[nodiscard]] Subscription SubscribeDebugInfos(Callback<const Lines&> callback) override;
    void AddDebugInfo(const std::string& topic, const std::string& info) override;

private:
    void DestroyUI();

    /// The topic of each line.
    std::vector<std::string> _debugTopics;
    Lines _debugInfos;
    Event<const Lines&> _debugInfosChanged;
    AppEvents::IAppEvents* _appEvents = nullptr;
    ILoginDebugInfoUIFactory* _uiFactory = nullptr;
    Ref<SceneObject> _ui;
};

} // namespace Brindle::Logging
