#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/rating/IAppRater.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Brindle::Hardware {
class IAppInfo;
class INativeUtils;
class INetworkInfo;
} // namespace Brindle::Hardware
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Brindle::Rating {

/// When the player is asked for a rating.
struct AppRaterConfig {
    int UsesUntilPrompt = 20;
    int EventsUntilPrompt = 0;
    /// Since the first use.
    std::int64_t DaysUntilPrompt = 30;
    /// After "later".
    std::int64_t DaysBeforeReminding = 1;
    /// No limit below 0.
    int MaxPromptsPerDay = -1;
    /// Each return from the background is a use.
    bool TriggerUseAfterBackground = true;
    /// Whoever has rated an earlier version isn't asked again.
    bool AnyVersionRateIsValid = false;

    std::string ToString() const;
    void VisitFields(FieldVisitor& fields);
};

/// What is remembered from run to run. Times are Unix seconds.
class AppRaterState {
public:
    static constexpr std::int64_t DayInSeconds = 86'400;

    /// Starts anew with what is missing or of another kind.
    void Load(const Json::JsonToken& stored);
    Json::JsonToken ToJson() const;
    std::string ToString() const;

    /// At each start. True when something has changed.
    bool Update(const std::string& version);
    void CountUse();
    void CountEvent() { ++_eventCount; }
    void TakeAnswer(RatePromptResult result);
    bool IsPromptDue(const AppRaterConfig& config) const;

private:
    std::string _version;
    std::int64_t _startTime = 0;
    int _useCount = 0;
    int _eventCount = 0;
    bool _isCurrentVersionRated = false;
    bool _isAnyVersionRated = false;
    bool _isDeclined = false;
    std::int64_t _reminderTime = 0;
    int _promptsOfTheDay = 0;
    std::int64_t _dayStart = 0;
};

class AppRater : public Object,
                 public IAppRater,
                 public AppEvents::IWasOnBackgroundListener,
                 public Dependency::IInjectable {
public:
    static constexpr const char* StorageKey = "AppRaterInfo";

    AppRaterConfig Config;
    /// Lead to the store's page, and ask before.
    bool OpenStore = false;

    void InjectMembers(Dependency::Injector& injector) override;

    // What is there already is not added again.
    void AddCondition(IAppRaterCondition* condition);
    void AddListener(IAppRaterListener* listener) { _listeners.Add(listener); }

    void Prompt() override;
    void TryShow() override;
    void TriggerUse(bool prompt) override;
    void TriggerEvent(bool prompt) override;
    void Reset() override;

    int WasOnBackgroundPriority() const override { return 0; }
    void OnWasOnBackground() override;

    std::string ToString() const { return "Config:" + Config.ToString() + "\nState:" + _state.ToString(); }

private:
    void Init();
    void Save();
    void TryPrompt();
    bool UsesNativeReview() const { return !OpenStore && _nativeAppReview; }
    Task<> AskPlayer();

    Hardware::IAppInfo* _appInfo = nullptr;
    Hardware::INetworkInfo* _networkInfo = nullptr;
    Storage::IJsonStorage* _storage = nullptr;
    Hardware::INativeUtils* _nativeUtils = nullptr;
    IAppRaterPrompt* _prompt = nullptr;
    INativeAppReview* _nativeAppReview = nullptr;
    std::vector<IAppRaterCondition*> _conditions;
    ListenerList<IAppRaterListener> _listeners;
    AppRaterState _state;
    std::optional<Task<>> _question;
};

class RatingInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    AppRaterConfig Config;
    bool OpenStore = false;
};

} // namespace Brindle::Rating
