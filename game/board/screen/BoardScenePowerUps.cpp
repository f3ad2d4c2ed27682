// The board screen's power-ups, the popups that features bring, and the picture to share.

#include "game/board/hints/HintManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/messages/TextFeedback.h"
#include "game/board/powerups/PowerUpButtonController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/TopBarView.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/Costs.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/model/utils/LXUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/rewards/daily/DailyGoalManager.h"
#include "game/rewards/daily/DailyGoalsProgressModel.h"
#include "game/tracking/Categories.h"
#include "game/ui/popups/Popups.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Files.h"
#include "engine/base/Random.h"
#include "engine/graphics/Renderer.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// About 39% opaque, so the board can still be seen under the blocker while the player picks a
// tile.
constexpr float kBlockerMaxAlpha = 100 / 255.0f;
constexpr float kBlockerFadeTime = 0.1f;
// AddLock and RemoveLock have to get the same name, or the lock would outlast the picking.
constexpr const char* kPickingLock = "SelectLetterPowerUp";

/// The open words that the player's dictionary doesn't have yet.
std::vector<std::string> WordsToDefine(const BaseBoardController& board) {
    auto words = Collections::Select(board.OpenWords(), &WordData::Word);
    std::erase_if(words, [&](const std::string& word) { return board.Definitions().IsWordInDictionary(word); });
    return words;
}

/// One of the longest; empty where there is none.
std::string PickLongest(std::vector<std::string> words) {
    // std::ranges::max must not be given an empty range, so this check comes first.
    if (words.empty())
        return "";
    // Lengths are counted in characters, not bytes, so a letter that takes two bytes doesn't make
    // a word longer. With cat, horse and table the longest is 5, cat is dropped and chance decides
    // between the other two.
    const size_t longest = CountCharacters(std::ranges::max(words, {}, CountCharacters));
    std::erase_if(words, [=](const std::string& word) { return CountCharacters(word) < longest; });
    return Random::Shared().Pick(words);
}

} // namespace

std::array<PowerUpButtonController*, 4> BoardSceneController::PowerUpButtons() const {
    return {_hintPowerUp, _selectPowerUp, _superHintPowerUp, _definitionPowerUp};
}

// Ties the buttons to the board. Paying hangs on each button's OnSpend, so the methods below call
// Spend and leave the cost to PayPowerUp.
void BoardSceneController::ListenToPowerUps() {
    for (PowerUpButtonController* button : PowerUpButtons())
        button->OnSpend.Add(Bind<&BoardSceneController::PayPowerUp>(this));
    OnPowerUpUsed.Add([this](ResourceType type) { _board->Player().PlayerStatistics.OnPowerUpUsed(type); });
    // The counterpart of HintPowerUp and SuperHintPowerUp, which switch buttons off: the revealed
    // tile brings them back.
    _board->OnTileRevealed.Add([this] { SetButtonsInteractable(true); });
    _board->OnWordFoundSignal.Add([this](const WordData&) { _definitionPowerUp->ReloadView(); });
    // Both ends of a level break off a pick before their animations, so the blocker and the lifted
    // button don't stay over them.
    _board->OnLevelSuccessBeforeAnimations.Add(Bind<&BoardSceneController::StopPicking>(this));
    _board->OnLevelFailedBeforeAnimations.Add(Bind<&BoardSceneController::StopPicking>(this));
}

void BoardSceneController::SetButtonsInteractable(bool isInteractable) {
    // A request to switch on is overruled while input is held; a request to switch off always goes
    // through.
    isInteractable = isInteractable && !IsInputHeld();
    // Keeps the outcome rather than the request, so OnDefinitionsLoaded can give its button the
    // state that the others have.
    _areButtonsOn = isInteractable;
    for (PowerUpButtonController* button : PowerUpButtons())
        button->SetInteractable(isInteractable);
    for (const WidgetPlace& place : _widgetPlaces)
        place.Holder->GetOrAdd<CanvasGroup>().SetInteractable(isInteractable);
}

// HasLevel is asked first, so the board's result isn't read without a level. Once there is a
// result, power-ups do nothing.
bool BoardSceneController::CanUsePowerUp() const { return HasLevel() && _board->Result() == BoardResult::None; }

void BoardSceneController::HintPowerUp(SceneObject* origin) {
    // The board has to accept the hint before anything is spent, so a refused hint costs nothing
    // and isn't counted. Without an origin the hint starts from the button itself.
    if (!CanUsePowerUp() || !_board->HintPowerUp(origin ? *origin : _hintPowerUp->Object()))
        return;
    _hintPowerUp->Spend();
    Audio::Play("sfx_tip_01");
    OnPowerUpUsed(ResourceType::POWER_UP_HINT);
    // Off until OnTileRevealed, so a second hint can't be bought while the first is on its way.
    SetButtonsInteractable(false);
}

void BoardSceneController::SuperHintPowerUp(SceneObject* origin) {
    if (!CanUsePowerUp() || !_board->SuperHintPowerUp(origin ? *origin : _superHintPowerUp->Object()))
        return;
    _superHintPowerUp->Spend();
    Audio::Play("sfx_tip_02");
    OnPowerUpUsed(ResourceType::POWER_UP_SUPER_HINT);
    // In the daily puzzle every button waits for the letter; elsewhere the other power-ups stay
    // usable meanwhile.
    if (IsDailyPuzzle())
        SetButtonsInteractable(false);
    else
        _superHintPowerUp->SetInteractable(false); // until a letter arrives
}

// Picking a tile.

void BoardSceneController::SelectLetterPowerUp() {
    if (!CanUsePowerUp())
        return;
    // The button is a switch: a second press cancels the pick and costs nothing. The sound below
    // goes with starting and cancelling, but not with a press that finds no tile to select.
    if (_isPicking)
        StopPicking();
    else if (const auto tiles = _board->Reveals().BuildTilesSelectableByPowerUps(); !tiles.empty())
        StartPicking(tiles);
    else
        return;
    Audio::Play("sfx_tip_02");
}

// Whatever is changed here is put back by StopPicking, so a new step needs its counterpart there.
void BoardSceneController::StartPicking(const std::vector<std::vector<Ref<Tile>>>& tiles) {
    _isPicking = true;
    _hintManager->AddLock(kPickingLock);
    // A fade-out from the last pick may still be running, and its end would switch the image off
    // again under the new pick.
    _blockerFade.Kill();
    _blockingImage->Object().SetActive(true);
    _blockerFade = Tween::FadeTo(_blockingImage, kBlockerMaxAlpha, kBlockerFadeTime);
    _board->Reveals().StartLetterSelection(Bind<&BoardSceneController::OnTilePicked>(this), tiles);
    // The button moves to the front layer to stay above the blocker, where it can be pressed again
    // to cancel. Keeping its world placement stops it from jumping.
    _selectPowerUp->Object().SetParent(_buttonsFrontLayer, Placement::KeepWorld);
    _board->SetLetterSelectorEnabled(false);
    _textFeedback->ShowSelectPowerUpMessage();
}

void BoardSceneController::StopPicking() {
    // Does nothing unless a pick is on, so the level's end, bombs and fireflies can call this
    // without asking first. The flag is cleared at once, which also covers a call from within the
    // steps below.
    if (!std::exchange(_isPicking, false))
        return;
    _hintManager->RemoveLock(kPickingLock);
    _board->Reveals().StopLetterSelection();
    // The window may have another shape by now.
    _selectPowerUp->Object().SetParent(_selectPowerUpPlace.Parent);
    _selectPowerUp->GetTransform().SetAnchoredPosition(_selectPowerUpPlace.Position);
    _selectPowerUp->GetTransform().SetLocalScale(_selectPowerUpPlace.Scale);
    // This switches the letter selector on whatever else is going on, so a caller that wants it
    // off has to say so afterwards.
    _board->SetLetterSelectorEnabled(true);
    _textFeedback->HideSelectPowerUpMessage();
    _blockerFade.Kill();
    // The image stays active until it has faded out; switched off at once, it would vanish without
    // a fade.
    _blockerFade = Tween::FadeTo(_blockingImage, 0, kBlockerFadeTime).OnComplete([this] {
        _blockingImage->Object().SetActive(false);
    });
}

void BoardSceneController::OnTilePicked(Tile& tile) {
    // The pick goes on in this case, so the player can choose another tile without paying.
    if (!tile.IsHidden()) // a letter has got there meanwhile
        return;
    // Asked again at the moment of the pick, since starting one doesn't check whether the player
    // can pay.
    if (!_selectPowerUp->CanPay())
        return StopPicking();
    OnSelectLetterWithPowerUpActive();
    // The tile gets its hint while the selection is still on; StopPicking then puts the button and
    // the board back, and payment comes last.
    _board->Reveals().HintTileFromLetterSelection(tile, _selectPowerUp->Object(), 0);
    StopPicking();
    _selectPowerUp->Spend();
    OnPowerUpUsed(ResourceType::POWER_UP_SELECT);
}

// Bombs and fireflies.

void BoardSceneController::SetBombExploding(bool isExploding) {
    // The last line has to have the final say on the letter selector, hence this comes before it.
    StopPicking(); // it switches the wheel on
    _isBombExploding = isExploding;
    SetButtonsInteractable(!isExploding);
    _board->SetLetterSelectorEnabled(!isExploding);
}

void BoardSceneController::SetFirefliesPlaying(bool isPlaying) {
    StopPicking();
    _areFirefliesPlaying = isPlaying;
    SetButtonsInteractable(!isPlaying);
    // Fireflies hold the top bar too, which a bomb leaves alone.
    TopBar().SetInteractable(!isPlaying);
    _board->SetLetterSelectorEnabled(!isPlaying);
}

void BoardSceneController::FireflyPowerUp(int amountUsed, bool isNewLaunch) {
    // Only reports the use and takes nothing from the player here. The amount is negated because
    // it is a loss: 3 fireflies used are tracked as -3.
    Service<ITrackingManagerResourcesModified>().EconomyTrackWithoutModifyResources(
        ResourceType::POWER_UP_FIREFLY, -amountUsed, _board.get(), Tracking::CategoryFireflies,
        _handlers->LevelTrackingHandler->LevelType, "");
    // Further fireflies of the same launch are tracked above but don't count as another use of the
    // power-up.
    if (isNewLaunch)
        OnPowerUpUsed(ResourceType::POWER_UP_FIREFLY);
}

// Paying.

void BoardSceneController::PayPowerUp(const ResourcesCost& cost, bool usedItem, ResourceType type) {
    // Progress may be null, and then there are no goals to tell.
    if (auto* goals = Service<DailyGoalManager>().Progress())
        goals->OnPowerUpUsed(type);
    const std::string& levelType = _handlers->LevelTrackingHandler->LevelType;
    // A power-up that the player already owned is paid with the item, so it must not go on to the
    // tracking of a purchase below.
    if (usedItem) {
        LXResourcesUtils::GiveRewardOrPayCost(_board->Player(), cost.CostPool, false, _board.get(), levelType, "", "",
                                              true);
        return;
    }
    LXResourcesUtils::GiveRewardOrPayCost(_board->Player(), cost.CostPool, false, _board.get(), levelType, "booster",
                                          LXResourcesUtils::ResourceTypeToName(type));
    // The purchase is booked under the name of the first resource in the cost, so the cost must
    // not be empty here.
    TrackBoughtAndUsed(type, cost.CostPool.FirstElement().Name);
}

void BoardSceneController::TrackBoughtAndUsed(ResourceType type, const std::string& paidWith) const {
    // Bought and used in one go: +1 and then -1, which adds up to no change in what the player
    // owns.
    for (const int amount : {1, -1})
        Service<ITrackingManagerResourcesModified>().EconomyTrackWithoutModifyResources(
            type, amount, _board.get(), _handlers->LevelTrackingHandler->LevelType, paidWith, "");
}

// Definitions.

bool BoardSceneController::HasMissingDefinitions() const { return HasLevel() && !WordsToDefine(*_board).empty(); }

void BoardSceneController::DefinitionPowerUp() {
    if (!CanUsePowerUp() || !HasMissingDefinitions())
        return;
    // Off while the query runs, so a second press can't start another one.
    _definitionPowerUp->SetInteractable(false);
    _definitions = Service<DictionaryQueryManager>().StartQuery(WordsToDefine(*_board),
                                                                Bind<&BoardSceneController::OnDefinitionsLoaded>(this));
}

/// Nobody pays for an empty page.
void BoardSceneController::OnDefinitionsLoaded(const DictionaryQuery& query) {
    _definitionPowerUp->SetInteractable(_areButtonsOn); // a hint that flies has them all off

    auto words = WordsToDefine(*_board); // without those that were found meanwhile
    // Keeps the words that came back with a text. A word that the query knows but has no
    // definition for is dropped as well.
    std::erase_if(words, [&](const std::string& word) {
        return std::ranges::none_of(query.SuccessfulWords(), [&](const DictionaryWordData& known) {
            return known.Word == word && !known.Definition.empty();
        });
    });
    // Kept in a member because the definition may be shown much later, after a video has been
    // watched.
    _wordToDefine = PickLongest(words);
    // The level may have ended while the query ran. The button has its state back by now, so
    // leaving here doesn't lock it.
    if (!CanUsePowerUp())
        return;
    // An answer without a single word is taken for a missing connection. If words came back but
    // none of them is left to define, the other message is shown.
    if (_wordToDefine.empty())
        return TextFeedback().ShowForTime(query.SuccessfulWords().empty() ? "board.definitions_offline"
                                                                          : "board.definitions_none");
    // The video is the price in this case, so Spend is passed over and OnDefinitionVideoWatched
    // does the tracking.
    if (LXResourcesUtils::IsCostRewardedAd(ResourceType::POWER_UP_DEFINITION))
        return PlayDefinitionVideo();
    if (!_definitionPowerUp->CanPay())
        return;
    _definitionPowerUp->Spend();
    OnPowerUpUsed(ResourceType::POWER_UP_DEFINITION);
    Audio::Play("sfx_tip_02");
    ShowDefinition();
}

void BoardSceneController::PlayDefinitionVideo() {
    const AdPlacement* placement =
        Service<IVideoAdsPlacements>().GetRewardedVideoPlacement(AdsSource::DefinitionBooster);
    // The placement has to exist, be ready and be below its cap; otherwise no video starts and
    // nothing is tracked.
    if (!placement || placement->State() != PlacementState::Ready ||
        Videos().IsRewardedVideoCapped(AdsSource::DefinitionBooster))
        return;
    Audio::Play("sfx_tip_02");
    _definitionVideo.Play(AdsSource::DefinitionBooster, Bind<&BoardSceneController::OnDefinitionVideoWatched>(this));
}

void BoardSceneController::OnDefinitionVideoWatched() {
    // No resource was paid, so the tracked payment is empty.
    TrackBoughtAndUsed(ResourceType::POWER_UP_DEFINITION, "");
    OnPowerUpUsed(ResourceType::POWER_UP_DEFINITION);
    ShowDefinition();
}

void BoardSceneController::ShowDefinition() {
    const std::vector<std::string> words{_wordToDefine};
    // The word is added before the dictionary opens and before the button reloads, so both come
    // after the change.
    _board->Definitions().AddDefinitionBoosterWord(_wordToDefine);
    _board->Definitions().OpenDictionary(words, DictionaryRequestSource::DEFINITION_BOOSTER,
                                         &_definitionPowerUp->Object(), &TopBar().DictionaryButton().Object(), words);
    _definitionPowerUp->ReloadView();
}

// Popups of features.

void BoardSceneController::TryAddExternalPopup(const std::function<bool(ScreenCallback)>& push) {
    // One popup at a time: neither a tutorial, nor a popup on show, nor one in the making leaves
    // room for another.
    if (IsTutorialRunning() || HasExternalPopupsShowing() || _creatingExternalPopup)
        return;
    if (_board->IsSolved()) // the level's end is about to close what lies over the board
        return;
    // Set before the push, since the popup may be created within that call. Set afterwards, the
    // flag would undo what OnPopupCreated did and block later popups.
    _creatingExternalPopup = true;
    if (!push(Bind<&BoardSceneController::OnPopupCreated>(this)))
        _creatingExternalPopup = false;
}

bool BoardSceneController::IsExternalPopupDue() const {
    // A popup in the making counts only while the screen stack is updating, so a push that comes
    // to nothing doesn't keep others waiting.
    return HasExternalPopupsShowing() || (_creatingExternalPopup && UI::Screens().UpdatingStack());
}

void BoardSceneController::OnPopupCreated(UI::UIScreen& popup) {
    ++_externalPopups;
    _creatingExternalPopup = false;
    popup.Remove.Add(Bind(this, [this](UI::UIScreen&) {
        // The count goes down first, so that whatever follows the removal sees the new number.
        --_externalPopups;
        OnExternalPopupRemoved();
    }));
}

// The picture to share.

void BoardSceneController::OnShareScreenShoot() {
    StartRoutine(CaptureScreen());
    Audio::Play("sfx_screenshot");
}

Routine BoardSceneController::CaptureScreen() {
    std::error_code noFile;
    // The error code overload keeps a missing file from throwing; the result isn't needed.
    std::filesystem::remove(LXUtils::GetScreenShotPath(true), noFile);
    // A reference, so the player's own index changes: it goes from 0 to 1 and back with each
    // capture.
    int& index = _board->Player().ScreenShotIndex;
    index = index == 0 ? 1 : 0;

    // The frame has to be fully drawn before it is captured. The popup is pushed after that and so
    // can't be in the picture.
    co_await EndOfFrame();
    if (Renderer* renderer = Renderer::Current())
        WriteWholeFile(LXUtils::GetScreenShotPath(true), renderer->Capture()->ToPng());
    co_await NextFrame();
    PushPopup<IShareScreenShotPopup>(_shareScreenShotPopupTemplate,
                                     Bind(this, [this](IShareScreenShotPopup& popup) { popup.SetUp(*_board); }));
}

} // namespace Lexmoor
