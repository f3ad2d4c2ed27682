/*
 * Hands out what a revealed tile holds: a resource, a bag's gold, a power-up, a score token's
 * effect or a star's points. Where something has to fly first, the payment is handed to the
 * board's Gains before the flight starts, and the landing settles it. Each kind ends its
 * collecting with OnCollectingFinished, either at once or when its last motion is over. The kinds
 * with an Init of their own read their model after the base has taken it, and disable themselves
 * when it is of another type.
 */
#include "game/board/collectibles/Prizes.h"

#include "game/board/flights/TravelParticleController.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/tracking/Categories.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/effects/TravelElementUI.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/animation/TimelineDirector.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

// Coins.

void ResourceCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    _resourceModel = As<const ResourceCollectibleModel>(Model());
    // Gold keeps the picture that the template came with; only other resources replace it.
    if (!_resourceModel)
        Disable();
    else if (_resourceModel->ResourceType != ResourceType::GOLD)
        LXResourcesUtils::ShowResourceInImage(*_coinIcon, _resourceModel->ResourceType, true);
}

// Never returns. The wait comes first, so the first glint is five seconds after OnEnable has
// started the routine, and the loop gives up control on every turn.
Routine ResourceCollectible::Glint() {
    while (true) {
        co_await Seconds(5);
        _coinAnimator->Play();
    }
}

void ResourceCollectible::OnCollecting() {
    // With no model there is nothing to pay, but the collecting must still be closed.
    if (!_resourceModel)
        return OnCollectingFinished();
    RememberCollected();
    const auto type = _resourceModel->ResourceType;
    // Type and amount are copied and the board is captured directly, so the payment needs nothing
    // from this collectible, whose collecting is finished long before the coin lands.
    const Callback<> land = Board().Gains().Owe([&board = Board(), type, amount = _resourceModel->Amount] {
        LXResourcesUtils::ModifyResourceTracked(board.Player(), type, amount, &board,
                                                board.Handlers().LevelTrackingHandler->LevelType, "resource");
    });
    // A resource without a counter in the top bar has nowhere to fly to, so it is paid on the
    // spot.
    if (const auto* counter = Board().TopBar().GetResourceContainer(type)) {
        auto& coin = InstantiateAt<TravelingElementUIExtension>(_coinIcon->GetTransform().Position(),
                                                                Board().Config.BoardFxContainer, _coinFxTemplate);
        coin.Setup(_coinIcon->Object());
        // Added before TravelTo, so that the landing cannot come before its listener.
        coin.OnComplete.Add(land);
        coin.TravelTo(counter->Icon->GetTransform().Position());
    } else {
        land();
    }
    Audio::Play("sfx_coin_collected_01");
    OnCollectingFinished();
}

void ResourceCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("coinIcon", _coinIcon);
    fields.Required("coinAnimator", _coinAnimator);
    fields.Required("coinFx", _coinFxTemplate);
}

// Bags.

void BagCollectible::OnCollecting() {
    RememberCollected();
    // One for the bag's own closing animation; PopReward adds one for each burst. With two gold
    // entries the count reaches 3, and the third call of TryDisabling finishes the collecting. It
    // has to be set before the loop, which counts up from it.
    _disablingLocker = 1;
    for (const auto& [name, amount] : As<const BagCollectibleModel>(Model())->Reward) {
        // Other resources are logged and skipped. They start no burst, so they must not raise the
        // count either.
        if (LXResourcesUtils::ResourceNameToType(name) == ResourceType::GOLD)
            PopReward(static_cast<int>(amount));
        else
            Log::e("Bag collectible only supports coin resources, found " + name);
    }
    // Started after the loop: if the animation ended at once, the bursts would already be counted,
    // and the bag would not finish too early.
    _animator->PlayDisable(Bind<&BagCollectible::TryDisabling>(this));
}

void BagCollectible::PopReward(int gold) {
    BaseBoardController& board = Board();
    auto& burst = InstantiateAt<CustomTravelParticleController>(GetTile()->Center(), board.Config.BoardFxContainer,
                                                                _travelPointsParticle);
    // Captures only the board and the amount, so the gold can be paid even if the bag is gone by
    // then.
    const Callback<> land = board.Gains().Owe([&board, gold] {
        LXResourcesUtils::ModifyResourceTracked(board.Player(), ResourceType::GOLD, gold, &board, Tracking::CategoryMap,
                                                "bag");
    });
    // The burst is destroyed in any case, but the bag is held by a Ref and tested, because it may
    // have disappeared during the flight.
    const auto onFinish = [bag = Ref(this)](TravelParticleController& finished) {
        finished.Object().Destroy();
        if (bag)
            bag->TryDisabling();
    };
    // Counted before Animate, so that a burst which ends immediately finds itself in the count.
    ++_disablingLocker;
    burst.Animate(board, gold, land, onFinish, _travelCoinTemplate, ResourceType::GOLD, _coinSprite);
}

// Called once by the closing animation and once by each burst, in whatever order they end; the
// last one finishes the collecting.
void BagCollectible::TryDisabling() {
    if (--_disablingLocker == 0)
        OnCollectingFinished();
}

// The result of the word does not matter here, only the tries that are left. This path ends in
// Disable and never reaches PopReward, so no gold is paid.
void BagCollectible::UpdateTry(WordValidationResult) {
    if (RemainingTries() > 0)
        return;
    // The prize is lost now: revealing its tile while it shrinks gives nothing.
    RememberCollected();
    GetTile()->ForgetCollectible(*this);
    SubstractTries = false;
    _animator->PlayDisable(Bind<&BagCollectible::Disable>(this));
}

void BagCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("travelPointsParticle", _travelPointsParticle);
    fields.Required("coinSprite", _coinSprite);
    fields.Required("travelCoin", _travelCoinTemplate);
}

// Power-ups.

void PowerUpCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    const auto* powerUp = As<const PowerUpCollectibleModel>(Model());
    // _powerType then stays NONE, for which OnCollecting uses no power-up.
    if (!powerUp)
        return Disable();
    _powerType = powerUp->PowerType;
    LXResourcesUtils::ShowResourceInImage(*_powerUpIcon, _powerType, true, LXResourcesUtils::ResourceIconSize::Big);
}

// SELECT and HINT both give the plain hint. A type that is not listed here gives only the sound,
// and the collecting still finishes.
void PowerUpCollectible::OnCollecting() {
    if (_powerType == ResourceType::POWER_UP_SELECT || _powerType == ResourceType::POWER_UP_HINT)
        Board().HintPowerUp(_powerUpIcon->Object());
    else if (_powerType == ResourceType::POWER_UP_SUPER_HINT)
        Board().SuperHintPowerUp(_powerUpIcon->Object());
    Audio::Play("btn_tip");
    OnCollectingFinished();
}

void PowerUpCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("powerUpIcon", _powerUpIcon);
}

// A duel's tokens.

namespace {

// With three colours, index 1 gives the second, index 5 the last, and -1 white. The test for
// negatives must come first: as a size_t, -1 would be huge and pick the last colour. The test for
// an empty list keeps size() - 1 from wrapping around.
Color GetColorForTier(int index, const std::vector<Color>& tiers) {
    return index < 0 || tiers.empty() ? kWhite : tiers[std::min<size_t>(index, tiers.size() - 1)];
}

} // namespace

void ExtraScoreCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    _extraScoreModel = As<const ExtraScoreCollectibleModel>(Model());
    if (!_extraScoreModel)
        return Disable();
    const auto function = _extraScoreModel->ModifierFunction;
    const int value = _extraScoreModel->ModifierValue;
    // A Sum of 5 reads "+5"; any other function with the value 2 reads "x2".
    _infoLabel->SetText((function == ExtraScoreCollectibleModel::Function::Sum ? "+" : "x") + std::to_string(value));
    const auto* tiers = FindService<IExtraScoreTiers>();
    // Without the service the tier is -1, which makes both the visual and the label white.
    const int tier = tiers ? tiers->GetTierIndex(value, function) : -1;
    _coloredVisual->SetColor(GetColorForTier(tier, _valueColorTiers));
    _infoLabel->SetColor(GetColorForTier(tier, _textColorTiers));
}

void ExtraScoreCollectible::OnCollecting() {
    // The effect goes into the tile's container and not under this object, whose collecting ends
    // on the next line.
    TransformFxExtension::InstantiateFx(GetTile()->FxContainer(), _collectFxTemplate, 1);
    OnCollectingFinished();
}

SceneObject& ExtraScoreCollectible::Visuals() const { return _coloredVisual->Object(); }

void ExtraScoreCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Field("collectFx", _collectFxTemplate);
    fields.Required("coloredVisual", _coloredVisual);
    fields.Required("infoLabel", _infoLabel);
    fields.Field("textColorTiers", _textColorTiers);
    fields.Field("valueColorTiers", _valueColorTiers);
}

// A daily puzzle's stars.

void StarCollectible::Enable() {
    ICollectible::Enable();
    _dailyPuzzleGoalController->Appear();
}

std::vector<std::string> StarCollectible::CompleteWords() const {
    return GetTile() ? Board().Finder().GetCompletedOrCompletingWordsForTile(*GetTile()) : std::vector<std::string>();
}

// While the star is active on a tile, each word through that tile counts, complete or not. After
// that only the words it has really paid for do.
bool StarCollectible::PaysFor(const std::string& word) const {
    const bool isOnItsWay = Object().IsActive() && GetTile();
    const auto words = isOnItsWay ? Board().Finder().GetWordsForTile(*GetTile()) : _paidWords;
    return std::ranges::count(words, word) > 0;
}

void StarCollectible::OnCollecting() {
    // No word is complete, so there is nothing to pay: the flight is skipped and the star finishes
    // at once.
    if (CompleteWords().empty())
        return OnCollected();
    // Pay stands as a debt while the star flies. It works out the amount when it runs, so a
    // crossing word completed during the flight is included.
    _settling = Board().Gains().OweAnew(Bind<&StarCollectible::Pay>(this)); // crossing words count, too
    const auto arrive = [this] {
        // The debt is dropped first, because the next line settles it directly.
        _settling.Reset();
        Pay();
        OnCollected();
    };
    const Vector3 barEnd = Board().TopBar().ButterflyPointsContainer().GetProgressBarExtremity(
        ButterflyPointsContanier::RequestedHeight::MIDDLE);
    _dailyPuzzleGoalController->StartTravel(barEnd, Bind(this, [this, arrive] {
                                                // The flight takes time, so the tile is looked up
                                                // again when it ends.
                                                if (GetTile())
                                                    GetTile()->LaunchSequence(Sequence(this), Bind(this, arrive));
                                            }));
}

void StarCollectible::Pay() {
    auto words = CompleteWords();
    // Only the difference is owed: with three complete words and one already paid, it gives 2. The
    // sizes are signed, so a shorter list gives a negative number instead of wrapping around.
    const std::int64_t owed = std::ssize(words) - std::ssize(_paidWords);
    if (owed < 1)
        return;
    // Stored before giving, so that another call for the same words owes 0. The tile exists here,
    // because without one CompleteWords is empty and the method has already returned.
    _paidWords = std::move(words);
    GetTile()->GiveResource(ResourceType::BUTTERFLY_POINTS, owed, Type(), false);
}

void StarCollectible::OnCollected() {
    // The old star is finished before the board is asked to place one again.
    OnCollectingFinished();
    Board().PlaceStarCollectible();
}

void StarCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("goal", _dailyPuzzleGoalController);
}

} // namespace Lexmoor
