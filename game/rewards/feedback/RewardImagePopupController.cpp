/*
 * Shows a reward in a popup driven by one animation sequence. After the popup is spawned, Init
 * stores the close callback, fills the grid and starts the sequence, which can pause for a claim
 * and at its end pops the popup. The callback hangs on the removal of the screen, not on the
 * sequence, so it also runs when the popup closes early. The second popup in here has no sequence:
 * it shows an amount of gold and waits for OnClose.
 */
#include "game/rewards/feedback/RewardImagePopupController.h"

#include "game/contracts/store/Store.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void RewardImagePopupController::SpawnPopup(Callback<RewardImagePopupController&> onCreated) {
    PushPopup<RewardImagePopupController>("RewardFeedbackImagePopup", std::move(onCreated));
}

void RewardImagePopupController::OnCreate() {
    _backKey.Take(*this);
    // The handler reads _onClose when the screen goes, so it runs whatever callback Init has
    // stored by then.
    Get<UIScreen>()->Remove.Add([this](UIScreen&) { _onClose(); });
}

void RewardImagePopupController::Init(const ResourcePool& reward, const std::string& imageName, Callback<> onClose,
                                      bool playerHasToClaim, bool imageFromResource) {
    _onClose = std::move(onClose);
    if (!imageName.empty())
        TextureLoadManager::LoadTexture(imageName, *_icon, {.FromResources = imageFromResource});
    FillGrid(reward);

    // These stay hidden while the picture plays: Burst shows the first three, and the claim button
    // appears only if the player has to claim.
    for (SceneObject* part : {&_rewardsGrid->Object(), _rewardsTitle.Get(), _rewardsFx.Get(), _claimButton.Get()})
        part->SetActive(false);
    // Animate ends by fading the whole popup to 0 and changes the icon's scale and visibility, so
    // all of this is set back before it starts.
    _everything->SetAlpha(1);
    _icon->Object().SetActive(true);
    _icon->GetTransform().SetLocalScale(1);
    _icon->SetAlpha(0);
    Animate(playerHasToClaim);
    Audio::Play("sfx_positive");
}

void RewardImagePopupController::Init(int storeItemId, Callback<> onClose) {
    const auto& store = Service<IStoreModel>();
    if (const auto* item = store.FindStoreItem(storeItemId); item && item->Reward) {
        // An item without display data still shows its reward; the empty name leaves the picture
        // as it is.
        const auto* display = store.FindDisplayData(storeItemId);
        return Init(*item->Reward, display ? display->ImageName : "", std::move(onClose));
    }
    // Stored before the pop, since the removal of the screen is what calls it.
    _onClose = std::move(onClose);
    PopPopup(*this);
}

void RewardImagePopupController::FillGrid(const ResourcePool& reward) {
    // Widgets are kept and reused, so all are hidden first. After a reward of three entries, one
    // of two would otherwise still show the third.
    for (const auto& widget : _resourceWidgets)
        widget->Object().SetActive(false);
    for (size_t i = 0; const auto& entry : reward) {
        // Clones are made only when the entries outnumber the widgets made so far.
        if (i == _resourceWidgets.size())
            _resourceWidgets.emplace_back(
                _rewardTemplate->Object().Clone(&_rewardsGrid->Object()).Get<SimpleResourceWidget>());
        _resourceWidgets[i]->Setup(entry);
        _resourceWidgets[i++]->Object().SetActive(true);
    }
}

// Without a claim and with the default _duration, the button's step comes at 1.1 seconds, the
// burst at 1.4, the final fade at 3.65 and the close at 4.15.
void RewardImagePopupController::Animate(bool playerHasToClaim) {
    _seq.Kill();
    _seq = Sequence(this)
               .SetId("RewardImagePopupAnimation")
               .Append(Tween::FadeTo(_icon, 1, 0.5f))
               .Wait(0.5f)
               .Append(Tween::ScaleTo(_icon->Object(), 1.2f, 0.1f))
               .Call([this, playerHasToClaim] {
                   // Pausing here holds the enlarged picture for as long as the player takes.
                   // Nothing but OnClaim resumes the sequence, so the button has to be visible
                   // before the pause.
                   _claimButton->SetActive(playerHasToClaim);
                   if (playerHasToClaim)
                       _seq.Pause();
               })
               .Append(Tween::ScaleTo(_icon->Object(), 0.2f, 0.3f))
               .Call([this] { Burst(); })
               .Wait(_duration)
               .Append(Tween::FadeTo(_everything, 0, 0.5f))
               .Call([this] { PopPopup(*this); });
}

void RewardImagePopupController::Burst() {
    constexpr float kRise = 30;
    _icon->Object().SetActive(false);
    for (SceneObject* part : {&_rewardsGrid->Object(), _rewardsTitle.Get(), _rewardsFx.Get()})
        part->SetActive(true);
    // The resting height is read before the tween moves the grid. A grid resting at 100 starts at
    // 70 and rises back to 100.
    const float y = _rewardsGrid->GetTransform().LocalPosition().y;
    Tween::MoveLocalYTo(_rewardsGrid->Object(), y, 0.25f).From(y - kRise);
    Tween::FadeTo(_rewardsGrid, 1, 0.25f).From(0.f);
}

void RewardImagePopupController::OnClaim() {
    _seq.Play();
    _claimButton->SetActive(false);
}

void RewardImagePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardsFx", _rewardsFx);
    fields.Required("icon", _icon);
    fields.Required("rewardTemplate", _rewardTemplate);
    fields.Required("rewardsGrid", _rewardsGrid);
    fields.Required("rewardsTitle", _rewardsTitle);
    fields.Required("claimButton", _claimButton);
    fields.Required("everything", _everything);
    fields.Field("duration", _duration);
    fields.Operation<&RewardImagePopupController::OnClaim>("OnClaim", this);
}

void FacebookRewardPopupController::SpawnPopup(Callback<FacebookRewardPopupController&> onCreated) {
    PushPopup<FacebookRewardPopupController>("FacebookRewardPopup", std::move(onCreated));
}

void FacebookRewardPopupController::Init(const ResourcePool& rewards) {
    // Only the gold is shown; other resources in the pool are ignored. A pool with 50 gold reads
    // "+50".
    _coinAmountText->SetText("+" + std::to_string(rewards.Get(ResourceType::GOLD)));
}

void FacebookRewardPopupController::OnClose() { PopPopup(*this); }

void FacebookRewardPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("coinAmountText", _coinAmountText);
    fields.Operation<&FacebookRewardPopupController::OnClose>("OnClose", this);
}

} // namespace Lexmoor
