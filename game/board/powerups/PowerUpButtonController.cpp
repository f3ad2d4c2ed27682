/*
 * Keeps a power-up's button in step with the player's resources: whether it is there at all, and
 * whether it shows stock, a price or a video icon. ReloadView does this at the start, whenever
 * resources change, and when a video for the definition power-up becomes ready. A press charges
 * nothing; it only announces itself through _onSuccessAction and OnActivation. Spend is a
 * separate, later step, which reports through OnSpend what is to be charged.
 */
#include "game/board/powerups/PowerUpButtonController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/store/Store.h"
#include "game/model/config/GameModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

bool CanAfford(const ResourcesCost& cost) { return Service<PlayerModel>().Resources().CanSubstract(cost.CostPool); }

} // namespace

void PowerUpButtonController::OnCreate() {
    _resources =
        Service<PlayerModel>().Resources().Modified.Subscribe(Bind<&PowerUpButtonController::ReloadView>(this));
}

// Callers use Board() on the result without another check, so a scene that has no level yet must
// count as none.
BoardSceneController* PowerUpButtonController::BoardScene() const {
    auto* scene = Object().GetInParents<BoardSceneController>();
    return scene && scene->HasLevel() ? scene : nullptr;
}

bool PowerUpButtonController::IsInDuel() const {
    return BoardScene() && BoardScene()->Board().CurrentGameType == GameType::MULTIPLAYER;
}

bool PowerUpButtonController::Unlocked() const {
    return Service<PlayerModel>().LanguagesProgressionData.MaxLevel() >=
           LXResourcesUtils::PowerUpUnlockLevel(_powerUpResourceType);
}

void PowerUpButtonController::SetIconGlow(bool isShown) {
    if (_iconGlow)
        _iconGlow->SetActive(isShown);
}

void PowerUpButtonController::SetInteractable(bool isInteractable) {
    Get<Button>()->SetInteractable(isInteractable && (!IsInDuel() || CanPay())); // a duel has no time for the shop
}

void PowerUpButtonController::ReloadView() {
    // The order matters: IsDefinitionOffered also subscribes to the video's state, and is asked
    // only for an unlocked definition power-up.
    Object().SetActive(Unlocked() &&
                       (_powerUpResourceType != ResourceType::POWER_UP_DEFINITION || IsDefinitionOffered()));

    const std::int64_t owned = Service<PlayerModel>().Resources().Get(_powerUpResourceType);
    // With 2 in stock the stock container shows "2". With none and an ordinary price, the price
    // container shows instead. With none and a video as the cost, the stock container stays, its
    // label empty, beside the video icon.
    const bool isForVideo = owned < 1 && LXResourcesUtils::IsCostRewardedAd(_powerUpResourceType);
    const bool showsPrice = owned < 1 && !isForVideo;
    _costContainer->SetActive(showsPrice);
    _powerUpCostContainer->SetActive(!showsPrice);
    _videoIcon->SetActive(isForVideo);
    if (_powerUpAmountLabel)
        _powerUpAmountLabel->SetText(isForVideo ? "" : std::to_string(owned));
    // Comes last because an empty cost hides the price container again, whatever was set above.
    ShowPrice();
}

void PowerUpButtonController::ShowPrice() {
    const ResourcesCost cost = LXResourcesUtils::PowerUpCost(_powerUpResourceType);
    if (cost.CostPool.IsEmpty()) {
        _costContainer->SetActive(false);
        return Log::e("Tried to set a PowerUpButton without cost");
    }
    // FirstElement needs a pool that isn't empty, which the return above ensures. Only this one
    // resource is displayed.
    const auto [resource, amount] = cost.CostPool.FirstElement();
    LXResourcesUtils::ShowResourceInImage(*_costIcon, resource, true);
    _costLabel->SetText(std::to_string(amount));
}

bool PowerUpButtonController::IsDefinitionOffered() {
    const BoardSceneController* scene = BoardScene();
    if (!scene || scene->Board().CurrentGameType == GameType::TRIVIA || !Service<GameModel>().IsDictionaryAvailable() ||
        !scene->HasMissingDefinitions())
        return false;
    // An ordinary price needs no video, so the checks on the placement don't apply.
    if (!LXResourcesUtils::IsCostRewardedAd(_powerUpResourceType))
        return true;
    if (IsInDuel()) // the opponent would play on during the video
        return false;

    AdPlacement* placement = Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(AdsSource::DefinitionBooster);
    if (!placement || Videos().IsRewardedVideoCapped(AdsSource::DefinitionBooster))
        return false;
    // While the video isn't ready the button is hidden; this brings it back once the state turns
    // to Ready.
    _video = placement->StateChanged.Subscribe([this](AdPlacement&, PlacementState, PlacementState state) {
        if (state == PlacementState::Ready)
            ReloadView();
    });
    return placement->State() == PlacementState::Ready;
}

ResourcesCost PowerUpButtonController::ItemCost() const { return ResourcesCost({_powerUpResourceType, 1}); }

bool PowerUpButtonController::CanPay() const {
    // One from the stock or the whole price: either is enough alone, and the two are never
    // combined.
    return CanAfford(ItemCost()) || CanAfford(LXResourcesUtils::PowerUpCost(_powerUpResourceType));
}

void PowerUpButtonController::OnPowerUpPressed() {
    // A power-up that costs a video lets the press through even when nothing can be paid.
    if (CanPay() || LXResourcesUtils::IsCostRewardedAd(_powerUpResourceType)) {
        _onSuccessAction();
        OnActivation();
    } else if (IsInDuel()) {
        // In a duel, a press that can't be paid ends without shop, message or sound.
        return;
    } else if (!Service<IShop>().Open(TrackingOpenSource::Shop_ButtonPowerUp) && BoardScene()) {
        BoardScene()->TextFeedback().ShowForTime("board.not_enough_gold");
    }
    Audio::Play("sfx_tip_01");
}

// Payment is checked afresh, since resources may have changed after the press. Stock goes first:
// with 1 in stock and enough gold for the price, OnSpend gets a cost of one power-up and true, and
// the gold isn't asked for. If neither covers it, OnSpendFail fires. Listeners do the subtracting.
void PowerUpButtonController::Spend() {
    if (CanAfford(ItemCost()))
        OnSpend(ItemCost(), true, _powerUpResourceType);
    else if (const ResourcesCost price = LXResourcesUtils::PowerUpCost(_powerUpResourceType); CanAfford(price))
        OnSpend(price, false, _powerUpResourceType);
    else
        OnSpendFail();
}

void PowerUpButtonController::VisitFields(FieldVisitor& fields) {
    fields.Field("type", _powerUpResourceType);
    fields.Field("paid", _onSuccessAction);
    fields.Field("icon", _icon);
    fields.Field("iconGlow", _iconGlow);
    fields.Required("price", _costContainer);
    fields.Required("priceLabel", _costLabel);
    fields.Required("priceIcon", _costIcon);
    fields.Required("stock", _powerUpCostContainer);
    fields.Field("stockLabel", _powerUpAmountLabel);
    fields.Required("video", _videoIcon);
    fields.Operation<&PowerUpButtonController::OnPowerUpPressed>("OnPowerUpPressed", this);
}

} // namespace Lexmoor
