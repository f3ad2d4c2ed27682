#pragma once

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

#include "engine/base/Task.h"

namespace Engine {
class IAnalyticsClient;
}
namespace Brindle::FirebaseApp {
class IFirebaseApp;
}
namespace Brindle::ServerSync {
class ICommandReceiver;
class STCCommand;
} // namespace Brindle::ServerSync

namespace Brindle::FirebaseAnalytics {

/// A second analytics service. It gets only what the backend asks to have forwarded, and the revenue of adverts.
class IFirebaseAnalytics {
public:
    virtual ~IFirebaseAnalytics() = default;
    /// `parameters` is an object. An event that breaks the service's rules is dropped and logged.
    virtual void LogEvent(const std::string& eventName, const Json::JsonToken& parameters) = 0;
};

class EmptyFirebaseAnalytics : public Object, public IFirebaseAnalytics {
public:
    void LogEvent(const std::string&, const Json::JsonToken&) override {}
};

/// Holds events back until the service can be used.
class FirebaseAnalytics : public Object, public IFirebaseAnalytics, public Dependency::IInjectable {
public:
    static constexpr size_t MaximumParametersCount = 25;
    static constexpr size_t MaximumNameCharLimit = 40;
    static constexpr size_t MaximumParameterStringValueCharLimit = 100;

    void InjectMembers(Dependency::Injector& injector) override;
    void LogEvent(const std::string& eventName, const Json::JsonToken& parameters) override;

private:
    Task<> LogWhenReady(std::string eventName, std::shared_ptr<const Json::JsonToken> parameters);
    void DoLogEvent(const std::string& eventName, const Json::JsonToken& parameters);

    FirebaseApp::IFirebaseApp* _firebaseApp = nullptr;
    IAnalyticsClient* _client = nullptr;
};

/// Forwards the events that the backend lists in its command "external_analytics.send_events".
class ExternalAnalytics : public Object, public Dependency::IInjectable {
public:
    static constexpr const char* CommandName = "external_analytics.send_events";

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void TranslateExternalAnalyticsEvents(const ServerSync::STCCommand& command);

    IFirebaseAnalytics* _firebaseAnalytics = nullptr;
    ServerSync::ICommandReceiver* _commandReceiver = nullptr;
};

class FirebaseAnalyticsInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Brindle::FirebaseAnalytics
