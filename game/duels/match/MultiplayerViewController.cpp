/*
 * Draws a duel over the ordinary board: score panels above the tiles, each side's colour and tile
 * on the words, and flights from the tiles to the panels. The view's constructor adapts the board
 * and creates the panels, which then follow the manager's signals for scores, waiting and the end.
 * ShowWord paints a word at once and starts a routine that sends its letters off, while FlyToken
 * sends a single token. Callbacks given to both tell the caller when points land, and the player
 * index picks the colour, tile and panel throughout.
 */
#include "game/duels/match/MultiplayerViewController.h"

#include "game/board/collectibles/Prizes.h"
#include "game/board/combos/ComboController.h"
#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/cosmetics/VanityManager.h"
#include "game/duels/match/MultiplayerGameManager.h"
#include "game/duels/model/MultiplayerModel.h"
#include "game/duels/portraits/Portraits.h"
#include "game/hud/TopBarView.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/animation/Tween.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

/// Letters are read before they leave.
constexpr float kPauseBeforeLettersFly = 0.5f;
/// What the panels take from the tiles' room.
constexpr float kPanelsHeight = 118;

// An unknown id is logged and replaced by the default tile for that item type, so the duel can go
// on.
std::shared_ptr<const CustomTile> PlayersTile(const std::string& id) {
    const auto& tiles = Service<VanityManager>().Config.Tiles;
    if (const auto tile = tiles.Find(id))
        return tile;
    Log::e("Error: Player was using an invalid tile: " + id);
    return tiles.Find(VanityPlayerData::GetDefaultId(VanityItem::ItemType::Tile));
}

// Falls back to the configured opponent's tile without logging, unlike PlayersTile.
std::shared_ptr<const CustomTile> OpponentsTile(const std::string& id) {
    const auto& config = Service<VanityManager>().Config;
    const auto tile = config.Tiles.Find(id);
    return tile ? tile : config.OpponentDefaultTile();
}

} // namespace

// --- The panels ------------------------------------------------------------------------------------------------------

void MultiplayerIngamePanelController::Init(const SocialData& player, const Color& color) {
    // Written straight to the label, because SetScore would also play the effect before any point
    // was won.
    _score->SetText("0");
    _background->SetColor(color);
    _portrait->Init(player, color);
}

void MultiplayerIngamePanelController::SetScore(int score) {
    _score->SetText(std::to_string(score));
    _effectToTrigger->Play();
}

void MultiplayerIngamePanelController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("portrait", _portrait);
    fields.Required("score", _score);
    fields.Required("effect", _effectToTrigger);
}

void MultiplayerIngameController::Init(const MatchInfo& match, MultiplayerGameManager& manager) {
    const auto& rules = Service<MultiplayerModel>();
    // A copy, so that the localized "you" replaces the name on the panel without touching the
    // match's data.
    SocialData you = match.PlayerData;
    you.Name = Locale::LocalizeTextKey("multiplayer_you").Localize();
    // The template must list its panels in the order of the manager's indices; at() throws if one
    // of them is absent.
    _panels.at(MultiplayerGameManager::kPlayerIndex)->Init(you, rules.PlayerColor);
    _panels.at(MultiplayerGameManager::kOpponentIndex)->Init(*match.OpponentData, rules.OpponentColor);
    manager.OnScoreModified.Add(
        Bind(this, [this](size_t playerIndex, int score) { _panels.at(playerIndex)->SetScore(score); }));
    // Once shown, the notice stays until OnFinished hides it.
    manager.OnServerAwaited.Add(Bind(this, [this] { _awaited->SetActive(true); }));
    manager.OnFinished.Add(Bind<&MultiplayerIngameController::OnFinished>(this));
}

void MultiplayerIngameController::OnStart() {
    Transform& place = _toMove->GetTransform();
    // Takes the whole position of the outer target, but the tween below changes only y, so the
    // panels keep this target's x after sliding in.
    place.SetLocalPosition(_tweeningTargetOut->GetTransform().LocalPosition());
    Tween::MoveLocalYTo(_toMove, _tweeningTargetIn->GetTransform().LocalPosition().y, 0.5f)
        .SetEase(Ease::OutBack)
        .SetDelay(0.1f);
}

void MultiplayerIngameController::OnFinished() {
    _awaited->SetActive(false);
    // Waits 2 seconds and then slides for 0.5, so the panels are out 2.5 seconds after the match
    // finishes.
    Tween::MoveLocalYTo(_toMove, _tweeningTargetOut->GetTransform().LocalPosition().y, 0.5f)
        .SetEase(Ease::InBack)
        .SetDelay(2);
}

void MultiplayerIngameController::VisitFields(FieldVisitor& fields) {
    fields.Required("panels", _panels);
    fields.Required("toMove", _toMove);
    fields.Required("in", _tweeningTargetIn);
    fields.Required("out", _tweeningTargetOut);
    fields.Required("awaited", _awaited);
}

// --- The board -------------------------------------------------------------------------------------------------------

MultiplayerViewController::MultiplayerViewController(BaseBoardController& board, MultiplayerGameManager& manager)
    : GameModeView(board) {
    // Both the match and its opponent data must be set by now, as they are dereferenced without a
    // check.
    const MatchInfo& match = *manager.Match();
    const auto& rules = Service<MultiplayerModel>();
    // Both arrays are filled player first, opponent second, and later read by player index, so the
    // manager's indices must keep that order.
    _colors = {rules.PlayerColor, rules.OpponentColor};
    _customTiles = {PlayersTile(match.PlayerData.CustomTile), OpponentsTile(match.OpponentData->CustomTile)};

    // In the place of combos: each word that the player finds, whatever the opponent does between.
    ComboController& combos = *board.Config.ComboController;
    // With the usual combos off, Praise is called directly with a count that never resets: the
    // player's third word gets 3 even if the bot wrote others in between.
    combos.SetCombosEnabled(false);
    // The handler is bound through the manager but uses this view and the combos, so both must
    // exist for as long as it can run.
    board.WordValidation().OnWordValidated.Add(
        Bind(&manager, [this, &combos](WordValidationResult result, bool userWritten, const std::string&) {
            if (userWritten && result == WordValidationResult::InBoard)
                combos.Praise(++_praises);
        }));

    TopBarView& bar = board.TopBar();
    bar.GetResourceContainer(ResourceType::CURRENT_LEVEL_TRAVEL_POINTS)->SetActive(false);
    bar.DisplaySmallCoinsContainer();
    bar.BonusWordsButton().Object().SetActive(false);

    _panels = Resources::Require<Template>(MultiplayerIngameController::kTemplate)
                  ->Instantiate(board.Config.ModeLayer)
                  .Get<MultiplayerIngameController>();
    _panels->Init(match, manager);
    Transform& tiles = board.Config.TilesBackLayer->GetTransform();
    // Both changes are relative to the current layout: a height of 900 becomes 782, and the
    // position moves by the same 118.
    tiles.SetSizeDelta(tiles.SizeDelta() - Vector2{0, kPanelsHeight});
    tiles.SetAnchoredPosition(tiles.AnchoredPosition() - Vector2{0, kPanelsHeight});
}

void MultiplayerViewController::ShowWord(const WordData& word, size_t playerIndex, Callback<> onLetterArrived,
                                         Callback<> onAllArrived) {
    const std::vector<Ref<Tile>> tiles = _board.GetWordTiles(word);
    for (const Ref<Tile>& tile : tiles) {
        // insert reports false for a tile that an earlier word already filled, so a crossing
        // letter is shown semi-filled. This holds whoever wrote the earlier word, even the same
        // player.
        const bool isShared = !_filledTiles.insert(tile.Get()).second;
        (tile.Get()->*(isShared ? &Tile::ShowSemiFilled : &Tile::ShowFilled))(
            _colors[playerIndex], _customTiles[playerIndex].get(), playerIndex);
    }
    // The routine outlives this call, so it takes the tiles and callbacks by value instead of
    // referring to locals.
    _board.StartRoutine(FlyLetters(tiles, playerIndex, std::move(onLetterArrived), std::move(onAllArrived)));
}

Routine MultiplayerViewController::FlyLetters(std::vector<Ref<Tile>> tiles, size_t playerIndex,
                                              Callback<> onLetterArrived, Callback<> onAllArrived) {
    // The only suspension: after it, all letters are launched in the same step.
    co_await Seconds(kPauseBeforeLettersFly);
    for (const Ref<Tile>& tile : tiles) {
        auto& letter = InstantiateAt<TravelingLetterMultiplayer>(tile->Center(), _board.Config.BoardFxContainer,
                                                                 _board.Config.TravelingLetterMultiplayer);
        // Callbacks are added before TravelTo, so they are in place before the flight starts. They
        // are copied here because the loop needs them again.
        letter.OnComplete.Add(onLetterArrived);
        // The end of the word is tied to the last tile's letter rather than to a count of
        // landings. With no tiles, nothing flies and neither callback runs.
        if (tile == tiles.back())
            letter.OnComplete.Add(onAllArrived);
        letter.Setup(*tile, _colors[playerIndex]);
        letter.TravelTo(_panels->GetScoreObject(playerIndex).GetTransform().Position());
    }
}

void MultiplayerViewController::FlyToken(ExtraScoreCollectible& token, size_t playerIndex, int points,
                                         Callback<> onPoint, Callback<> onArrived) {
    auto& flight = InstantiateAt<TravelingExtraScoreMultiplayer>(
        token.GetTile()->Center(), _board.Config.BoardFxContainer, _board.Config.TravelingExtraScoreMultiplayer);
    // A single flight carries all the token's points: onPoint goes to the flight's setup, while
    // onArrived runs when the flight completes.
    flight.OnComplete.Add(std::move(onArrived));
    flight.Setup(token.Visuals(), points, *token.GetTile(), _colors[playerIndex], std::move(onPoint));
    flight.TravelTo(_panels->GetScoreObject(playerIndex).GetTransform().Position(), false);
}

} // namespace Lexmoor
