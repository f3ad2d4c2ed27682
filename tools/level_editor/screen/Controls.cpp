/*
 * Turns what the editor's panels pass in into colours and texts on single controls, and raises
 * events when the designer types or clicks. None of these classes touches the level itself: a
 * panel calls Show with the current state, listens to the events and decides what they change. A
 * cell has to tell its own updates from typing, which it does with a flag that is set while Show
 * writes the text.
 */
#include "tools/level_editor/screen/Controls.h"

#include "tools/level_editor/workbench/Workbench.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Toggle.h"

namespace Lexmoor::LevelEditor {

void ShowChosen(Selectable& control, bool isChosen) {
    // Starts from the control's present colours, so the states not named here keep theirs.
    StateColors colors = control.Colors();
    colors.normal = colors.selected = isChosen ? kGreenColor : kWhite;
    colors.highlighted = isChosen ? Rgb(165, 214, 167) : Rgb(245, 245, 245);
    control.SetColors(colors);
}

void BoardCellController::OnCreate() {
    // Taken before any Show recolours the label; later the original ink could no longer be read
    // from it.
    _ink = _inputField->Label()->GetColor();
    _inputField->changed.Add(Bind<&BoardCellController::OnValueChanged>(this));
}

void BoardCellController::Show(char32_t letter, const Color& color, bool isChosen) {
    _letter = letter;
    // If SetText raises the change event, the flag makes OnValueChanged ignore it. Otherwise
    // merely showing a letter would be reported as typing.
    _isShowing = true;
    _inputField->SetText(letter == LetterGrid::kEmpty ? "" : ToUpperText({&letter, 1}));
    _isShowing = false;
    _background->SetColor(color);
    // A background with little green counts as dark. The bag's colour has 0.29 and gets white ink,
    // the bomb's grey has 0.58 and keeps the original.
    _inputField->Label()->SetColor(color.g < 0.4f ? kWhite : _ink);
    _mark->SetActive(isChosen);
}

void BoardCellController::Focus() {
    _inputField->Select();
    _inputField->StartTyping();
}

void BoardCellController::OnValueChanged(const std::string& text) {
    if (_isShowing)
        return;
    // Typing over a letter replaces it, on whichever side of it the caret stood.
    Letters letters = ToLetters(text);
    // With "A" shown and "B" typed the text is "AB" or "BA"; removing the old letter leaves "B".
    // One occurrence goes, so typing the same letter again still leaves one.
    if (const auto old = letters.find(_letter); old != Letters::npos && letters.size() > 1)
        letters.erase(old, 1);
    // Space clears a cell just as deleting its text does.
    Typed.Raise(letters.empty() || letters.back() == U' ' ? LetterGrid::kEmpty : letters.back());
}

void BoardCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("inputField", _inputField);
    fields.Required("background", _background);
    fields.Required("mark", _mark);
}

void WordButtonController::Show(const Candidate& candidate) {
    Object().SetName(ToText(candidate.Word.Text));
    _wordLabel->SetText(ToText(candidate.Word.Text));
    _freqLabel->SetText(FrequencyText(candidate.Word.Frequency));
    ShowChosen(*_button, candidate.IsSelected);
}

void WordButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("wordLabel", _wordLabel);
    fields.Required("freqLabel", _freqLabel);
    fields.Operation<&WordButtonController::OnButtonClicked>("OnButtonClicked", this);
}

void ToggleColorController::OnCreate() {
    // Looks up the toggle on its own object, so the two components must sit together.
    _toggle = Object().Get<Toggle>();
    _toggle->changed.Add(Bind<&ToggleColorController::OnValueChanged>(this));
}

void ToggleColorController::OnValueChanged(bool isOn) {
    constexpr Color kOnColor{0.5f, 0.5f, 0.5f, 1};
    StateColors colors = _toggle->Colors();
    colors.normal = colors.highlighted = isOn ? kOnColor : kWhite;
    _toggle->SetColors(colors);
}

} // namespace Lexmoor::LevelEditor
