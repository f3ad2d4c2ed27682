/*
 * Teaches by letting the player swipe a certain word. The guiding steps force that word, lift its
 * tiles and the wheel, and draw the path; the guide fades when a swipe starts and returns after a
 * wrong word. One of them goes from word to word until the level has none left, another ends with
 * its single word. The step for a special tile first explains the tile and then, if told to, asks
 * for a word through it; its state decides which taps and results count. Reactions that depend on
 * the board's own motion wait in a routine.
 */
#include "game/tutorials/board/WordSteps.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardAnimations.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/GameFlowHelper.h"
#include "game/tracking/TrackingManager.h"
#include "game/tutorials/board/AnimationHelper.h"
#include "game/tutorials/board/StepParts.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

using WordValidationResult::InBoard;

void WordGuidingStep::BeginGuiding() {
    HideTopBar();
    _inputStart = Board().Config.LetterSelector->OnInputStart.Subscribe([this] { OnInputStart(); });
    // Show makes the message transparent, so it must precede FadeGuide, whose fade replaces the
    // one that Show began.
    Show();
    _lines->Get<CanvasGroup>()->SetAlpha(0);
    FadeGuide(1);
}

std::vector<Vector2> WordGuidingStep::Guide(const std::string& word, const std::string& messageKey) {
    ForceWord(word);
    ShowWord(*_message, messageKey, word);
    // Takes back the former word's tiles, and also whatever a step has lifted by itself, which it
    // must therefore lift again after this call.
    Elements().PutAllBack();
    // A word that the level doesn't have lifts no tiles, only the wheel.
    if (const WordData* data = Board().LevelInPlay().FindWord(word))
        Elements().Lift(Board().GetWordTiles(*data));
    Elements().Lift(*Board().Config.LetterSelector);
    return _lines->Draw(*Board().Config.LetterSelector, word);
}

void WordGuidingStep::FadeGuide(float alpha) {
    Fade(alpha);
    _linesFade.Kill();
    _linesFade = Tween::FadeTo(_lines->Get<CanvasGroup>(), alpha, kFadeTime);
}

void WordGuidingStep::CleanUp() { _inputStart.Reset(); }

// The first level.

void FirstLevelTutorialStep::CustomInit() {
    LetterSelector& wheel = *Board().Config.LetterSelector;
    // Without letter boxes there would be no places for the path, so guiding waits for them.
    if (wheel.LetterBoxes().empty())
        _lettersCreated = wheel.LettersCreated.Subscribe(Bind<&FirstLevelTutorialStep::Begin>(this));
    else
        Begin();
}

void FirstLevelTutorialStep::Begin() {
    // The letters may be created again later, and that must not begin the tutorial a second time.
    _lettersCreated.Reset();
    // PickWord needs at least one open word.
    if (Board().RemainingWords() == 0)
        return TutorialCompleted();
    Board().TopBar().SetInteractable(false);
    GameFlowHelper::ActivateLevelBackButtonFromTutorial(Board().TopBar().HomeButton().Object(), false);
    BeginGuiding();
    GuideNextWord("tutorial_first_word_step");
}

void FirstLevelTutorialStep::GuideNextWord(const std::string& messageKey) {
    const WordData& word = PickWord();
    MoveHand(Guide(word.Word, messageKey));
    // After Guide, which draws the dash that the head hangs on.
    _lines->AddArrowhead();
    DimTilesBeside(&word);
}

// Prefers the configured word of the campaign's language: for "EN" the key ends in "_en". Once
// that word is found, or if it isn't among the open ones, a random open word is taken. The list
// must not be empty. The result refers to the word itself, not to an element of the local list.
const WordData& FirstLevelTutorialStep::PickWord() const {
    const std::string key = Format("tutorial_first_level_word_{0}", ToLower(Board().Player().CampaignLanguage()));
    const auto open = Board().OpenWords();
    const auto configured =
        std::ranges::find(open, Board().Globals().GetTutorialGlobal<std::string>(key), &WordData::Word);
    return configured != open.end() ? **configured : *Random::Shared().Pick(open);
}

void FirstLevelTutorialStep::MoveHand(const std::vector<Vector2>& path) {
    _handAnimation.Kill();
    _hand->SetAlpha(0);
    // A word with no letter on the wheel leaves the hand hidden.
    if (path.empty())
        return;
    _hand->GetTransform().SetLocalPosition(path.front());
    Sequence motion(this);
    motion.Wait(1).Append(Tween::FadeTo(_hand, 1, 0.5f));
    // Three letters take 1 second of waiting, 0.5 to appear, two moves of 1.2 with their pauses
    // and 0.5 to vanish, 4.4 in all.
    for (size_t i = 1; i < path.size(); ++i)
        motion.Append(Tween::MoveLocalTo(_hand->Object(), path[i], 1).SetEase(Ease::InOutSine)).Wait(0.2f);
    // Kept after its end, because a wrong word plays it again.
    _handAnimation = motion.Append(Tween::FadeTo(_hand, 0, 0.5f)).Keep();
}

void FirstLevelTutorialStep::DimTilesBeside(const WordData* word) {
    // None means that the whole board becomes bright again.
    const std::vector<Ref<Tile>> bright = word ? Board().GetWordTiles(*word) : Board().TileList;
    _dimming.Kill();
    Sequence dimming(this);
    // The tweens are all inserted at 0, so the tiles change together within half a second.
    for (const Ref<Tile>& tile : Board().TileList)
        dimming.Insert(0, Tween::FadeTo(tile->Group(), std::ranges::count(bright, tile) > 0 ? 1 : 0.5f, 0.5f));
    _dimming = dimming;
}

void FirstLevelTutorialStep::OnInputStart() {
    FadeGuide(0);
    // Rewound and not killed, so that OnWordValidated can restart it.
    _handAnimation.Rewind();
}

void FirstLevelTutorialStep::OnWordValidated(WordValidationResult result) {
    if (result != InBoard) {
        // The guided word has been found and the next one isn't chosen yet; showing the guide now
        // would bring back the old path. The routine shows it when it is ready.
        if (!_nextWord.IsOver())
            return;
        FadeGuide(1);
        _handAnimation.Restart();
    } else if (Board().RemainingWords() == 0) {
        Service<TrackingManager>().TrackFunnelStep(FunnelStep::SECOND_WORD);
        TutorialCompleted();
    } else {
        Service<TrackingManager>().TrackFunnelStep(FunnelStep::FIRST_WORD);
        ForceWord("");
        // A second word found during the wait replaces the routine, so only one guide follows.
        _nextWord.Stop();
        _nextWord = StartRoutine(GuideNextWordOnceLanded());
    }
}

/// Until then the board stays bright, for the player to see what they have done.
Routine FirstLevelTutorialStep::GuideNextWordOnceLanded() {
    co_await NextFrame(); // the letters take off
    // Guide redraws the path and forces another word, which must not happen in the middle of a
    // swipe.
    co_await Until([this] { return !Board().WordFoundAnimPlaying() && !Board().Config.LetterSelector->IsListening(); });
    GuideNextWord("tutorial_second_word_step");
    FadeGuide(1);
}

void FirstLevelTutorialStep::CleanUp() {
    // Releases the subscription to the wheel, which an override would otherwise keep.
    WordGuidingStep::CleanUp();
    _lettersCreated.Reset();
    _handAnimation.Kill();
    Board().TopBar().SetInteractable(true);
    DimTilesBeside(nullptr);
}

// The first failed word beside a bomb.

void CollectibleTutorialOnFirstFail::CustomInit() {
    const auto collectibles = Board().Collectibles().GetAllCollectibles(_collectibleType);
    // Only the first collectible of the type is taught, even if the board has several.
    ICollectible* collectible = collectibles.empty() ? nullptr : collectibles.front().Get();
    const std::string word = WordThrough(collectible);
    if (word.empty())
        return TutorialCompleted();
    // Changed only once a word is certain, so a step that ends at once leaves the collectible as
    // it was.
    collectible->SubstractTries = false;
    BeginGuiding();
    Guide(word, "tutorial_first_word_step");
    // Has to follow Guide, which puts back everything lifted before.
    Elements().Lift(collectible->Object());
}

void CollectibleTutorialOnFirstFail::OnWordValidated(WordValidationResult result) {
    // The forced word stays in place after a wrong one, so the same guide is simply shown again.
    result == InBoard ? TutorialCompleted() : FadeGuide(1);
}

// A special tile.

void SpecialTileTutorial::CustomInit(Tile& tile, const Tid& tid, bool secondStepForceWord) {
    // Must run before StartTutorial: without a collectible the step completes as soon as it
    // begins.
    _secondStepForceWord = secondStepForceWord;
    _collectible = tile.Collectible();
    _explanation->SetTextKey(tid.Value());
}

void SpecialTileTutorial::CustomInit() {
    SetState(State::Fading);
    // AddArrow compares world positions, so the tiles have to be in their places first.
    EnterLevelTileAnimationManager* entry = Board().Animations().TileEntry();
    if (entry && entry->IsAnimating())
        _tilesEntered = entry->OnAnimationCompleted.Subscribe(Bind<&SpecialTileTutorial::Begin>(this));
    else
        Begin();
}

void SpecialTileTutorial::Begin() {
    _tilesEntered.Reset();
    // The collectible may have gone while the tiles were entering.
    if (!_collectible || !_collectible->GetTile())
        return TutorialCompleted();
    // Close and the swipes hide these, so a repeated run has to bring them back.
    _button->SetActive(true);
    _textContainer->Get<CanvasGroup>()->SetAlpha(1);
    PlaceText(*_collectible->GetTile());
    Show();
    // Replaces the fade of Show, so it is Explain that opens the message to taps, through the
    // state.
    Fade(1).OnComplete([this] { Explain(); });
}

void SpecialTileTutorial::Explain() {
    // Asked again, since the fade took time in which the collectible may have left its tile.
    Tile* tile = _collectible ? _collectible->GetTile() : nullptr;
    if (!tile)
        return Finish();
    Elements().Lift(tile->Object());
    Elements().Lift(_collectible->Object());
    AddArrow(*tile);
    // Last, so that Close can't act before the tile is lifted and the arrow exists.
    SetState(State::Explaining);
}

void SpecialTileTutorial::SetState(State state) {
    _state = state;
    // Taps on the message count only while the tile is being explained.
    _messageGroup->SetInteractable(state == State::Explaining);
}

/// On the side of the board where the tile is not.
void SpecialTileTutorial::PlaceText(const Tile& tile) {
    // With nine rows the half is 4: a tile in row 5 sends the text to the top anchor, one in row 4
    // to the bottom.
    const bool isLow = tile.BoardPosition().Row > static_cast<int>(Board().TileBoard.size()) / 2;
    _textContainer->SetParent(isLow ? _topAnchor : _bottomAnchor);
}

void SpecialTileTutorial::AddArrow(Tile& tile) {
    using AnimationHelper::ArrowDock;
    // Needs the text in its final place. A tile with its y at 300 and a text reaching up to 200
    // give 100, so the tile is above, and the arrow docks at the top and points down.
    const bool isAbove = tile.GetTransform().WorldBounds().y - _textContainer->GetTransform().WorldBounds().MaxY() >= 0;
    _arrow = &AnimationHelper::HighlightWithArrow(tile.GetTransform().GetRect(), tile.Object(), *_arrowTemplate,
                                                  isAbove ? ArrowDock::TOP : ArrowDock::BOTTOM,
                                                  isAbove ? ArrowDirection::BOTTOM : ArrowDirection::TOP);
    Tween::ScaleTo(*_arrow, 1, kFadeTime).From(Vector3());
}

void SpecialTileTutorial::Close() {
    // Ignores a second tap, which would otherwise start the next part or the ending twice.
    if (_state != State::Explaining)
        return;
    if (_arrow)
        Tween::ScaleTo(*_arrow, 0, kFadeTime);
    if (!_secondStepForceWord || !_collectible)
        return Finish();

    SetState(State::ForcingWord);
    _button->SetActive(false);
    Elements().PutAllBack();
    Elements().Lift(Board().TileList);
    // No double lifting: if the tiles have brought the collectible along, this call changes
    // nothing.
    Elements().Lift(_collectible->Object());
    Elements().Lift(*Board().Config.LetterSelector);
    // The word that is being swiped shows where the text may lie.
    _inputStart = Board().Config.LetterSelector->OnInputStart.Subscribe([this] {
        _textFade.Kill();
        _textFade = Tween::FadeTo(_textContainer->Get<CanvasGroup>(), 0, kFadeTime / 2);
    });
    AskForWord();
}

// Runs again after every wrong word. The collectible may have moved to another tile, so the word,
// the forced answer and the side for the text are worked out anew.
void SpecialTileTutorial::AskForWord() {
    const std::string word = WordThrough(_collectible);
    if (word.empty())
        return Finish();
    ShowWord(*_explanation, "tutorial_force_word", word);
    ForceWord(word);
    PlaceText(*_collectible->GetTile());
    _textFade.Kill();
    // Waits 0.3 seconds and then takes 0.3 more, so the text that a swipe has hidden returns
    // gently in its new place.
    _textFade = Tween::FadeTo(_textContainer->Get<CanvasGroup>(), 1, kFadeTime).SetDelay(kFadeTime);
}

void SpecialTileTutorial::OnWordValidated(WordValidationResult result) {
    if (_state == State::ForcingWord)
        StartRoutine(Judge(result));
}

Routine SpecialTileTutorial::Judge(WordValidationResult result) {
    co_await NextFrame(); // the collectible hears of the word, too, and may move
    // The state is asked again, because another word's routine may have finished the step during
    // that frame.
    if (_state == State::ForcingWord)
        result == InBoard ? Finish() : AskForWord();
}

void SpecialTileTutorial::Finish() {
    // From here on neither a tap nor a word has an effect, while the step itself completes only
    // after the fade.
    SetState(State::Fading);
    Elements().PutAllBack();
    Fade(0).OnComplete([this] { TutorialCompleted(); });
}

void SpecialTileTutorial::CleanUp() {
    _tilesEntered.Reset();
    _inputStart.Reset();
    _textFade.Kill();
    // The arrow is the step's own creation, which Abandon knows nothing of.
    if (const Ref<SceneObject> arrow = std::exchange(_arrow, nullptr))
        arrow->Destroy();
}

// Fields.

void WordGuidingStep::VisitFields(FieldVisitor& fields) {
    // Each override calls its base first; otherwise the shade, the message group and the canvas of
    // the lifted parts would not be visited.
    TutorialStep::VisitFields(fields);
    fields.Required("lines", _lines);
    fields.Required("message", _message);
}

void FirstLevelTutorialStep::VisitFields(FieldVisitor& fields) {
    WordGuidingStep::VisitFields(fields);
    fields.Required("hand", _hand);
}

void CollectibleTutorialOnFirstFail::VisitFields(FieldVisitor& fields) {
    WordGuidingStep::VisitFields(fields);
    fields.Field("collectibleType", _collectibleType);
}

void SpecialTileTutorial::VisitFields(FieldVisitor& fields) {
    TutorialStep::VisitFields(fields);
    fields.Required("arrowTemplate", _arrowTemplate);
    fields.Required("explanation", _explanation);
    fields.Required("button", _button);
    fields.Required("textContainer", _textContainer);
    fields.Required("topAnchor", _topAnchor);
    fields.Required("bottomAnchor", _bottomAnchor);
    fields.Operation<&SpecialTileTutorial::Close>("Close", this);
}

} // namespace Lexmoor
