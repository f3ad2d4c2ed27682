/*
 * Shows each entry of a reward as a line cloned from a template, and closes when the last line has
 * faded. Init starts one sequence per line, staggered by its index, and the sequences share a
 * counter of unfinished lines. The one that brings it to zero pops the popup, and the removal of
 * the screen then runs the close callback.
 */
#include "game/rewards/feedback/RewardInstantPopupController.h"

#include "game/contracts/store/Store.h"
#include "game/cosmetics/VanityManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

// In seconds. A line takes 0.25 + 0.5 + 0.25 = 1 second from its start, and the next starts after
// 0.5, so neighbours overlap. The third starts at 1.25 and is gone at 2.25.
constexpr float kFirstLineDelay = 0.25f;
constexpr float kLineInterval = 0.5f;
constexpr float kFade = 0.25f;
constexpr float kRise = 0.5f;

} // namespace

// A vanity item and the removal of ads are shown by name, through a text key and without the
// amount. Everything else gets a plus sign and its resource text.
void RewardPopupResourceWidget::Init(ResourceType type, const std::string& resourceName, std::int64_t amount) {
    if (type == ResourceType::VANITY_ITEM)
        _text->SetTextKey(Service<VanityManager>().NameKeyOf(resourceName));
    else if (type == ResourceType::NO_ADS)
        _text->SetTextKey("no_ads_title");
    else
        _text->SetTextValue("+" + LXResourcesUtils::ResourceText(type, resourceName, amount));
    LXResourcesUtils::ShowResourceInImage(*_icon, type, resourceName, LXResourcesUtils::ResourceIconSize::Small, false);
}

void RewardPopupResourceWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("text", _text);
    fields.Required("group", _group);
}

void RewardInstantPopupController::SpawnPopup(Callback<RewardInstantPopupController&> onCreated) {
    PushPopup<RewardInstantPopupController>("RewardFeedbackPopup", std::move(onCreated));
}

void RewardInstantPopupController::OnCreate() {
    _backKey.Take(*this);
    Get<UIScreen>()->Remove.Add([this](UIScreen&) { _onClose(); });
}

void RewardInstantPopupController::Init(const ResourcePool& reward, Callback<> onClose) {
    _onClose = std::move(onClose);
    SceneObject& original = _rewardTemplate->Object();
    for (const auto& [name, amount] : reward) {
        auto& line = *original.Clone(original.Parent()).Get<RewardPopupResourceWidget>();
        line.Object().SetActive(true);
        line.Init(LXResourcesUtils::ResourceNameToType(name), name, amount);
        // The counter doubles as the index: three entries get 0, 1 and 2 and leave it at 3. All
        // are counted before the first line can finish, as each sequence begins with a wait.
        Animate(line, _linesLeft++);
    }
    original.SetActive(false);
    // Without lines, nothing would ever count down to zero, so an empty reward closes the popup
    // after a short wait of its own.
    if (reward.IsEmpty())
        Sequence(this).Wait(kFirstLineDelay).Call([this] { PopPopup(*this); });
}

void RewardInstantPopupController::Init(int storeItemId, Callback<> onClose) {
    if (const auto* item = Service<IStoreModel>().FindStoreItem(storeItemId); item && item->Reward)
        return Init(*item->Reward, std::move(onClose));
    _onClose = std::move(onClose);
    PopPopup(*this);
}

void RewardInstantPopupController::Animate(RewardPopupResourceWidget& line, int index) {
    // The line is already active while it waits for its turn, so it has to be transparent until
    // then.
    line.Group()->SetAlpha(0);
    Sequence(this)
        .Wait(kFirstLineDelay + kLineInterval * static_cast<float>(index))
        .Call([] { Audio::Play("sfx_reward_box_reward_reveal_02"); })
        .Append(Tween::FadeTo(line.Group(), 1, kFade))
        .Append(Tween::MoveLocalYTo(line.Object(), line.GetTransform().Height(), kRise).SetEase(Ease::OutQuart))
        .Append(Tween::FadeTo(line.Group(), 0, kFade))
        .Call([this] {
            if (--_linesLeft == 0)
                PopPopup(*this);
        });
}

void RewardInstantPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("rewardTemplate", _rewardTemplate);
}

} // namespace Lexmoor
