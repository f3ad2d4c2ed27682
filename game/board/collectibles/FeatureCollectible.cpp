/*
 * Puts an event's item on a tile and leaves its looks, reward and movement to a controller that
 * its model adds to the same object. FeatureCollectible passes on words, taps, saved data and the
 * collecting, and finishes the collection only if the controller agrees. The first two controllers
 * give one reward and lie still. The key's controller counts the hidden tiles ahead in one word
 * and steps on with counted words that miss its tile, until it is caught or has nowhere left to
 * go. Its direction is chosen once and saved, so that it keeps to the same word.
 */
#include "game/board/collectibles/FeatureCollectible.h"

#include "game/board/firefly/FireflyManager.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/Session.h"
#include "game/contracts/events/CollectionEvents.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/levels/SavedLevelModel.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

/// The key flees from a miss, and from each word that passes it by.
bool MovesKey(WordValidationResult result) {
    using enum WordValidationResult;
    // InBoard may also stand for a word through the key's own tile; OnWordValidated rules that
    // case out. Results not named here, such as TooShort, leave the key where it is.
    return result == Invalid || result == InBoard || result == InBonus || result == InBoardAlready ||
           result == InBonusAlready;
}

} // namespace

void FeatureCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    // Without a model of this kind the item disables itself; the spawner sees the inactive object
    // and destroys it.
    const auto* feature = As<const FeatureCollectibleModel>(Model());
    if (!feature)
        return Disable();
    _controller = feature->AddFeatureBehavior(Object());
    // The icon stays off until its texture has loaded, so nothing unfinished shows in between.
    _icon->SetEnabled(false);
    _icon->GetTransform().SetLocalScale(_controller->GetCollectibleScale());
    TextureLoadManager::LoadTexture(_controller->GetCollectibleVisualAssetId(), *_icon,
                                    {.OnSuccess = Bind(this, [this] { _icon->SetEnabled(true); })});
}

void FeatureCollectible::OnCollecting() {
    // Taken before the controller runs, since the key may move on, and GetTile would then give its
    // new tile instead of the revealed one.
    Tile& tile = *GetTile();
    if (!_controller->OnCollectingImpl())
        return CollectionFinished(tile);
    if (_controller->ShowCollectFX() && _travelingFxTemplate) {
        auto& rising = InstantiateAt<TravelingFeatureCollectible>(tile.Center(), Board().Config.BoardFxContainer,
                                                                  _travelingFxTemplate);
        rising.Setup(*_visualsContainer, tile);
    }
    RememberCollected();
    Audio::Play("sfx_coin_collected_01");
    OnCollectingFinished();
}

void FeatureCollectible::WordValidated(WordValidationResult result, bool userWritten, const std::string& word) {
    ICollectible::WordValidated(result, userWritten, word);
    _controller->OnWordValidated(result, userWritten, word);
}

void FeatureCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("visualsContainer", _visualsContainer);
    fields.Required("icon", _icon);
    fields.Field("travelingFx", _travelingFxTemplate);
}

// Bingo balls, and the cat's food.

bool FeatureBingoCollectible::OnCollectingImpl() {
    if (auto* bingo = FindService<IBingoBallsRewarder>())
        bingo->RewardBall();
    return true;
}

std::string FeatureBingoCollectible::GetCollectibleVisualAssetId() const {
    const auto* bingo = FindService<IBingoBallsRewarder>();
    // Without the service, offline, or with nothing but gaps in the table, the built-in names step
    // in, so Pick gets a filled list.
    std::vector<std::string> icons;
    if (bingo && !IsSessionOffline())
        icons = bingo->CurrencyIcons128();
    std::erase(icons, ""); // a gap in the table
    if (icons.empty())
        icons = {"bingo_currency_ball_blue_128_default", "bingo_currency_ball_green_128_default",
                 "bingo_currency_ball_purple_128_default", "bingo_currency_ball_red_128_default",
                 "bingo_currency_ball_yellow_128_default"};
    return Random::Shared().Pick(icons);
}

bool FeatureRedizCollectible::OnCollectingImpl() {
    if (auto* rediz = FindService<IRedizMilestonePointRewarder>())
        rediz->RewardPoint();
    return true;
}

std::string FeatureRedizCollectible::GetCollectibleVisualAssetId() const {
    const auto* rediz = FindService<IRedizMilestonePointRewarder>();
    return rediz ? rediz->CurrencyIcon128() : "";
}

// The key.

void FeatureCatchTheKeyCollectible::OnStart() {
    // For the key a try is a tile still ahead, not a word. The base must not count down, and the
    // number is worked out anew whenever a tile is revealed, as another word may open one on the
    // way.
    Key().SubstractTries = false;
    _tileRevealed = Key().Board().OnTileRevealed.Subscribe(Bind<&FeatureCatchTheKeyCollectible::UpdateCounter>(this));
    UpdateCounter();
    Key().ActivateTriesHolder();
}

std::vector<Ref<Tile>> FeatureCatchTheKeyCollectible::RemainingTiles() {
    const Ref<Tile> here = Key().GetTile();
    const std::vector<TileRun> words = Key().Board().Finder().GetTiledWords(here->BoardPosition());
    if (words.empty())
        return {};
    if (_direction == Direction::Undefined) {
        // Only the first listed word is tested. If it stays in one column it runs down, and the
        // key takes the last word of the list, otherwise the first. Keeping the choice matters at
        // crossings: where the list has the word across before the word down, back() keeps a key
        // on its way down from turning off.
        const bool isOnlyDown = words[0].front()->BoardPosition().Column == words[0].back()->BoardPosition().Column;
        _direction = isOnlyDown ? Direction::Horizontal : Direction::Vertical;
    }
    const TileRun& line = _direction == Direction::Horizontal ? words.back() : words.front();
    // Starts behind the key's tile, so hidden tiles it has already passed don't count. Open tiles
    // ahead are jumped over: hidden, open, hidden gives two places to go.
    const TileRun ahead(std::ranges::find(line, here) + 1, line.end());
    return TileBoardHelper::PickTiles(
        ahead, [](const Tile& tile) { return tile.IsHidden() && !FireflyManager::TileHasCollectibleToIgnore(tile); });
}

void FeatureCatchTheKeyCollectible::UpdateCounter() {
    // The added one is for the tile it lies on: with 3 tiles ahead it shows 4, three steps and the
    // miss that loses it. A count of 0 or more also keeps the item subscribed to words, without
    // which it would never move.
    Key().SetRemainingTries(static_cast<int>(RemainingTiles().size()) + 1);
}

void FeatureCatchTheKeyCollectible::OnWordValidated(WordValidationResult result, bool, const std::string& word) {
    const BaseBoardController& board = Key().Board();
    const bool counts = MovesKey(result) && !board.CompletingByPowerUp();
    const Tile* tile = Key().GetTile();
    // Once a letter is on its way here, only its landing decides.
    const bool isAtStake = tile && tile->Collectible() == &Key() && tile->IsHidden();
    // A word through the key's tile doesn't move it, as the letter landing there will decide in
    // OnCollectingImpl.
    if (counts && isAtStake && std::ranges::count(board.Finder().GetWordsForTile(*tile), word) == 0)
        Move();
}

void FeatureCatchTheKeyCollectible::Move() {
    FeatureCollectible& key = Key();
    const auto tiles = RemainingTiles();
    if (tiles.empty()) {
        // Otherwise a tile revealed while the key shrinks would set its count back to 1.
        _tileRevealed.Reset();
        key.GetTile()->ForgetCollectible(key); // it is lost, also while it still shrinks
    } else {
        Tile& next = *tiles.front();
        // Frees the tile first, because ChangeCollectiblePosition draws another one when the
        // target is taken.
        next.CollectCollectible();
        key.Board().Collectibles().ChangeCollectiblePosition(key, key.GetTile()->BoardPosition(), next.BoardPosition());
        Tween::MoveLocalTo(key, next.GetTransform().LocalPosition(), MoveTime);
    }
    // The list dates from before the step, so its size is already the new count: 3 tiles ahead
    // become 2, plus the one it now lies on. An empty list gives 0, at which UpdateTry makes the
    // key vanish. That call is made by hand, since the base skips it while SubstractTries is off.
    key.SetRemainingTries(static_cast<int>(tiles.size()));
    key.UpdateTry(WordValidationResult::Invalid);
    key.Board().UpdateSavedLevelData();
}

bool FeatureCatchTheKeyCollectible::OnCollectingImpl() {
    // A letter revealed on its own, with no word through the tile complete or about to be, doesn't
    // catch the key while it can still go on: it steps away, and false keeps it in play. With no
    // tile left ahead, it is caught by such a letter too.
    if (Key().Board().Finder().GetCompletedOrCompletingWordsForTile(*Key().GetTile()).empty() &&
        !RemainingTiles().empty()) {
        Move();
        return false;
    }
    _tileRevealed.Reset();
    Service<ICatchTheKeyFeature>().RewardPoint(false);
    FlyToButton();
    return true;
}

void FeatureCatchTheKeyCollectible::FlyToButton() {
    const auto announce = [] { Service<ICatchTheKeyFeature>().InvokeUnseenPointsChanged(); };
    const BaseBoardController& board = Key().Board();
    const auto* button =
        As<Component>(board.BoardScene().Object().GetInChildren<ICatchTheKeyButton>(Search::WithInactive));
    if (!button)
        return announce();
    auto& flight = InstantiateAt<TravelingElementUIExtension>(GetTransform().Position(), board.Config.BoardFxContainer,
                                                              Resources::Require<Template>(KeyAnimTemplate));
    // Has to happen before the caller hides the key, whose visuals are handed over here.
    flight.Setup(Key().VisualsContainer());
    flight.OnComplete.Add(announce);
    flight.TravelTo(button->GetTransform().Position());
}

std::string FeatureCatchTheKeyCollectible::GetCollectibleVisualAssetId() const {
    return Service<ICatchTheKeyFeature>().ObjectVisual();
}

void FeatureCatchTheKeyCollectible::OnSelected() { Service<ICatchTheKeyFeature>().ShowTutorial(); }

void FeatureCatchTheKeyCollectible::WriteCollectibleData(AttrDic& data) const {
    data.SetValue(std::string(SavedTileInfo::CollectibleCanMoveKey), true);
    data.SetValue(DirectionKey, static_cast<int>(_direction));
}

void FeatureCatchTheKeyCollectible::ReadCollectibleData(const AttrDic& data) {
    // Data without the entry leaves the direction as it is; if that is Undefined, RemainingTiles
    // chooses one.
    if (data.ContainsKey(DirectionKey))
        _direction = static_cast<Direction>(data.GetValue(DirectionKey).ToInt());
}

} // namespace Lexmoor
