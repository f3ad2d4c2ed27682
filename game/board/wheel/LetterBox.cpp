/*
 * Shows one letter of the wheel and its selection, its reaction to a word and its motions. Whether
 * it is selected is kept only in the mark's active state, which `Select` and `Deselect` switch and
 * `ReactTo` reads. Colours should be set before selecting, since `SetColors` deselects.
 */
#include "game/board/wheel/LetterBox.h"

#include "game/model/levels/LevelKinds.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/buttons/ButtonEffects.h"
#include "game/ui/effects/Fx.h"

#include "framework/dependency/Service.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "platform/Haptics.h"

namespace Lexmoor {

const std::string& LetterBox::Letter() const { return _label->GetText(); }

void LetterBox::SetLetter(const std::string& letter) {
    _label->SetText(letter);
    Object().SetName(letter);
}

void LetterBox::SetColors(const LetterColors& colors) {
    _colors = colors;
    _selectedBackground->SetColor(colors.SelectedBackground);
    Deselect();
}

Text& LetterBox::Label() const { return *_label; }

void LetterBox::ScaleToSize(Vector2 size) {
    constexpr float kLetterShare = 0.72f;
    // The shorter side wins, capped by `_largestSize`. A room of 300 by 240 with a cap of 200
    // gives a side of 200 and a font size of 144.
    const float side = std::min({size.x, size.y, _largestSize});
    GetTransform().SetSize({side, side});
    _label->SetFontSize(std::round(side * kLetterShare));
}

float LetterBox::Radius() const { return GetTransform().Width() / 2; }

void LetterBox::Select() {
    _selectionMark->SetActive(true);
    _label->SetColor(_colors.SelectedText);
    if (Service<PlayerModel>().Settings.VibrationEnabled)
        Haptics::Play(HapticPattern::Selection);
    _pulse->DoPulse();
}

void LetterBox::Deselect() {
    _selectionMark->SetActive(false);
    _label->SetColor(_colors.NormalText);
}

void LetterBox::ReactTo(WordValidationResult result) {
    using enum WordValidationResult;
    // Letters outside the chosen word stay still, so react before deselecting.
    if (!IsSelected())
        return;
    // Ends the previous motion first, so that a new punch starts from the label's resting pose and
    // not from halfway.
    _reaction.Complete();
    if (result == Invalid)
        _reaction = Tween::PunchRotation(_label, 100, 0.5f, 10, 1);
    else if (result == InBoard || result == InBonus || result == BlockedWord)
        _reaction = Tween::PunchScale(_label, {0.3f, 0.3f, 0.3f}, 0.5f, 0, 0);
}

void LetterBox::SetPlace(Vector2 localPosition) {
    _place = localPosition;
    GetTransform().SetLocalPosition(localPosition);
}

Tween LetterBox::MoveTo(Vector2 localPosition) {
    // Recorded before the motion starts, so `Place` gives the target while the box is still
    // travelling.
    _place = localPosition;
    return Tween::MoveLocalTo(this, localPosition, 0.25f);
}

Tween LetterBox::Remove() {
    // The effect hangs on the parent, so it neither shrinks nor vanishes with the box.
    if (SceneObject* fx = TransformFxExtension::InstantiateFx(Object().Parent(), _explosionFx, 1))
        fx->GetTransform().SetPosition(GetTransform().Position());
    // The shrinking ends after 0.3 + 0.4 = 0.7 seconds, which leaves 0.3 to spare before the
    // object goes.
    Object().DestroyAfter(1);
    return Tween::ScaleTo(this, 0, 0.4f).SetDelay(0.3f).SetEase(Ease::InBack);
}

void LetterBox::VisitFields(FieldVisitor& fields) {
    fields.Required("label", _label);
    fields.Required("selectionMark", _selectionMark);
    fields.Required("selectedBackground", _selectedBackground);
    fields.Required("pulse", _pulse);
    fields.Field("explosionFx", _explosionFx);
    fields.Field("largestSize", _largestSize);
}

} // namespace Lexmoor
