#pragma once

// Asks for a rating: from some level on, and after each answer only when both time and levels have passed.

#include "game/contracts/engagement/Engagement.h"
#include "game/modes/popups/PopupPool.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}
namespace Brindle::Storage {
class IJsonStorage;
}

namespace Lexmoor {

class ConfigModel;
class IPlayerData;

enum class RateAction { None, Postponed_Cancel, Postponed_Support, Accepted };
ENUM_NAMES(RateAction, None, Postponed_Cancel, Postponed_Support, Accepted)

/// How the last request went. It belongs to the device.
struct GameAppRaterHistory {
    /// In server seconds; 0 when there was none.
    std::int64_t LastRateTimestamp = 0;
    RateAction LastRateAction = RateAction::None;
    /// Completed for the first time.
    int LevelsSinceLastRate = 0;
};

class GameAppRaterHelper : public Object, public IGameAppRaterHelper, public Dependency::IInjectable {
public:
    bool IsRateReady() const;
    /// Where the framework's own question takes its place. One of ours that is due then counts as put off.
    bool LeavesItToFramework();
    /// `onDone` comes when the popup has gone.
    void TryDisplayRate(ScreenCallback onCreated, Callback<> onDone);
    void OnLevelCompleted(bool firstTimeCompleted) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void Save() const;
    void Record(RateAction action);

    ConfigModel* _config = nullptr;
    IPlayerData* _playerData = nullptr;
    Storage::IJsonStorage* _storage = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    GameAppRaterHistory _history;
    bool _isRestarting = false;
};

class RatePopups : public Object, public IPopupInserterSource {
public:
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) override;
};

} // namespace Lexmoor
