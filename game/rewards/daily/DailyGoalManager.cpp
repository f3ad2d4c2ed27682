/*
 * Decides when daily goals begin, and carries their progress through loading, saving and the
 * passing of days. The progress object is made either from the saved section or, once the feature
 * is active and today's start time has passed, from scratch. SetProgress is the one place that
 * swaps it, and it keeps the scheduler in step, so that Update runs only while there is progress
 * to look at.
 */
#include "game/rewards/daily/DailyGoalManager.h"

#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

constexpr char kKey[] = "daily_goal_progress";
constexpr float kUpdateInterval = 0.5f;

} // namespace

void DailyGoalManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_table);
    injector.Required(_scheduler);
    injector.Required(_clock);
    injector.Initializer<&DailyGoalManager::OnDependencyReady>(this);
}

void DailyGoalManager::OnDependencyReady() { _clock->OnNewMinute.Add(Bind<&DailyGoalManager::CheckNewDay>(this)); }

bool DailyGoalManager::IsUnlocked() const {
    return _player->LanguagesProgressionData.MaxLevel() >= _table->UnlockLevel;
}

void DailyGoalManager::Parse(const AttrDic& document) {
    // Saved progress is restored even while the feature is inactive. Without a saved section there
    // is none until TryBegin makes it.
    SetProgress(document[kKey].IsDic()
                    ? std::make_unique<DailyGoalsProgressModel>(*this, *_player, document[kKey].AsDic())
                    : nullptr);
}

void DailyGoalManager::Serialize(AttrDic& document) const {
    if (_progress)
        document.Set(kKey, _progress->Serialize());
}

void DailyGoalManager::CheckNewDay() {
    if (_progress)
        _progress->CheckNewDailyGoal();
}

void DailyGoalManager::OnLevelCompleted(PlayerModel&) {
    if (!_progress) {
        TryBegin(); // the level that opens the goals is not counted
        return;
    }
    // A new day is looked for first, so that the level counts towards the new goals and not
    // towards those about to be replaced.
    _progress->CheckNewDailyGoal();
    _progress->OnCompleteLevel();
}

void DailyGoalManager::TryBegin() {
    // Existing progress is never replaced here, and at exactly the start time it is still too
    // early.
    if (!_progress && IsActive() && DateUtils::NowLocal().TimeOfDay() > GetStartTime())
        SetProgress(std::make_unique<DailyGoalsProgressModel>(*this, *_player));
}

void DailyGoalManager::SetProgress(std::unique_ptr<DailyGoalsProgressModel> progress) {
    _progress = std::move(progress);
    if (_progress)
        _scheduler->Add(this, kUpdateInterval);
    else
        _scheduler->Remove(this);
}

// No null check is needed, as SetProgress takes this object off the scheduler whenever the
// progress goes.
void DailyGoalManager::Update() { _progress->CheckWindows(); }

DailyGoalsProgressModel* DailyGoals() { return Service<DailyGoalManager>().Progress(); }

} // namespace Lexmoor
