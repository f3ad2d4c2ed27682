#pragma once

// A guide leads from an achievement's button straight to what makes progress.

#include "game/rewards/achievements/IAchievementsModel.h"

#include "framework/dependency/IInjectable.h"

#include <map>

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Lexmoor {

class AchievementsModel;

class AchievementGuide {
public:
    enum class State { READY_TO_ACTIVATE, LOADING, COOLDOWN, INACTIVE };

    virtual ~AchievementGuide() = default;

    /// The button was pressed.
    virtual void StartAchievementGuide() = 0;
    virtual void DefineInitialState() = 0;

    State GuideState() const { return _state; }
    /// With the key of a text to tell the player, or none.
    Event<State, const std::string&> UpdateGuideState;

protected:
    void UpdateState(State state, const std::string& notificationKey = {});

private:
    State _state = State::READY_TO_ACTIVATE;
};

class AchievementsGuideManager : public Object, public Dependency::IInjectable {
public:
    /// None for a type without a guide: only watching videos has one. It lasts until the game restarts.
    AchievementGuide* GuideOf(AchievementType type) const;
    void StartGuide(const AchievementModel& achievement) const;

    /// For the achievements that there are now.
    void CreateGuides();

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnDependencyReady();

    AchievementsModel* _achievements = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    std::map<AchievementType, std::unique_ptr<AchievementGuide>> _achievementGuides;
};

} // namespace Lexmoor
