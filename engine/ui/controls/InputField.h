#pragma once

// Text that the player types, in one line or several. Selecting the field starts typing; tapping elsewhere, or enter in
// a single line, ends it.

#include "engine/assets/BoundEvent.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Selectable.h"
#include "engine/ui/controls/TextEditor.h"

#include <string>

namespace Engine {

class InputField : public Selectable, public IPointerClickHandler, public IUpdateSelectedHandler {
public:
    /// The field that is being typed into; none means that the host may put the keyboard away.
    static InputField* Active();

    const std::string& GetText() const { return _editor.Text(); }
    void SetText(const std::string& text);
    BoundEvent<const std::string&> changed;
    /// Raised with the text when typing ends.
    BoundEvent<const std::string&> ended;
    /// Raised after `ended` when enter has ended the typing.
    BoundEvent<> submitted;

    bool IsTyping() const { return Active() == this; }
    void StartTyping();
    void EndTyping();

    const TextEditor& Editor() const { return _editor; }
    Text* Label() const { return _label; }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnDisable() override;
    void OnSelect(EventData& event) override;
    void OnDeselect(EventData& event) override;
    void OnPointerDown(PointerData& pointer) override;
    void OnPointerClick(PointerData&) override { StartTyping(); }
    void OnUpdateSelected(EventData& event) override;

private:
    class Caret;

    void Press(const KeyPress& press);
    void PressShortcut(Key key);
    void Show();
    /// Keeps the caret in sight in a line that is longer than the field. At rest the line's beginning shows.
    void Scroll();
    /// The place in the text nearest to a point of the label.
    size_t PlaceAt(Vector2 point) const;
    /// The character at a place of the text, as the label counts them.
    size_t CharacterAt(size_t place) const;
    /// Where the caret stands at a place of the text, in the label's space.
    Rect CaretBox(size_t place) const;

    Ref<Text> _label;
    Ref<Graphic> _placeholder; // seen while the field is empty
    std::string _text;         // the editor's, for the saved fields
    bool _hasLines = false;
    bool _selectsAll = false; // at the first tap, for a text that is more often replaced than changed
    int _limit = 0;
    TextEditor _editor;
    Ref<Caret> _caret;
};

} // namespace Engine
