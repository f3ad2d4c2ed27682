/*
 * Shows the word being spelled, plays the verdict on it and can spell a word's first letters as a
 * hint. Letters, verdict animations and the hint are actions in _actions, moved on by the board
 * scene's update, so SetBoard has to come first. Clear, ResetHint and the outgoing events act at
 * once, ahead of whatever still waits. Words and hints share one label, background and body, and
 * each sets up anew what the other may have left changed. The tracker passes hints on to
 * analytics.
 */
#include "game/board/preview/WordPreview.h"

#include "game/board/flights/TravelingElements.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/utils/LXMotions.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

constexpr int kHintLetters = 2;
constexpr int kHintLoops = 3;

Tween Punch(SceneObject& button) { return Tween::PunchScale(button, {1.1f, 1.1f, 1.1f}, 0.5f, 10, 0); }

Tween BlinkGrow(SceneObject& button) { return Tween::ScaleTo(button, 1.5f, 0.125f).SetLoops(4, Loop::BackAndForth); }

} // namespace

void WordPreview::SetBoard(BaseBoardController& board) {
    _board = &board;
    _sceneUpdate = board.BoardScene().OnSceneUpdate.Subscribe([this] { _actions.Update(); });
}

BaseBoardController* WordPreview::Board() const { return _board; }

void WordPreview::SetColors(const Color& baseColor, const Color& textColor) {
    _baseColor = baseColor;
    _textColor = textColor;
}

// The word.

void WordPreview::AddLetter(const std::string& letter) {
    // Colours, alpha and activity are set with each letter, since a fade leaves the alpha at 0,
    // Clear leaves the body inactive, and a hint leaves the label in the base colour.
    AddAction(MakeAction([this, letter] {
        _body->Object().SetActive(true);
        _body->SetAlpha(1);
        _background->SetColor(_baseColor);
        _label->SetColor(_textColor);
        SetText(_label->GetText() + letter);
    }));
}

void WordPreview::RemoveLastLetter() {
    AddAction(MakeAction([this] {
        const std::string& text = _label->GetText();
        // The floor of 1 keeps the unsigned count from wrapping: three characters leave two, none
        // leave none.
        SetText(FirstCharacters(text, std::max<size_t>(CountCharacters(text), 1) - 1));
    }));
}

void WordPreview::SetText(const std::string& text) {
    _label->SetText(text);
    Transform& background = _background->GetTransform();
    // Never narrower than it is high. With a margin of 90 and a height of 120, a text 200 wide
    // gives 290, and an empty one 120.
    background.SetWidth(std::max(_label->PreferredWidth() + _margin, background.Height()));
}

void WordPreview::Clear() {
    _body->Object().SetActive(false);
    _body->GetTransform().SetAnchoredPosition({});
    _label->SetText("");
}

void WordPreview::QueueClear() {
    AddAction(MakeAction([this] { Clear(); }));
}

// The verdict.

void WordPreview::ReactTo(WordValidationResult result) {
    using enum WordValidationResult;
    switch (result) {
    case InBoard:
        OnWordFoundEvent();
        break;
    case InBonus:
        // Queued ahead of Grow, so the preview grows after the flight; the event below waits for
        // neither.
        QueueBonusFlight();
        OnBonusWordEvent();
        QueueAnimation(&WordPreview::Grow);
        break;
    case InBonusAlready:
        AnimateBonusButton(BlinkGrow);
        [[fallthrough]];
    case InBoardAlready:
    case BonusCanNotBeCollected:
    case Offensive:
        QueueAnimation(&WordPreview::Grow);
        break;
    case Invalid:
        QueueAnimation(&WordPreview::Shake);
        break;
    default:
        break;
    }
    // Queued last for each result, the default included, so this word is gone before letters
    // queued later are added.
    QueueAnimation(&WordPreview::SoftClear);
}

void WordPreview::QueueAnimation(Tween (WordPreview::*play)()) {
    // The start and the end test share this tween. It is made when its turn comes, not now, and so
    // begins from the state that earlier actions left.
    const auto playing = std::make_shared<Tween>();
    AddAction(
        MakeAction([this, play, playing] { *playing = (this->*play)(); }, [playing] { return playing->IsOver(); }));
}

Tween WordPreview::SoftClear() {
    return Tween::FadeTo(_body, 0, 0.1f).OnComplete([this] { Clear(); });
}

Tween WordPreview::Shake() {
    return LXUtils::PlayShake(_body->Object(), WordData::WordDirection::HORIZONTAL, 0.2f, 0.2f);
}

Tween WordPreview::Grow() { return Tween::ScaleTo(_body, 1.3f, 0.15f).SetLoops(2, Loop::BackAndForth); }

void WordPreview::QueueBonusFlight() {
    const auto flight = std::make_shared<Ref<TravelingBonusWord>>();
    // Called when the verdict falls, before the flight has its turn; the callback it gives back is
    // hung on the flying word's completion.
    const Callback<> land = _board->Gains().Owe(
        [board = _board.Get()] { board->AddLevelPoints(board->Globals().GetGlobal<int>("bonus_word_point_reward")); });
    const auto start = [this, flight, land] {
        auto& word = InstantiateAt<TravelingBonusWord>(GetTransform().Position(), _board->Config.BoardFxContainer,
                                                       _travelingWord);
        word.Setup(*_label, *_background);
        word.OnComplete.Add(land);
        word.OnComplete.Add(Bind<&WordPreview::OnBonusWordArrived>(this));
        word.TravelTo(_board->TopBar().BonusWordsButton().GetTransform().Position());
        *flight = &word;
    };
    // The queue is held until the reference is empty again, that is, until the flying word's
    // object is gone.
    AddAction(MakeAction(start, [flight] { return !*flight; }));
}

void WordPreview::OnBonusWordArrived() {
    AnimateBonusButton(Punch);
    PlayerModel& player = _board->Player();
    const ConfigModel& config = _board->Globals();
    if (player.IsBonusWordFullfilled() && player.Resources().Get(ResourceType::BONUS_WORD) > 1 &&
        config.GetGlobal<bool>("bonus_words_popup_show_on_filled"))
        _board->TopBar().BonusWordsButton().clicked();
}

void WordPreview::AnimateBonusButton(Tween (*play)(SceneObject&)) {
    // Completing the last motion puts the button back to scale 1, so words in quick succession do
    // not make it grow from an enlarged size.
    _buttonMotion.Complete();
    SceneObject& button = _board->TopBar().BonusWordsButton().Object();
    // A tutorial may have had it at another size when the motion began.
    _buttonMotion = play(button).OnComplete([&button] { button.GetTransform().SetLocalScale(1); });
}

// The first letters of a word.

void WordPreview::DoHintAnimation(LetterSelector& selector, const WordData& word) {
    ResetHint();
    _hintSelector = &selector;
    _hintWord = word.Word;
    _wheelTouched = selector.OnInputStart.Subscribe(Bind<&WordPreview::ResetHint>(this));
    QueueAnimation(&WordPreview::PlayHint);
    // Raised when the hint is asked for, not when it plays: one that is reset while it waits has
    // already been reported.
    HintAnimationTriggered(word.Word, kHintLetters, kHintLoops);
}

Tween WordPreview::PlayHint() {
    // The hint may have been reset while it waited in the queue; then there is nothing to play.
    if (!_hintSelector)
        return {};
    // The whole word is set just to measure the background, which then shrinks to the width of an
    // empty text and is widened to this measure by the sequence.
    SetText(_hintWord);
    Transform& background = _background->GetTransform();
    const float fullWidth = background.Width();
    SetText("");
    _label->SetColor(_baseColor);
    _background->SetColor(kWhite.WithAlpha(0));
    _bulb->GetTransform().SetLocalScale(0);
    _bulb->SetActive(true);
    _body->SetAlpha(0);
    _body->Object().SetActive(true);

    Sequence hint(this);
    hint.Wait(0.5f).Append(Tween::ScaleTo(_bulb, 1, 0.6f)).Join(Tween::FadeTo(_body, 1, 0.6f));
    hint.Append(Tween::ResizeXTo(_background, fullWidth, 0.4f)).Join(Tween::FadeTo(_background, 1, 0.4f));
    for (int loop = 0; loop < kHintLoops; ++loop)
        hint.Wait(0.2f).Append(HintLoop());
    hint.Append(Tween::FadeTo(_body, 0, 1)).OnComplete([this] { ResetHint(); });
    return _hint = hint;
}

Tween WordPreview::HintLoop() {
    // Writes to the label directly, because SetText would fit the background to the letters shown
    // so far and lose the full width.
    const auto append = [this](std::string letter) {
        return [this, letter] { _label->SetText(_label->GetText() + letter); };
    };
    Sequence loop;
    int place = 0;
    for (const std::string& letter : SplitCharacters(_hintWord)) {
        // Letters past the second, and those for which no box is found, show as an underscore.
        // With both boxes found, CARD builds up as C, CA, CA_, CA__.
        LetterBox* box = place++ < kHintLetters ? _hintSelector->FindLetterBox(letter) : nullptr;
        if (!box) {
            loop.Wait(0.2f).Call(append("_")).Wait(0.25f);
            continue;
        }
        loop.Append(Tween::ScaleTo(box, 1.3f, 0.2f).SetEase(Ease::InOutQuad))
            .Join(Tween::ColorTo(box->Label(), box->Colors().SelectedBackground, 0.5f));
        loop.Call(append(letter));
        loop.Append(Tween::ScaleTo(box, 1, 0.2f).SetEase(Ease::InOutQuad))
            .Join(Tween::ColorTo(box->Label(), box->Colors().NormalText, 0.6f));
    }
    return loop.Wait(0.9f).Call([this] { _label->SetText(""); });
}

void WordPreview::ResetHint() {
    // Emptied before anything else, so that a PlayHint still in the queue finds no selector.
    const LetterSelector* selector = std::exchange(_hintSelector, nullptr);
    _wheelTouched.Reset();
    // An inactive bulb means that the hint has not begun to play; the label may still show the
    // player's word, which must stay.
    if (!selector || !_bulb->IsActive())
        return;
    _hint.Kill();
    _bulb->SetActive(false);
    Clear();
    // The killed tween may have left a box half grown, so size and look are put back here.
    for (const Ref<LetterBox>& box : selector->LetterBoxes()) {
        box->GetTransform().SetLocalScale(1);
        box->Deselect();
    }
}

void WordPreview::VisitFields(FieldVisitor& fields) {
    fields.Required("body", _body);
    fields.Required("background", _background);
    fields.Required("label", _label);
    fields.Required("bulb", _bulb);
    fields.Required("travelingWord", _travelingWord);
    fields.Field("travelPointsParticle", _travelPointsParticle);
    fields.Field("margin", _margin);
}

void WordPreviewTracker::OnCreate() {
    if (_wordPreview)
        _wordPreview->HintAnimationTriggered.Add(Bind<&WordPreviewTracker::TrackHint>(this));
    else
        Log::e("Error: WordPreview not set up for tracking");
}

void WordPreviewTracker::TrackHint(const std::string& word, int lettersRevealed, int loops) {
    AttrDic hint;
    hint.SetValue("word", word);
    hint.SetValue("letters_revealed", lettersRevealed);
    hint.SetValue("anim_loops", loops);
    // Before SetBoard there is no board, and the hint is sent with its own three values alone.
    if (const BaseBoardController* board = _wordPreview->Board())
        board->FillGameTrackingInformation(hint);
    Documents::Track("word_preview.hint_start", Documents::Wrap("hint_data", hint));
}

void WordPreviewTracker::VisitFields(FieldVisitor& fields) { fields.Field("wordPreview", _wordPreview); }

} // namespace Lexmoor
