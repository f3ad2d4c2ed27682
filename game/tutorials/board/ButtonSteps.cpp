/*
 * Runs the lessons about buttons, power-ups, collectibles, bonus words and the daily puzzle. A
 * step's `CustomInit` shows it and sets up its arrows, lifted objects or bounce, and the step then
 * waits for a press, a picked tile or an opened popup to reach `TutorialCompleted`. Two steps
 * complete at once if they have nothing to teach with. What a step changes on the board or the top
 * bar is undone in its `CleanUp`. The `VisitFields` methods also name the operations through which
 * a step can be called from outside.
 */
#include "game/tutorials/board/ButtonSteps.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/popups/BonusWordsPopupController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/hud/ButterflyPointsContanier.h"
#include "game/hud/TopBarView.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/tutorials/board/AnimationHelper.h"
#include "game/tutorials/board/StepParts.h"
#include "game/ui/bars/ProgressBar.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Console.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

using LXResourcesUtils::GetResource;

// Has to be called before the step starts, as `CustomInit` reads both. Either may be null and is
// then neither lifted nor listened to.
void SimpleArrowButtonClickTutorialStep::SetButtons(SceneObject* button, SceneObject* secondaryButton) {
    _button = button;
    _secondaryButton = secondaryButton;
}

void SimpleArrowButtonClickTutorialStep::CustomInit() {
    Show();
    HideTopBar();
    Introduce(_button, _topArrow);
    Introduce(_secondaryButton, _secondaryArrow);
    // Only the main button ends the lesson by its click. The secondary one is merely pointed out.
    if (_button)
        _clicked = _button->Get<Button>()->clicked.Subscribe([this] { ButtonClicked(); });
}

// The button and the pointer are optional independently of each other. An inactive button isn't
// lifted, though its arrow is still started.
void SimpleArrowButtonClickTutorialStep::Introduce(SceneObject* button, TutorialPointer* pointer) {
    if (pointer) {
        pointer->PointAt(button);
        pointer->StartArrow();
    }
    if (button && button->IsActiveInHierarchy())
        Elements().Lift(*button);
}

void FireflyBoosterTutorial::CustomInit() {
    // Read once and written before the step appears; the text doesn't follow later changes.
    _amountText->SetText(std::to_string(Service<IFireflyManager>().AmountOfFireflies()));
    Show();
    HideTopBar();
    _topArrow->StartArrow();
}

void CoinsWordTutorial::CustomInit() {
    const auto coins = Board().Collectibles().GetAllCollectibles(_collectibleType);
    if (coins.empty()) {
        Log::e("Coins Word Tutorial - num of collectibles is 0. This tutorial should not even start.");
        // Ends the lesson before anything is shown, so there is nothing on screen to take back.
        return TutorialCompleted();
    }
    Show();
    HideTopBar();
    for (const Ref<ICollectible>& coin : coins) {
        Elements().Lift(coin->GetTile()->Object());
        Elements().Lift(coin->Object());
    }
}

void RemainingTriesTutorialStep::CustomInit() {
    Show();
    _arrow->Object().SetActive(true);
    _arrow->StartArrow();
}

void RemainingTriesTutorialStep::OnPress() {
    // The arrow goes at once, but completion waits for the fade, so the step is still running
    // while it disappears.
    _arrow->Object().SetActive(false);
    Fade(0).OnComplete([this] { TutorialCompleted(); });
}

// Picking a letter.

void SelectLetterTutorialStep::CustomInit() {
    if (GetResource(Board().Player(), ResourceType::POWER_UP_SELECT) < 1) {
        // No error: the player may have spent it on an earlier level, played again.
        Console::Warning("Trying to show the Select Letter tutorial but the user doesnt have the power up resource");
        return TutorialCompleted();
    }
    Show();
    // Comes after the early return, and `CleanUp` switches the animation on again.
    Board().Config.BoardAnimator->DisabledBoardAnimation();
    // In this first half the background catches touches. `OnSelectLetterPowerUp` lets them through
    // once a tile is to be picked.
    _background->SetBlocksRaycasts(true);
    _selectTileMessage->SetActive(false);
    // The message is restored in full because the same step may run again: a lesson given up in
    // its second half has left it faded, inactive and open to touches.
    _selectPowerUpMessage->Object().SetActive(true);
    _selectPowerUpMessage->SetAlpha(1);
    _selectPowerUpMessage->SetBlocksRaycasts(true);
    _powerUpArrow->PointAt(_boardButton);
    _powerUpArrow->StartArrow();
}

void SelectLetterTutorialStep::OnSelectLetterPowerUp() {
    // Sought before anything changes, so that with no tile to pick the step ends without having
    // switched the power-up on.
    Tile* tile = TileToSuggest();
    if (!tile)
        return TutorialCompleted();
    _powerUpArrow->Object().SetActive(false);
    // Let go before the fade and not after it, or the vanishing message would still catch touches
    // meant for the board.
    _selectPowerUpMessage->SetBlocksRaycasts(false);
    Tween::FadeTo(_selectPowerUpMessage, 0, kFadeTime).OnComplete([this] {
        _selectPowerUpMessage->Object().SetActive(false);
    });
    // Any tile may be picked. The message covers the buttons, so that the picking can't be given up.
    _selectTileMessage->SetActive(true);
    _background->SetBlocksRaycasts(false);

    BoardSceneController& scene = Board().BoardScene();
    scene.SelectLetterPowerUp();
    // `CleanUp` drops this subscription, so that later uses of the power-up don't reach a finished
    // step.
    _picked = scene.OnSelectLetterWithPowerUpActive.Subscribe([this] {
        Audio::Play("btn_main");
        TutorialCompleted();
    });
    Elements().Lift(tile->Object());
    // The arrow is created on the tile and not on the step, so it has to be remembered and
    // destroyed separately in `CleanUp`.
    _tileArrow =
        &AnimationHelper::HighlightWithArrow(tile->GetTransform().GetRect(), tile->Object(), *_tileArrowTemplate,
                                             AnimationHelper::ArrowDock::BOTTOM, ArrowDirection::TOP);
}

/// A crossing, where one can be picked.
Tile* SelectLetterTutorialStep::TileToSuggest() const {
    // A tile qualifies if at least one of these lists holds it.
    const auto lists = Board().Reveals().BuildTilesSelectableByPowerUps();
    const auto canBePicked = [&](const Ref<Tile>& tile) {
        return std::ranges::any_of(lists, [&](const auto& list) { return std::ranges::count(list, tile) > 0; });
    };
    // Crossings are searched first and the whole board only after them. If A and B are crossings
    // and only B can be picked, B is returned; a plain tile C gets its turn only when neither can.
    // Null means that no tile on the board can be picked.
    for (const auto& tiles : {TileBoardHelper::GetIntersectionTiles(Board()), Board().TileList})
        if (const auto tile = std::ranges::find_if(tiles, canBePicked); tile != tiles.end())
            return *tile;
    return nullptr;
}

void SelectLetterTutorialStep::CleanUp() {
    Board().Config.BoardAnimator->EnabledBoardAnimation();
    _picked.Reset();
    // Null if the lesson ended before its second half. The exchange also keeps a second call from
    // destroying the arrow twice.
    if (const Ref<SceneObject> arrow = std::exchange(_tileArrow, nullptr))
        arrow->Destroy();
}

// Bonus words and the daily puzzle.

void BouncingTutorialStep::StartAnimateCircle(SceneObject& circle) {
    // Ends an earlier chain first and returns its circle to scale 1; otherwise two chains could
    // run side by side.
    StopAnimateCircle();
    _circle = &circle;
    Bounce();
}

// Each finished bounce calls this again, so the chain runs until `StopAnimateCircle` kills it or
// the circle is inactive when the next bounce is due. The latter happens in `DailyPuzzleTutorial`
// once its second state hides the circle.
void BouncingTutorialStep::Bounce() {
    _bounce = AnimationHelper::DoBounceAnimation(*_circle, _bounceStrength, _bounceDuration, _bounceEase,
                                                 Bind<&BouncingTutorialStep::Bounce>(this));
}

void BouncingTutorialStep::StopAnimateCircle() {
    // Killed before the scale is reset, since a running tween would overwrite the 1.
    _bounce.Kill();
    if (const Ref<SceneObject> circle = std::exchange(_circle, nullptr))
        circle->GetTransform().SetLocalScale(1);
}

void BonusWordTutorial::CustomInit() {
    TopBarView& topBar = Board().TopBar();
    SceneObject& button = topBar.BonusWordsButton().Object();
    SetButtonAnimated(false);
    // `BoardTutorialManager` keeps this button hidden until the lesson is completed, so the step
    // has to show it before lifting it and pointing at it.
    button.SetActive(true);
    // Opening the popup is what completes the lesson, whichever way the player gets there.
    topBar.SetOnBonusWordPopupShownAction(Bind<&BonusWordTutorial::ButtonClicked>(this));
    Show();
    Elements().Lift(button);
    _topArrow->PointAt(&button);
    _topArrow->StartArrow();
    StartAnimateCircle(*topBar.BonusWordsCircle().Object().Parent());
    ShowBonusWordsProgress(*_progressBar);
}

void BonusWordTutorial::CleanUp() {
    StopAnimateCircle();
    SetButtonAnimated(true);
}

void BonusWordTutorial::SetButtonAnimated(bool isAnimated) {
    // The clip is optional; a button without one needs no pause.
    if (auto* animation = Board().TopBar().BonusWordsButton().Get<ClipAnimation>())
        animation->SetEnabled(isAnimated);
}

void DailyPuzzleTutorial::CustomInit() {
    // May be null, in which case the lesson still runs but the circle stays where the template put
    // it.
    _starTile = TileBoardHelper::FirstWithCollectible(Board(), CollectibleType::BUTTERFLY);
    Show();
    if (_starTile)
        _starTile->Collectible()->Hide(); // the step shows its own, over the shade
    // Places the circle right away, so that it isn't seen elsewhere before the first late update.
    OnLateUpdate();
    Elements().Lift(Board().TopBar().ButterflyPointsContainer().Object());
    StartAnimateCircle(*_circleImage);
    Enter(State::FIRST);
}

/// The tiles move with the window.
void DailyPuzzleTutorial::OnLateUpdate() {
    if (_starTile)
        _circleImage->GetTransform().SetPosition(_starTile->Center());
}

// The first press leads to the second text and the next one ends the lesson.
void DailyPuzzleTutorial::OnGotIt() { Enter(_state == State::FIRST ? State::SECOND : State::END); }

void DailyPuzzleTutorial::Enter(State state) {
    _state = state;
    if (state == State::END)
        return TutorialCompleted();
    const bool isFirst = state == State::FIRST;
    _firstStateText->SetActive(isFirst);
    _secondStateText->SetActive(!isFirst);
    _circleImage->SetActive(isFirst); // on an upper row it would lie under the arrow to the bar
    // Just one of the two arrows has a target in either state. The other is given null, which
    // takes it off what it showed before.
    _butterflyArrow->PointAt(isFirst ? _circleImage.Get() : nullptr);
    _starsArrow->PointAt(isFirst ? nullptr : &Board().TopBar().ButterflyPointsContainer().Object());
    (isFirst ? _butterflyArrow : _starsArrow)->StartArrow();
}

void DailyPuzzleTutorial::CleanUp() {
    StopAnimateCircle();
    // The tile may have lost its collectible during the lesson, and then there is nothing to bring
    // back.
    if (_starTile && _starTile->HasCollectible())
        _starTile->Collectible()->Enable();
}

// Fields.

void SimpleArrowButtonClickTutorialStep::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Required("topArrow", _topArrow);
    // Not required, as `Introduce` accepts a missing pointer.
    fields.Field("secondaryArrow", _secondaryArrow);
    fields.Operation<&SimpleArrowButtonClickTutorialStep::ButtonClicked>("ButtonClicked", this);
}

void FireflyBoosterTutorial::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Required("topArrow", _topArrow);
    fields.Required("amountText", _amountText);
    fields.Operation<&FireflyBoosterTutorial::ButtonClicked>("ButtonClicked", this);
}

void CoinsWordTutorial::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    // Has to agree with the type in the manager's row for this lesson, `RESOURCE`. Otherwise the
    // condition could hold while `CustomInit` finds no coins and completes the lesson unseen.
    fields.Field("collectibleType", _collectibleType);
    fields.Operation<&CoinsWordTutorial::ButtonClicked>("ButtonClicked", this);
}

void RemainingTriesTutorialStep::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Required("arrow", _arrow);
    fields.Operation<&RemainingTriesTutorialStep::OnPress>("OnPress", this);
}

void SelectLetterTutorialStep::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Required("selectPowerUpMessage", _selectPowerUpMessage);
    fields.Required("selectTileMessage", _selectTileMessage);
    fields.Required("powerUpArrow", _powerUpArrow);
    fields.Required("tileArrowTemplate", _tileArrowTemplate);
    fields.Operation<&SelectLetterTutorialStep::OnGotIt>("OnGotIt", this);
    // `CustomInit` subscribes to nothing, so the second half has to be started from outside, for
    // which this name is given.
    fields.Operation<&SelectLetterTutorialStep::OnSelectLetterPowerUp>("OnSelectLetterPowerUp", this);
}

void BouncingTutorialStep::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Field("bounceStrength", _bounceStrength);
    fields.Field("bounceDuration", _bounceDuration);
    fields.Field("bounceEase", _bounceEase);
}

void BonusWordTutorial::VisitFields(FieldVisitor& fields) {
    // Passes through the bouncing base, which goes on to `TutorialStep`. Calling the latter
    // directly would leave the bounce settings unread.
    BouncingTutorialStep::VisitFields(fields);
    fields.Required("topArrow", _topArrow);
    fields.Required("progressBar", _progressBar);
    fields.Operation<&BonusWordTutorial::ButtonClicked>("ButtonClicked", this);
}

void DailyPuzzleTutorial::VisitFields(FieldVisitor& fields) {
    BouncingTutorialStep::VisitFields(fields);
    fields.Required("circleImage", _circleImage);
    fields.Required("firstStateText", _firstStateText);
    fields.Required("secondStateText", _secondStateText);
    fields.Required("butterflyArrow", _butterflyArrow);
    fields.Required("starsArrow", _starsArrow);
    fields.Operation<&DailyPuzzleTutorial::OnGotIt>("OnGotIt", this);
}

} // namespace Lexmoor
