#pragma once

// The small controls of the editor's screen. Each shows what it is told and reports what the designer does.

#include "tools/level_editor/levels/Collectible.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/ui/input/Handlers.h"

namespace Engine {
class Button;
class Graphic;
class InputField;
class Selectable;
class Text;
class Toggle;
} // namespace Engine

namespace Lexmoor::LevelEditor {

struct Candidate;

constexpr Color Rgb(int red, int green, int blue) { return {red / 255.0f, green / 255.0f, blue / 255.0f, 1}; }

constexpr Color kGreenColor = Rgb(129, 199, 132);

/// Green for the one that is chosen, else white.
void ShowChosen(Selectable& control, bool isChosen);

/// One cell of the grid.
class BoardCellController : public Component, public IPointerClickHandler {
public:
    /// Raised with the cell's new letter; `LetterGrid::kEmpty` when it was erased.
    Event<char32_t> Typed;
    Event<> Clicked;

    void Show(char32_t letter, const Color& color, bool isChosen);
    void Focus();

    void OnCreate() override;
    void OnPointerClick(PointerData&) override { Clicked.Raise(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnValueChanged(const std::string& text);

    Ref<InputField> _inputField;
    Ref<Graphic> _background;
    Ref<SceneObject> _mark; // on the cell that the collectibles panel works on
    Color _ink;             // of the letter, on all but dark cells
    char32_t _letter = 0;
    bool _isShowing = false;
};

/// One word that the letter set spells.
class WordButtonController : public Component {
public:
    Event<> Clicked;

    void Show(const Candidate& candidate);
    void OnButtonClicked() { Clicked.Raise(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Button> _button;
    Ref<Text> _wordLabel;
    Ref<Text> _freqLabel;
};

/// Lies beside a toggle and shows its state by colour, from its first change on.
class ToggleColorController : public Component {
public:
    void OnCreate() override;

private:
    void OnValueChanged(bool isOn);

    Ref<Toggle> _toggle;
};

} // namespace Lexmoor::LevelEditor
