#pragma once

// The back key: closes the top screen, or asks whether to leave the game. On-screen back buttons call
// `BackButtonPressed` too, and so obey the same rules.

#include "game/ui/Forward.h"

#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

#include "engine/base/Object.h"

#include <string>
#include <string_view>
#include <vector>

namespace Engine {
class Component;
}
namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}
namespace Brindle::Tutorial {
class ITutorialManager;
}

namespace Lexmoor {

/// For a component on a screen's root that closes the screen its own way.
class ICloseScreen {
public:
    virtual ~ICloseScreen() = default;
    virtual void CloseScreen() = 0;
    /// Only the player may close it.
    virtual bool MustBeAnswered() const { return false; }
};

class BackButtonManager : public Object, public Scheduler::IUpdateable, public Dependency::IInjectable {
public:
    ~BackButtonManager() override;

    static constexpr int kAllScreens = 0;

    /// A locked screen closes only by itself. The screen is given by its `InstanceId`. One name locks a screen once.
    void AddLock(std::string_view locker, int screenId = kAllScreens);
    void RemoveLock(std::string_view locker, int screenId = kAllScreens);

    /// The top one: no lock, tutorial, alert or moving screen is in the way.
    bool CanCloseScreen() const;
    /// For whoever closes screens that aren't their own: shows the one that `part` stands on, and closes all above it.
    /// False, and nothing happens, while one of them must stay, or without a `part`.
    bool ReturnTo(const Component* part) const;
    void BackButtonPressed();
    /// What happens to a screen without an `ICloseScreen`.
    void DefaultCloseScreen();
    static void AskToLeaveGame();

    void InjectMembers(Dependency::Injector& injector) override;
    void Update() override;

private:
    struct Lock {
        std::string Locker;
        int ScreenId;

        bool operator==(const Lock&) const = default;
    };

    /// Nothing is on the move, or holds all screens.
    bool IsAtRest() const;
    bool IsLocked(int screenId) const;
    void Initialize();
    void OnGameWasLoaded();
    void OnGameWillRestart();

    Tutorial::ITutorialManager* _tutorialManager = nullptr;
    Scheduler::IUpdateScheduler* _updateScheduler = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    std::vector<Lock> _locks;
};

/// A lock that goes with its holder: `_backKey.Take(*this);`
class BackButtonLock {
public:
    BackButtonLock() = default;
    BackButtonLock(const BackButtonLock&) = delete;
    ~BackButtonLock() { Release(); }

    /// For the screen that the holder stands on.
    void Take(const Component& holder);
    void TakeForAllScreens(const Component& holder);
    void Release();

private:
    void Take(const Component& holder, int screenId);

    std::string _locker;
    int _screenId = BackButtonManager::kAllScreens;
};

} // namespace Lexmoor
