#pragma once

// The daily goals' gate, and their section of the player:
//
//     if (auto* goals = _dailyGoals->Progress())
//         goals->OnPowerUpUsed(type);

#include "game/rewards/daily/DailyGoalsProgressModel.h"

#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/runtime/scheduler/IUpdateable.h"

namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class WallClock;

class DailyGoalManager : public Object,
                         public IPlayerSection,
                         public Scheduler::IUpdateable,
                         public Dependency::IInjectable,
                         public Dependency::IDisposable {
public:
    bool Enabled() const { return _table->Enabled; }
    bool IsUnlocked() const;
    bool IsActive() const { return Enabled() && IsUnlocked(); }
    TimeSpan GetStartTime() const { return _table->StartTime; }
    const DailyGoalCollectionDataModel& DailyGoalCollectionData() const { return *_table; }

    /// None until the feature has been active. Each load makes a new one.
    DailyGoalsProgressModel* Progress() const { return _progress.get(); }

    Event<> OnTutorialStepComplete;
    void CompleteStepFromTutorial() { OnTutorialStepComplete(); }

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InitServiceDependencies(PlayerModel&) override { TryBegin(); }
    void AfterInit(PlayerModel&) override { CheckNewDay(); }
    void OnLevelCompleted(PlayerModel&) override;

    void Update() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override { SetProgress(nullptr); }

private:
    void OnDependencyReady();
    void TryBegin();
    void CheckNewDay();
    void SetProgress(std::unique_ptr<DailyGoalsProgressModel> progress);

    PlayerModel* _player = nullptr;
    DailyGoalCollectionDataModel* _table = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    WallClock* _clock = nullptr;
    std::unique_ptr<DailyGoalsProgressModel> _progress;
};

/// The running game's; none until the feature has been active.
DailyGoalsProgressModel* DailyGoals();

} // namespace Lexmoor
