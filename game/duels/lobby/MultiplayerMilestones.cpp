/*
 * Shows the milestones as a bar that pays and as a list that just looks. The bar runs in rounds:
 * Play animates towards the next milestone, OnAnimationFinish claims it if it was reached and has
 * Play called again, and the owner's callback comes when the trophies fall short or no milestone
 * is left. The list works out the states once, when it starts, and fills its reused rows from
 * them.
 */
#include "game/duels/lobby/MultiplayerMilestones.h"

#include "game/duels/model/PlayerMultiplayerModel.h"
#include "game/tracking/Categories.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceWidgets.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

namespace {

using State = MilestoneCellData::MilestoneState;

} // namespace

// --- The bar ---------------------------------------------------------------------------------------------------------

void MultiplayerMilestoneController::InitAndPlayAnim(Callback<> onAnimationFinish) {
    // A run under way goes on and calls this newer callback at its end; the one before it is
    // dropped.
    _onAnimationFinish = std::move(onAnimationFinish);
    if (!_isPlaying) // else it pays just now
        Play();
}

void MultiplayerMilestoneController::Show() {
    const auto& player = Service<PlayerMultiplayerModel>();
    // With 120 trophies and a milestone at 100 the bar stands at 100. LastTrophiesShown stays as
    // it was, so a later run still animates the whole way.
    if (const MilestoneData* milestone = SetUp())
        _progressBarWithReward->SetValue(std::min(player.MaxTrophies, milestone->Trophies));
}

const MilestoneData* MultiplayerMilestoneController::SetUp() {
    const auto& player = Service<PlayerMultiplayerModel>();
    const MilestoneData* milestone = player.GetNextMilestone();
    _congratsText->SetActive(!milestone);
    _nextMilestoneTitle->SetActive(milestone);
    if (!milestone) {
        _progressBarWithReward->DisableProgressBar();
        return nullptr;
    }
    _progressBarWithReward->SetBarLocalizedTextFormat("multiplayer_trophies");
    _progressBarWithReward->Init(player.LastTrophiesShown, milestone->Trophies, player.GetPreviousMilestoneTrophies());
    return milestone;
}

void MultiplayerMilestoneController::Play() {
    const MilestoneData* milestone = SetUp();
    // Null turns the flag off. This goes before the callback, since InitAndPlayAnim called from
    // there would start nothing while the flag is set.
    SetPlaying(milestone);
    if (!milestone)
        return _onAnimationFinish();
    const bool hasReward = !milestone->Reward.IsEmpty();
    if (hasReward)
        _progressBarWithReward->SetReward(milestone->Reward, Tracking::CategoryMultiplayer, "milestone");
    _progressBarWithReward->SetValueAnimated(Service<PlayerMultiplayerModel>().MaxTrophies,
                                             Bind<&MultiplayerMilestoneController::OnAnimationFinish>(this), 1,
                                             hasReward);
}

void MultiplayerMilestoneController::SetPlaying(bool isPlaying) {
    _isPlaying = isPlaying;
    if (auto* card = Get<Button>()) // the list behind it would show the paid one as the next
        card->SetInteractable(!isPlaying);
}

void MultiplayerMilestoneController::OnAnimationFinish() {
    auto& player = Service<PlayerMultiplayerModel>();
    // The claim comes further down, so this is still the milestone that Play ran to, provided that
    // nothing else has claimed it meanwhile.
    const MilestoneData& milestone = *player.GetNextMilestone();
    // Stored in each round, so the next one starts where this ended. From 80, with 250 trophies
    // and milestones at 100, 200 and 300, the rounds end at 100, 200 and 250; the third falls
    // short and stops.
    player.LastTrophiesShown = std::min(player.MaxTrophies, milestone.Trophies);
    if (player.MaxTrophies < milestone.Trophies) {
        SetPlaying(false);
        return _onAnimationFinish();
    }
    // Needed before the next round, or SetUp would find the same milestone again. The flag stays
    // set through the wait, which keeps InitAndPlayAnim from starting a second run.
    player.OnMilestoneClaimed(milestone);
    Sequence(this).Wait(1).Call(
        [this] { _progressBarWithReward->ShowProgressBar(Bind<&MultiplayerMilestoneController::Play>(this)); });
}

void MultiplayerMilestoneController::VisitFields(FieldVisitor& fields) {
    fields.Required("congrats", _congratsText);
    fields.Required("title", _nextMilestoneTitle);
    fields.Required("bar", _progressBarWithReward);
}

// --- The list --------------------------------------------------------------------------------------------------------

void MilestoneCellController::SetData(const MilestoneCellData& data) {
    const bool isCompleted = data.State == State::COMPLETED;
    _text->SetText(std::to_string(data.MilestoneData.Trophies));
    _completedContainer->SetActive(isCompleted);
    _toCompleteContainer->SetActive(!isCompleted);
    _currentMilestoneBackground->SetActive(data.State == State::NEXT);
    _nextMilestoneBackground->SetActive(data.State == State::TO_COMPLETE);
    // Rows are reused, so widgets beyond the reward's end must be hidden again: two resources on
    // three widgets switch the last one off.
    auto resource = data.MilestoneData.Reward.begin();
    for (const Ref<SimpleResourceWidget>& widget : _resources) {
        const bool isUsed = resource != data.MilestoneData.Reward.end();
        widget->Object().SetActive(isUsed);
        if (isUsed)
            widget->Setup(*resource++);
    }
}

void MilestoneCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("text", _text);
    fields.Required("completed", _completedContainer);
    fields.Required("toComplete", _toCompleteContainer);
    fields.Required("currentBackground", _currentMilestoneBackground);
    fields.Required("nextBackground", _nextMilestoneBackground);
    fields.Required("resources", _resources);
}

void MilestonesPopupController::OnStart() {
    const auto& player = Service<PlayerMultiplayerModel>();
    const MilestoneData* next = player.GetNextMilestone();
    int focus = 0;
    for (const MilestoneData& milestone : Service<MultiplayerModel>().MilestonesData()) {
        // Compared by address, so GetNextMilestone has to point into the same data that this loop
        // walks by reference.
        const auto state = &milestone == next                     ? State::NEXT
                           : player.IsMilestoneClaimed(milestone) ? State::COMPLETED
                                                                  : State::TO_COMPLETE;
        _rows.insert(_rows.begin(), {milestone, state});
        // Rows go in at the front and push the earlier ones down, so focus counts the rows added
        // since the next milestone. With five milestones and the third next it goes 1, 2, 0, 1, 2,
        // and row 2 of the finished list is the third.
        focus = state == State::NEXT ? 0 : focus + 1;
    }
    _milestoneListController->filling.Add(Bind(this, [this](SceneObject& row, int index) {
        row.Get<MilestoneCellController>()->SetData(_rows[static_cast<size_t>(index)]);
    }));
    _milestoneListController->Reset(static_cast<int>(_rows.size()));
    // With no next milestone focus equals the number of rows, one past the last, so the list opens
    // at its top.
    _milestoneListController->JumpTo(next ? focus : 0);
}

void MilestonesPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void MilestonesPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _milestoneListController);
    fields.Operation<&MilestonesPopupController::Close>("Close", this);
}

} // namespace Lexmoor
