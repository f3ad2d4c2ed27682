/*
 * Answers whether fireflies may be used on a board, which words they should take and when more of
 * them may be offered. The stock itself is a resource of the player; the manager remembers only
 * the last amount it saw, to turn changes of the resources into FirefliesAmountUpdated. Running
 * out sets a saved flag in the offer model, and showing the offer clears it. A launch asks
 * CanUseFireflies first and TryToFindWordsToBooster after it, then calls ConsumeBooster for each
 * firefly.
 */
#include "game/board/firefly/FireflyManager.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/Session.h"
#include "game/contracts/events/Events.h"
#include "game/contracts/store/Store.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/dates/DateUtils.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"

#include "framework/dependency/IResolutionContainer.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Lexmoor {
namespace {

// A tile the firefly can do something with: its letter is hidden, and nothing lies on it that has
// to be left alone.
bool IsAcceptable(const Ref<Tile>& tile) {
    return !tile->IsLetterRevealed() && !FireflyManager::TileHasCollectibleToIgnore(*tile);
}

} // namespace

void FireflyOfferModel::Parse(const AttrDic& document) {
    ShowOffer = document["firefly_offer"].AsDic().GetValue("show_offer").ToBool();
}

// Has to use the same section and key as Parse, or the flag would not survive a restart.
void FireflyOfferModel::Serialize(AttrDic& document) const {
    AttrDic offer;
    offer.SetValue("show_offer", ShowOffer);
    document.Set("firefly_offer", offer);
}

// The stock.

void FireflyManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_player);
    injector.Required(_offer);
    injector.Initializer<&FireflyManager::OnInjected>(this);
}

void FireflyManager::OnInjected() {
    _resourcesModified = _player->Resources().Modified.Subscribe([this] { OnResourcesModified(); });
    auto& appEvents = Service<AppEvents::IAppEvents>();
    // Takes the loaded stock as the starting point, so that the next change is not compared with
    // an amount from before the load.
    appEvents.GameWasLoaded().Add(0, [this] { _lastAmountOfFireflies = AmountOfFireflies(); });
    appEvents.GameWillRestart().Add(0, [this] {
        // The pointer is cleared before the call, so an OnDispatcherDestroy that comes in the
        // meantime finds nothing left to do.
        if (auto* dispatcher = std::exchange(_dispatcher, nullptr))
            dispatcher->DisconnectListener(*this);
    });
}

void FireflyManager::OnResourcesModified() {
    // Other resources raise Modified as well; the amount is then unchanged and no event follows.
    // The new amount is stored before the event, so a listener that changes the stock again gets
    // the right previous value.
    const std::int64_t now = AmountOfFireflies(), before = std::exchange(_lastAmountOfFireflies, now);
    if (before != now)
        FirefliesAmountUpdated(before, now);
}

std::int64_t FireflyManager::AmountOfFireflies() const {
    return _player->Resources().Get(ResourceType::POWER_UP_FIREFLY);
}

void FireflyManager::ConsumeBooster() {
    LXResourcesUtils::ModifyResourceUntracked(*_player, ResourceType::POWER_UP_FIREFLY, -1);
    // Going from 1 to 0 makes the offer due. It is part of the player's saved data and can wait
    // there until it can be shown.
    if (!HasFireflies())
        _offer->ShowOffer = true;
}

// A true answer uses up the flag, so this should be asked only when the popup is about to open.
// The button on the level may open it at any time, other sources only after the stock has run out.
bool FireflyManager::CanShowFireflyOfferPopup(TrackingOpenSource source) {
    const bool isWanted = source == TrackingOpenSource::FireflyPopup_ButtonLevel || _offer->ShowOffer;
    // Returns before the flag is cleared, so an offer that fails for lack of a connection or of
    // products stays due.
    if (!isWanted || IsSessionOffline() || !Service<IGameProductProvider>().HasAnyProducts())
        return false;
    _offer->ShowOffer = false;
    return true;
}

// Where fireflies fly.

AttrDic FireflyManager::CollectibleReward() const {
    return _config->GetBoosterGlobal<AttrDic>("firefly_collectible_reward");
}

bool FireflyManager::IsCorrectGameType(const BaseBoardController* board) const {
    if (!board || !board->SharedLevel())
        return false;
    switch (board->CurrentGameType) {
    case GameType::SAGA_MAP:
        // Only the level the player has reached counts, not one that is played again.
        return board->BoardScene().IsSagaLevel() && board->Level().Level == _player->HighestLevelNotCompleted();
    case GameType::DAILY_PUZZLE:
        // The date is tested first, since the next line dereferences it.
        return board->DailyPuzzleDate() &&
               !Service<IDailyPuzzle>().IsDailyPuzzleFinished(DateUtils::DateId(*board->DailyPuzzleDate()));
    default:
        return board->CurrentGameType == GameType::SAGA_MAP_INFINITE;
    }
}

// Fireflies are a start to a level: once the player has revealed letters of their own, or the
// level has a result, they stay in stock.
bool FireflyManager::CanUseFireflies(const BaseBoardController* board) const {
    return HasFireflies() && IsCorrectGameType(board) && board->Result() == BoardResult::None &&
           !board->BoardHasAnyUserLettersRevealed();
}

// A firefly collects what lies on a tile before it leaves its reward there, so whatever must not
// be collected that way is ruled out. An empty tile gives false. Both the choice of words and
// LeaveReward depend on this.
bool FireflyManager::TileHasCollectibleToIgnore(const Tile& tile) {
    const ICollectible* collectible = tile.Collectible();
    return collectible &&
           (collectible->Type() == CollectibleType::BOMB || collectible->Type() == CollectibleType::BUTTERFLY ||
            collectible->CanMove() || !collectible->CanBeCollectedByPowerUp());
}

std::vector<const WordData*> FireflyManager::TryToFindWordsToBooster(const BaseBoardController& board) const {
    const int fewestLetters = _config->GetBoosterGlobal<int>("firefly_min_letters_in_word");
    const int mostWords = _config->GetBoosterGlobal<int>("firefly_max_letters_to_unveil");
    std::vector<const WordData*> words;
    for (const WordData* word : board.OpenWords()) {
        const auto tiles = board.GetWordTiles(*word);
        // The first tile has to be acceptable because the firefly reveals the first hidden letter
        // it meets. With a minimum of 3, a word of five tiles qualifies if its first tile and two
        // others are acceptable.
        const bool qualifies = !tiles.empty() && IsAcceptable(tiles.front()) &&
                               std::ranges::count_if(tiles, IsAcceptable) >= fewestLetters;
        if (qualifies && std::ssize(words) < AmountOfFireflies())
            words.push_back(word);
    }
    std::ranges::sort(words, std::greater(), &WordData::Length);
    // Despite its key, the setting limits words, not letters. With a limit of 3, five words are
    // cut to the three longest and two words stay two; a negative limit counts as 0 and leaves
    // none.
    words.resize(std::min<size_t>(words.size(), std::max(mostWords, 0)));
    return words;
}

// Tutorials.

bool FireflyManager::IsTutorialCompleted() const {
    return std::ranges::count(_player->TriggeredTutorialsCompleted, "FIREFLY_BOOSTER") > 0;
}

void FireflyManager::OnDispatcherDestroy(IBoardTutorialDispatcher& dispatcher) {
    // Compared first, so that the end of an earlier dispatcher does not drop the one in use now.
    if (_dispatcher == &dispatcher)
        _dispatcher = nullptr;
}

void FireflyInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    BindPlayerSection<FireflyOfferModel>(container);
    // Both interfaces below look up this one instance, so the widget and the tutorials share the
    // same stock events and dispatcher.
    container.Bind<FireflyManager>().ToSingle();
    container.Bind<IFireflyManager>().ToLookup<FireflyManager>();
    container.Bind<IBoardTutorialListener>().ToLookup<FireflyManager>();
}

// Creates the manager even if nobody has asked for it yet, so that it is subscribed to the app's
// events early.
void FireflyInstaller::Initialize(Dependency::IResolutionContainer& container) { container.Resolve<FireflyManager>(); }

} // namespace Lexmoor
