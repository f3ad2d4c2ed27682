/*
 * Follows one finger over the wheel, shows what it has joined and hands the finished word to the
 * board's validation. Init must come before play: it stores the board, chooses the colours and
 * builds the boxes. A press starts the gesture, OnUpdate feeds it the finger's way once a frame,
 * and the gesture answers with indexes that light boxes and extend the line and the preview.
 * EndInput then spells the word from those indexes. They point into _letterBoxes, so whatever
 * reorders, removes or replaces boxes clears the selection first.
 */
#include "game/board/wheel/LetterSelector.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/board/level/GameModeManager.h"
#include "game/board/preview/WordPreview.h"
#include "game/board/wheel/LineDrawer.h"
#include "game/cosmetics/items/CustomItems.h"
#include "game/model/levels/LevelModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/core/utils/Unicode.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/input/EventData.h"
#include "engine/ui/input/Input.h"

namespace Lexmoor {
namespace {

/// A time or a bomb that has run out waits for the last word, but not for ever.
constexpr float kLastWordSeconds = 5;

/// The same whenever the level is opened.
std::vector<std::string> LettersInOrder(const LevelModel& level) {
    std::vector<std::string> letters;
    // One string for each code point, so a letter that takes several bytes stays whole.
    for (const char32_t letter : level.Letters)
        letters.push_back(FromCodePoints({&letter, 1}));
    // The level number seeds the shuffle, which is why the order repeats.
    return level.KeepLettersOrder() ? letters : Random(level.Level).Shuffled(letters);
}

/// A bonus word has a sound of its own already.
const char* SoundOf(WordValidationResult result) {
    using enum WordValidationResult;
    switch (result) {
    case InBoard:
        return "sfx_positive";
    case Invalid:
    case InBoardAlready:
    case InBonusAlready:
    case BonusCanNotBeCollected:
    case BlockedWord:
        return "sfx_negative";
    default:
        return "";
    }
}

} // namespace

void LetterSelector::OnCreate() {
    // Subscribed here and not in Init, so that setting up another level adds no second handler.
    _gesture.Selected.Add(Bind<&LetterSelector::OnSelected>(this));
    _gesture.Deselected.Add(Bind<&LetterSelector::OnDeselected>(this));
}

void LetterSelector::Init(const LevelModel& level, BaseBoardController& board) {
    _board = &board;
    _wordPreview->SetBoard(board);
    // Before CreateLetters, because the selection still holds indexes of the old boxes. ShowColors
    // needs _board and must also precede CreateLetters, which gives _colors to each new box.
    ClearSelectedLetters(true);
    _validated = board.WordValidation().OnWordValidated.Subscribe(Bind<&LetterSelector::OnWordValidated>(this));
    ShowColors(level);
    CreateLetters(LettersInOrder(level));
    board.SetLetterSelectorEnabled(false);
}

void LetterSelector::ShowColors(const LevelModel& level) {
    const bool isBomb = level.SharedData->Type == LevelType::BOMB;
    const BoardModifier& modifier = *_board->Handlers().BoardModifier;
    // A texture that is still loading must not replace the sprite set below.
    TextureLoadManager::CancelLoad(*_background);
    _background->SetSprite(isBomb ? _bombBackground : _normalBackground);
    _background->SetColor(isBomb ? _bombBackgroundColor : _backgroundColor);
    _colors =
        isBomb ? _bombColors : LetterColors{modifier.WheelLetterColor(), modifier.TextColor(), modifier.BaseColor()};

    // A custom wheel overrides the modifier's look, but a bomb level keeps its own.
    if (const CustomWheel* wheel = _board->Config.CustomWheel.get(); wheel && !isBomb) {
        if (!wheel->ImageWheel.empty()) {
            TextureLoadManager::LoadTexture(wheel->ImageWheel, *_background);
            // White leaves the loaded image untinted.
            _background->SetColor(kWhite);
        }
        // All three colours or none: a wheel that sets two of them keeps the modifier's set whole.
        if (wheel->LetterColor && wheel->PreviewLetterColor && wheel->PreviewColor)
            _colors = {*wheel->LetterColor, *wheel->PreviewLetterColor, *wheel->PreviewColor};
    }
    _lineDrawer->SetColor(_colors.SelectedBackground);
    _wordPreview->SetColors(_colors.SelectedBackground, _colors.SelectedText);
}

void LetterSelector::CreateLetters(const std::vector<std::string>& letters) {
    // The list is emptied before the boxes are destroyed, so nothing can reach a dead box through
    // it.
    for (const Ref<LetterBox>& box : std::exchange(_letterBoxes, {}))
        box->Object().Destroy();
    LettersDestroyed();

    const WheelLayout layout = Layout(letters.size());
    for (const std::string& letter : letters) {
        LetterBox& box = *_letterTemplate->Instantiate(_letters).Get<LetterBox>();
        box.SetLetter(letter);
        box.SetColors(_colors);
        box.ScaleToSize(layout.LetterSize());
        // The box joins the list only afterwards, so the size is its own index: 0 for the first,
        // which stands at the top.
        box.SetPlace(layout.LetterPosition(_letterBoxes.size()));
        _letterBoxes.emplace_back(&box);
    }
    LettersCreated();
}

WheelLayout LetterSelector::Layout(size_t letterCount) const {
    return {_letters->GetTransform().GetRect().Size(), letterCount};
}

LetterBox* LetterSelector::FindLetterBox(const std::string& letter) const {
    const auto found = std::ranges::find(_letterBoxes, letter, &LetterBox::Letter);
    return found == _letterBoxes.end() ? nullptr : found->Get();
}

WordPreview& LetterSelector::Preview() const { return *_wordPreview; }

std::vector<SceneObject*> LetterSelector::SwipeParts() const {
    return {&_background->Object(), &Object(), _cover, &_wordPreview->Object()};
}

// Moving letters.

void LetterSelector::Shuffle() {
    const auto order = [this] { return Collections::Select(_letterBoxes, &LetterBox::Letter); };
    const auto before = order();
    // Two unequal neighbours exist unless all letters are the same or there are fewer than two.
    // Without them the loop below would never end.
    const bool hasOtherOrder = std::ranges::adjacent_find(before, std::not_equal_to()) != before.end();
    if (_moving.IsPlaying() || !hasOtherOrder)
        return;
    ClearSelectedLetters(true);
    // Letters are compared, not boxes, so swapping two equal ones doesn't count as a change. A, A,
    // B has only three different orders, and one shuffle in three would show no difference.
    while (order() == before)
        Collections::Shuffle(_letterBoxes);
    MoveLettersToTheirPlaces();
    Audio::Play("btn_shuffle");
}

void LetterSelector::RemoveLetters(const std::vector<std::string>& letters) {
    ClearSelectedLetters(true);
    // An animation under way is brought to its end, callbacks included, before the boxes change
    // again.
    _moving.CompleteWithCalls();
    Sequence removal(this);
    for (const std::string& letter : letters) {
        if (LetterBox* box = FindLetterBox(letter)) {
            // Taken out at once, so that a letter listed twice finds another box the second time.
            // A letter that isn't on the wheel is skipped.
            std::erase(_letterBoxes, box);
            removal.Insert(0, box->Remove());
        }
    }
    // The removals all start at time 0 and run together; the others move only when these are over.
    // The callback lays out the boxes that are left by then. Meanwhile _moving is playing, and
    // Shuffle does nothing.
    _moving = removal.Call([this] { MoveLettersToTheirPlaces(); });
}

void LetterSelector::MoveLettersToTheirPlaces() {
    const WheelLayout layout = Layout(_letterBoxes.size());
    Sequence moves(this);
    for (size_t i = 0; i < _letterBoxes.size(); ++i) {
        // The size is set at once, only the way to the new place is animated. Fewer letters get
        // another size, so both come from the same layout.
        _letterBoxes[i]->ScaleToSize(layout.LetterSize());
        moves.Insert(0, _letterBoxes[i]->MoveTo(layout.LetterPosition(i)));
    }
    _moving = moves;
}

// The finger.

void LetterSelector::SetInputEnabled(bool isEnabled) {
    // Switching input off doesn't break off a word: OnUpdate goes on following it and starts
    // counting overtime.
    _takesInput = isEnabled;
    ShowCover();
}

void LetterSelector::ShowCover() { _cover->SetActive(!_takesInput && !_isListening); }

void LetterSelector::ShowHeld(bool isHeld) { _shade->SetActive(isHeld); }

void LetterSelector::OnPointerDown(PointerData& pointer) {
    if (!_takesInput || pointer.button != InputFrame::Left || !CanvasGroup::IsInteractable(Object()))
        return;
    // Who plays with both thumbs begins a word before the other thumb is up; one that only rests there writes none.
    if (_isListening && _gesture.IsOnLetter(OnWheel(pointer.position))) {
        if (const auto finger = Input::Pointer(_finger))
            Follow(*finger);
        // The first finger was brought up to date above, so its newest letters count. With a
        // minimum of 3, two letters are dropped unjudged, whereas lifting the finger submits even
        // one. Either way the selection is cleared and the new finger can begin.
        EndInput(static_cast<size_t>(_board->GameMode().WordMinimumLenght()));
    }
    // Asked again, because judging the word above may have switched input off. A second finger
    // that pressed beside the letters also stops here, as the first is still listening.
    if (!_takesInput || _isListening || _letterBoxes.empty())
        return;
    _finger = pointer.id;
    // Listening is set before OnInputStart, so its listeners find the wheel in use. Begin comes
    // last because it may select a letter at once, and the start has to be announced before that.
    SetListening(true);
    OnInputStart();
    _gesture.Begin(Collections::Select(_letterBoxes, &LetterBox::Place), _letterBoxes.front()->Radius() * _reach,
                   OnWheel(pointer.position));
}

void LetterSelector::OnUpdate() {
    if (!_isListening)
        return;
    const auto finger = Input::Pointer(_finger);
    if (!finger)
        return DropSwipe(); // let go behind another window
    // Before the check for the end, so that the way of the last frame still counts. Pass has to
    // come after it, as it weighs that way against the frame's time.
    Follow(*finger);
    const float seconds = Clock::Current().UnscaledDeltaTime();
    _gesture.Pass(seconds);
    // Grows only while input is off, in real time whatever the time scale. Past kLastWordSeconds
    // the word is submitted as if the finger had been lifted.
    _overtime = _takesInput ? 0 : _overtime + seconds;
    if (finger->phase == Touch::Phase::Ended || _overtime > kLastWordSeconds)
        EndInput(1);
}

void LetterSelector::Follow(const Touch& finger) {
    // The points passed since the last frame come first and the present one last, since the
    // gesture reads them as one continuous way.
    for (const Vector2 pixel : finger.way)
        _gesture.MoveTo(OnWheel(pixel));
    _gesture.MoveTo(OnWheel(finger.position));
    _lineDrawer->UpdateInput(Screen::Current().ToWorld(finger.position));
}

void LetterSelector::DropSwipe() {
    // While a word is being judged a listener may call this. It is ignored then, or a submitted
    // word would also be reported as dropped; EndInput does the clearing.
    if (!_isListening || _submittedWord)
        return;
    ClearSelectedLetters(true);
    OnInputDropped();
}

/// Nobody sees the finger leave a hidden board.
void LetterSelector::OnDisable() {
    // Cleared directly, so OnInputDropped isn't raised. A wheel that is being destroyed leaves its
    // parts alone.
    if (!IsDying() && _isListening)
        ClearSelectedLetters(true);
}

Vector2 LetterSelector::OnWheel(Vector2 pixel) const {
    return Screen::Current().ToLocal(_letters->GetTransform(), pixel);
}

void LetterSelector::SetListening(bool isListening) {
    _isListening = isListening;
    ShowCover();
    // No shuffling during a swipe, as it would throw the word away. Entries may be empty.
    for (const Ref<Button>& button : _shuffleButtons)
        if (button)
            button->SetInteractable(!isListening);
}

void LetterSelector::OnSelected(size_t index) {
    LetterBox& box = *_letterBoxes[index];
    box.Select();
    _lineDrawer->AddPoint(_letters->GetTransform().ToWorld(box.Place()));
    _wordPreview->AddLetter(box.Letter());
    // The gesture has added the letter already, so the first one plays sfx_letter_select_01.
    Audio::Play(Format(Culture::Invariant(), "sfx_letter_select_{0:00}", _gesture.Selection().size()));
}

void LetterSelector::OnDeselected(size_t index) {
    // The gesture takes off only the last letter, so removing the last point and the last preview
    // letter matches this index.
    _letterBoxes[index]->Deselect();
    _lineDrawer->RemoveLastPoint();
    _wordPreview->RemoveLastLetter();
}

void LetterSelector::EndInput(size_t fewestLetters) {
    // May still add a letter that was touched but not decided on, so the count comes after it.
    _gesture.End();
    if (_gesture.Selection().size() < fewestLetters)
        return DropSwipe();
    std::string word;
    for (const size_t index : _gesture.Selection())
        word += _letterBoxes[index]->Letter();
    // Set only while Validate runs: OnWordValidated knows the swiped word by it, and DropSwipe
    // keeps out.
    _submittedWord = word;
    _board->WordValidation().Validate(word, true);
    _submittedWord.reset();
    // The preview isn't cleared, so that it can go on showing its reaction to the result.
    ClearSelectedLetters(false);
}

void LetterSelector::ClearSelectedLetters(bool cleanPreview) {
    // The gesture's Clear raises no Deselected, so the boxes are reset here, while the selection
    // can still be read.
    for (const size_t index : _gesture.Selection())
        _letterBoxes[index]->Deselect();
    _gesture.Clear();
    _lineDrawer->Clear();
    SetListening(false);
    if (cleanPreview) {
        _wordPreview->ResetHint();
        _wordPreview->QueueClear();
    }
}

void LetterSelector::OnWordValidated(WordValidationResult result, bool userWritten, const std::string& word) {
    if (!userWritten)
        return;
    Audio::Play(SoundOf(result));
    // A word that crossing letters or a hint have completed leaves alone the one that is being swiped.
    if (word != _submittedWord) {
        // Outside EndInput _submittedWord is empty and equals no word, so any word the user
        // completes then comes this way.
        if (result == WordValidationResult::InBoard)
            _wordPreview->OnWordFoundEvent();
        return;
    }
    _wordPreview->ReactTo(result);
    for (const Ref<LetterBox>& box : _letterBoxes)
        box->ReactTo(result);
}

void LetterSelector::VisitFields(FieldVisitor& fields) {
    fields.Required("letters", _letters);
    fields.Required("letterTemplate", _letterTemplate);
    fields.Required("line", _lineDrawer);
    fields.Required("preview", _wordPreview);
    fields.Required("background", _background);
    fields.Required("cover", _cover);
    fields.Required("shade", _shade);
    fields.Field("shuffleButtons", _shuffleButtons);
    fields.Required("normalBackground", _normalBackground);
    fields.Required("bombBackground", _bombBackground);
    fields.Field("backgroundColor", _backgroundColor);
    fields.Field("bombBackgroundColor", _bombBackgroundColor);
    // These three go into one LetterColors, which ShowColors takes whole for a bomb level.
    fields.Field("bombSelectedBackgroundColor", _bombColors.SelectedBackground);
    fields.Field("bombTextColor", _bombColors.NormalText);
    fields.Field("bombSelectedTextColor", _bombColors.SelectedText);
    fields.Field("reach", _reach);
    fields.Operation<&LetterSelector::Shuffle>("Shuffle", this);
}

void LetterSelectorAnimator::PlayIntroAnim(float duration) {
    // Killed, not completed: a fade-out under way must not switch the object off again.
    _motion.Kill();
    Object().SetActive(true);
    GetTransform().SetLocalScale(0);
    _motion =
        Sequence(this).Append(Tween::FadeTo(Get<CanvasGroup>(), 1, duration)).Join(Tween::ScaleTo(this, 1, duration));
}

void LetterSelectorAnimator::PlayOutAnim(float duration) {
    // An intro under way jumps to its end, so the wheel fades at full size. Only then is the
    // object switched off.
    _motion.Complete();
    _motion = Tween::FadeTo(Get<CanvasGroup>(), 0, duration).OnComplete([this] { Object().SetActive(false); });
}

} // namespace Lexmoor
