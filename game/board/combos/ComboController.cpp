/*
 * Turns a streak of valid words into a badge, a word of praise, an effect and a flight of extra
 * points. ValidWords feeds the streak and starts the show from the second word on; an invalid word
 * breaks it, and the end of a level closes it quietly. SetBoard must come before ValidWords, which
 * uses the board. The number of badge images is also the limit for the points of one call.
 */
#include "game/board/combos/ComboController.h"

#include "game/board/flights/TravelParticleController.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/messages/MessageSystemController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/locale/text/LocalizedTextMesh.h"

#include "engine/animation/ClipAnimation.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr float kFxLife = 2;

struct Praise {
    const char* Text;
    const char* Sound;
};

// Entry 0 belongs to level 1. Levels above 6 keep the last entry, since AtOrNearest stays inside
// the list.
const std::vector<Praise> kPraises{{"combo_01", "sfx_combo_01"}, {"combo_02", "sfx_combo_02"},
                                   {"combo_03", "sfx_combo_03"}, {"combo_04", "sfx_combo_04"},
                                   {"combo_05", "sfx_combo_05"}, {"combo_06", "sfx_combo_06"}};

} // namespace

void ComboScoreController::Init(bool isEnabled) {
    _visualsContainer->SetActive(isEnabled);
    SetVisualState(0);
}

void ComboScoreController::OnCombo(int level) {
    // The intro plays only when a combo begins; later levels just change the number.
    if (!std::exchange(_comboActive, true))
        _body->Play("combo_intro");
    _newValue->Play();
    // Levels start at 1 and images at 0. With five images, level 2 shows image 1, and level 8
    // stays at image 4.
    SetVisualState(std::min(level, MaxComboScore()) - 1);
}

void ComboScoreController::OnComboStop(bool comboBreak) {
    // Does nothing when no combo is showing, so it can be called for each invalid word and again
    // at the end of the level.
    if (std::exchange(_comboActive, false))
        _body->Play(comboBreak ? "combo_break" : "combo_exit");
}

void ComboScoreController::SetVisualState(int index) {
    // The last image stands without the label.
    _comboLabel->SetActive(index != MaxComboScore() - 1);
    for (int image = 0; image < MaxComboScore(); ++image)
        _scoreVisualImages[image]->SetActive(image == index);
}

void ComboScoreController::VisitFields(FieldVisitor& fields) {
    fields.Required("visualsContainer", _visualsContainer);
    fields.Required("comboLabel", _comboLabel);
    fields.Required("scoreVisualImages", _scoreVisualImages);
    fields.Required("body", _body);
    fields.Required("newValue", _newValue);
}

void ComboMessagesController::Animate(int level) {
    const Praise praise = Collections::AtOrNearest(kPraises, level - 1);
    Audio::Play(praise.Sound);
    _messageLabel->SetTextKey(praise.Text);
    // The message destroys itself when it has popped up, unless HidePraise does so earlier.
    PopUpMessage(Object(), *_messageBackground, _messageLabel->Label(),
                 Collections::AtOrNearest(_comboColors, level - 1), 0.3f)
        .OnComplete([this] { Object().Destroy(); });
}

void ComboMessagesController::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _messageBackground);
    fields.Required("label", _messageLabel);
    fields.Field("colors", _comboColors);
}

void ComboController::SetBoard(BaseBoardController& board) {
    _board = &board;
    _comboScoreController->Init(_areCombosEnabled);
    // The praise stands where the next word appears.
    board.BoardScene().LetterSelector().OnInputStart.Add(Bind<&ComboController::HidePraise>(this));
    // Both ends of a level use the quiet reset, which lets the sparks finish; only a wrong word
    // breaks the combo.
    board.OnLevelSuccessBeforeAnimations.Add(Bind<&ComboController::ResetCombo>(this));
    board.OnLevelFailedBeforeAnimations.Add(Bind<&ComboController::ResetCombo>(this));
    board.WordValidation().OnWordValidated.Add(
        Bind(this, [this](WordValidationResult result, bool, const std::string&) {
            if (result == WordValidationResult::Invalid)
                BreakCombo();
        }));
}

void ComboController::SetCombosEnabled(bool isEnabled) {
    // Init puts the badge back to its first image, so it runs only when the setting really
    // changes.
    if (std::exchange(_areCombosEnabled, isEnabled) != isEnabled)
        _comboScoreController->Init(isEnabled);
}

void ComboController::ValidWords(int wordsCount) {
    if (wordsCount == 0 || !_areCombosEnabled)
        return;
    // The streak grows even when nothing is shown. A first word alone adds 0 points and leaves
    // level 0, so the method returns below. The next word adds 1 point at level 1. Two words at
    // once on a fresh streak also give 0 + 1 = 1 point at level 1.
    const int points = _streak.Add(wordsCount, MaxComboScore());
    if (_streak.ComboLevel() < 1)
        return;
    _board->Player().PlayerStatistics.UpdateComboStreak();
    OnStartComboAnimation();
    ComboAnimation(points);
}

void ComboController::ComboAnimation(int travelPoints) {
    const int level = _streak.ComboLevel();
    // A quick next word can come while the last effect still runs, and only one is kept.
    StopFx();
    _currentFx =
        TransformFxExtension::InstantiateFx(&Object(), Collections::AtOrNearest(_fxTemplates, level - 1), kFxLife);
    Praise(level);
    _comboScoreController->OnCombo(level);

    auto& particle = InstantiateAt<TravelPointsComboParticleController>(
        _particleOrigin->GetTransform().Position(), _board->Config.BoardFxContainer, _travelPointsParticle);
    // Counted before the flight starts, so that IsAnimating is right even if the flight ends at
    // once. Several flights can overlap, hence a number and not a flag.
    ++_particlesInFlight;
    particle.Animate(*_board, travelPoints, Bind<&ComboController::ParticleFinishAnimation>(this), false);
}

void ComboController::ParticleFinishAnimation(TravelParticleController& particle) {
    // Lowered before the event is sent, so that listeners who ask IsAnimating no longer count this
    // flight.
    --_particlesInFlight;
    particle.Object().Destroy();
    OnEndComboAnimation();
}

void ComboController::StopCombo(bool comboBreak) {
    // The streak goes back to 0, so the next valid word starts over without extra points.
    _streak.End();
    if (comboBreak) // the sparks of a level's last word fly to their end
        StopFx();
    _comboScoreController->OnComboStop(comboBreak);
}

void ComboController::StopFx() {
    // The reference is cleared before the object is destroyed. It may be empty already, because
    // the effect has a limited life of its own.
    if (SceneObject* fx = std::exchange(_currentFx, nullptr))
        fx->Destroy();
}

void ComboController::Praise(int level) {
    // Removes the previous message first, so that two never overlap.
    HidePraise();
    _praise = InstantiateElement(&Object(), _message);
    _praise->Get<ComboMessagesController>()->Animate(level);
}

void ComboController::HidePraise() {
    if (SceneObject* praise = std::exchange(_praise, nullptr))
        praise->Destroy();
}

void ComboController::VisitFields(FieldVisitor& fields) {
    fields.Required("score", _comboScoreController);
    fields.Required("message", _message);
    fields.Required("travelPointsParticle", _travelPointsParticle);
    fields.Required("particleOrigin", _particleOrigin);
    fields.Field("fxTemplates", _fxTemplates);
}

} // namespace Lexmoor
