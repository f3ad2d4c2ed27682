/*
 * Draws the parts of a cell. Each part gets the row's data through Show and asks it for state,
 * reset type or amounts, so the parts agree without knowing each other. The reward part alone
 * keeps a copy of the data, because its claim comes later, at the press of a button. Colours and
 * pictures are picked by using the state as an array index.
 */
#include "game/rewards/screen/CellParts.h"

#include "game/model/resources/Costs.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/feedback/RewardInstantPopupController.h"
#include "game/ui/bars/ProgressBar.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

template <class T>
bool Holds(const std::vector<T>& values, T value) {
    return values.empty() || std::ranges::count(values, value) > 0;
}

template <class T>
void VisitByState(FieldVisitor& fields, std::array<T, 3>& values) {
    // The places must follow the order of AchievementsVisualState, whose value is the index: in
    // progress 0, pending claim 1, completed 2.
    fields.Field("inProgress", values[0]);
    fields.Field("pendingClaim", values[1]);
    fields.Field("completed", values[2]);
}

} // namespace

void AchievementsListCellRewardController::Show(const AchievementsListCellData& data) {
    _data = data;
    _rewards->SetResourceViews(Reward());
}

// Read from the model at each call, so for an achievement the answer changes once its current goal
// does. An achievement with no current goal gives an empty pool.
ResourcePool AchievementsListCellRewardController::Reward() const {
    if (_data.DailyGoal)
        return _data.DailyGoal->Rewards;
    const GoalPtr goal = _data.Achievement->GetCurrentGoal();
    return goal ? goal->TypeModel->Reward->Resources() : ResourcePool();
}

void AchievementsListCellRewardController::Claim() {
    // Copies: the claim fills the cell with what comes next.
    const AchievementsListCellData data = _data;
    // The state is worked out at the press, not remembered from the last Show, so a row that has
    // been claimed or replaced since then pays nothing.
    if (data.VisualState() != AchievementsVisualState::PendingClaim)
        return;
    // The reward is captured before the claim below, which moves the achievement on; read
    // afterwards, it could be the next goal's.
    RewardInstantPopupController::SpawnPopup(
        [reward = Reward()](RewardInstantPopupController& popup) { popup.Init(reward); });
    if (data.DailyGoal)
        Service<DailyGoalManager>().Progress()->GiveRewards(data.DailyGoal->Id);
    else
        data.Achievement->ClaimGoal(data.Achievement->GetCurrentGoal()->Id, data.Achievement->Id);
    Audio::Play("sfx_coin_collected_01");
}

void AchievementsListCellRewardController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewards", _rewards);
    fields.Operation<&AchievementsListCellRewardController::Claim>("Claim", this);
}

void AchievementsListCellProgressController::Show(const AchievementsListCellData& data) {
    const auto [current, required] = data.Amounts();
    _progressBar->Init(current, required);

    const auto claimed = static_cast<size_t>(data.Achievement ? data.Achievement->GetGoalsClaimedNum() : 0);
    const bool isCompleted = data.VisualState() == AchievementsVisualState::Completed;
    // Completed is tested before the ranks, so it wins however many goals are claimed. With 3
    // intermediate sprites, 1 claimed goal takes index 0, 3 take index 2, and 5 are capped to
    // index 2. Zero claimed goals or an empty list must be caught first, since the unsigned
    // subtraction would wrap around.
    if (data.DailyGoal)
        _iconDecorator->SetSprite(isCompleted ? _dailyCompleted : _dailyOpen);
    else if (isCompleted)
        _iconDecorator->SetSprite(_completed);
    else if (claimed == 0 || _intermediate.empty())
        _iconDecorator->SetSprite(_initial);
    else
        _iconDecorator->SetSprite(_intermediate[std::min(claimed, _intermediate.size()) - 1]);
}

void AchievementsListCellProgressController::VisitFields(FieldVisitor& fields) {
    fields.Required("progressBar", _progressBar);
    fields.Required("iconDecorator", _iconDecorator);
    fields.Required("initial", _initial);
    // Not required, as Show falls back on the initial sprite when this list is empty.
    fields.Field("intermediate", _intermediate);
    fields.Required("completed", _completed);
    fields.Required("dailyOpen", _dailyOpen);
    fields.Required("dailyCompleted", _dailyCompleted);
}

void AchievementsListCellVisualStateActive::Show(const AchievementsListCellData& data) {
    // With only PendingClaim in the states and the other lists empty, the object is active just
    // while there is something to claim. It may switch off its own object, so it must get Show
    // while inactive too in order to come back.
    Object().SetActive(Holds(_states, data.VisualState()) && Holds(_resetTypes, data.ResetType()) &&
                       Holds(_progressLooks, data.ProgressVisualType()));
}

void AchievementsListCellVisualStateActive::VisitFields(FieldVisitor& fields) {
    fields.Field("states", _states);
    fields.Field("resetTypes", _resetTypes);
    fields.Field("progressLooks", _progressLooks);
}

void AchievementsListCellVisualStateColor::Show(const AchievementsListCellData& data) {
    if (auto* graphic = Get<Graphic>())
        graphic->SetColor(_colors[static_cast<size_t>(data.VisualState())]);
}

void AchievementsListCellVisualStateColor::VisitFields(FieldVisitor& fields) { VisitByState(fields, _colors); }

void AchievementsListCellVisualStateImage::Show(const AchievementsListCellData& data) {
    if (auto* image = Get<Image>()) {
        image->SetSprite(_sprites[static_cast<size_t>(data.VisualState())]);
        // Set both ways, so an image hidden in a state without a picture returns in a state that
        // has one.
        image->SetEnabled(image->GetSprite() != nullptr);
    }
}

void AchievementsListCellVisualStateImage::VisitFields(FieldVisitor& fields) { VisitByState(fields, _sprites); }

} // namespace Lexmoor
