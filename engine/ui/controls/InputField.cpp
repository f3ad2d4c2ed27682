/*
 * Turns presses, keys and clipboard text into edits of a `TextEditor` and shows the result in a
 * label with a caret drawn over it. The editor holds the text that counts; `Show` copies it to the
 * saved field and the label, then scrolls, and has to follow each edit. One slot shared by all
 * fields names the field being typed into, so starting in one ends the typing in another. Keys
 * arrive through `OnUpdateSelected`, which raises the events after the edits are shown.
 */
#include "engine/ui/controls/InputField.h"

#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/Clipboard.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/Input.h"

#include <algorithm>
#include <cctype>
#include <limits>

namespace Engine {
namespace {

constexpr float kCaretWidth = 3;

/// The share of a line's spare room that lies before it.
float AlignShare(HorizontalAlignment alignment) {
    // Any alignment but centre and right counts as left. In a label 103 wide, a caret 3 wide has
    // 100 to spare and stands 50 in when centred.
    return alignment == HorizontalAlignment::Center ? 0.5f : alignment == HorizontalAlignment::Right ? 1 : 0;
}

/// Hebrew and Arabic letters are told by their first byte.
bool RunsFromRight(unsigned char firstByte) { return firstByte >= 0xD7 && firstByte <= 0xDB; }

/// As its first letter does.
bool LineRunsFromRight(const std::string& text) {
    // Digits, spaces and ASCII punctuation are passed over, so a Hebrew word behind "12 " still
    // makes the line run from the right. The byte is unsigned because `isalpha` is undefined for
    // negative values.
    const auto first =
        std::ranges::find_if(text, [](unsigned char byte) { return byte >= 0x80 || std::isalpha(byte); });
    return first != text.end() && RunsFromRight(*first);
}

// One slot for the whole program, made at the first call. `IsTyping` compares against it, so no
// field keeps a flag that could disagree.
Ref<InputField>& ActiveField() {
    static Ref<InputField> field;
    return field;
}

} // namespace

/// Draws the caret, or the selection, over the label.
class InputField::Caret : public Graphic {
public:
    Ref<InputField> field;

    void Refresh() { MarkLookChanged(); }

    void Build(Mesh& mesh) override {
        // A field at rest draws neither caret nor selection, though the caret object stays.
        if (!field || !field->IsTyping())
            return;
        const TextEditor& editor = field->Editor();
        const size_t start = editor.SelectionStart(), end = editor.SelectionEnd();
        if (start == end)
            mesh.AddQuad(field->CaretBox(start));
        const Rect label = field->_label->GetTransform().GetRect();
        // Runs only for a selection, since otherwise start and end are equal. A line break is
        // selected but gets no quad. In a single line the boxes are cut to the label's sides,
        // because a scrolled line reaches beyond them.
        for (size_t place = start; place < end; place = editor.After(place)) {
            const Rect box = field->_label->CharacterBox(field->CharacterAt(place));
            if (editor.Text()[place] != '\n')
                mesh.AddQuad(field->_hasLines ? box : box.Intersection({label.x, box.y, label.width, box.height}));
        }
        const float alpha = start == end ? 1 : 0.35f;
        for (Vertex& vertex : mesh.vertices)
            vertex.color.a = alpha;
    }
};

InputField* InputField::Active() { return ActiveField(); }

void InputField::OnCreate() {
    // A negative limit becomes 0 first; cast as it is, it would turn into a huge `size_t`.
    _editor.SetLimit(static_cast<size_t>(std::max(_limit, 0)));
    _editor.SetText(_text);
    if (!_label)
        return;
    TextStyle style = _label->Style();
    style.hasTags = false; // what the player types shows as it is
    style.isWrapped = _hasLines;
    _label->SetStyle(style);
    SceneObject* caret = _label->Object().Find("Caret"); // a copied field brings its own
    _caret = &(caret ? *caret : SceneObject::Create("Caret", &_label->Object())).GetOrAdd<Caret>();
    // Filling the label and sharing its pivot gives the caret the label's local space, so the
    // boxes that the label reports can be drawn without conversion.
    _caret->GetTransform().Stretch();
    _caret->GetTransform().SetPivot(_label->GetTransform().Pivot());
    _caret->SetRaycastTarget(false);
    _caret->field = this;
    Show();
}

// The slot must be given up here, or a disabled field would go on as the active one.
void InputField::OnDisable() {
    EndTyping();
    Selectable::OnDisable();
}

// The same text again raises nothing. The label is renewed before `changed`, so listeners find the
// field up to date.
void InputField::SetText(const std::string& text) {
    if (text == _editor.Text())
        return;
    _editor.SetText(text);
    Show();
    changed(GetText());
}

void InputField::Show() {
    _text = _editor.Text();
    if (_label)
        _label->SetText(_editor.Text());
    // Must come after the label has its new text, since it measures the line and the caret's box
    // from the label.
    Scroll();
    if (_placeholder) { // the caret of a centred field would strike through it
        const bool isInTheWay = IsTyping() && _label && AlignShare(_label->Style().horizontal) == 0.5f;
        _placeholder->SetEnabled(_editor.Text().empty() && !isInTheWay);
    }
    if (_caret) {
        _caret->SetColor(_label->GetColor());
        _caret->Refresh();
    }
}

void InputField::Scroll() {
    if (!_label || _hasLines || _label->IsAutoSized())
        return;
    const Rect field = _label->GetTransform().GetRect();
    const float length = _label->PreferredWidth() + kCaretWidth;
    // A line that fits, with room for the caret behind it, gives up its scroll and goes back to
    // its alignment.
    if (length <= field.width)
        return _label->SetScroll(std::nullopt);
    const Rect caret = CaretBox(IsTyping() ? _editor.Caret() : 0);
    float scroll = _label->Scroll().value_or(0);
    // Adds only what the caret sticks out: if it ends at 110 in a field that ends at 100, the
    // scroll grows by 10. A caret within the field leaves the line where it is.
    scroll += std::max(caret.MaxX() - field.MaxX(), 0.0f) + std::min(caret.x - field.x, 0.0f);
    // The line goes beyond the sides as it is aligned; its ends are as far as it scrolls.
    const float atStart = (field.width - length + kCaretWidth) * AlignShare(_label->Style().horizontal);
    // For a field 100 wide and a length of 150 with the caret, the scroll runs from 0 to 50 when
    // aligned left, from -23.5 to 26.5 when centred and from -47 to 3 when aligned right.
    _label->SetScroll(std::clamp(scroll, atStart, atStart + length - field.width));
}

// --- Typing ----------------------------------------------------------------------------------------------------------

void InputField::StartTyping() {
    if (IsTyping() || !IsInteractable())
        return;
    // The other field ends first, so its `ended` comes before this one takes the slot. The slot is
    // taken before `Select`, because `OnSelect` calls this method again and must find the field
    // already typing.
    if (Active())
        Active()->EndTyping();
    ActiveField() = this;
    Select();
    Show();
}

void InputField::EndTyping() {
    if (!IsTyping())
        return;
    // Cleared before `ended` is raised: a listener sees the field at rest, and a second call from
    // there returns at once.
    ActiveField() = nullptr;
    Show();
    if (!IsDying()) // a listener could be gone already
        ended(GetText());
}

void InputField::OnSelect(EventData& event) {
    Selectable::OnSelect(event);
    StartTyping();
}

void InputField::OnDeselect(EventData& event) {
    Selectable::OnDeselect(event);
    EndTyping();
}

void InputField::OnPointerDown(PointerData& pointer) {
    // Read before the base class handles the press, which may select the field and so start the
    // typing. Only then can the first tap be told from later ones that place the caret.
    const bool wasTyping = IsTyping();
    Selectable::OnPointerDown(pointer);
    if (!_label || !IsTyping())
        return;
    if (_selectsAll && !wasTyping)
        _editor.SelectAll();
    else
        _editor.MoveTo(PlaceAt(Screen::Current().ToLocal(_label->GetTransform(), pointer.position)));
    Show();
}

void InputField::OnUpdateSelected(EventData& event) {
    if (!IsTyping())
        return;
    // Taken even in a frame without keys, for as long as the field is being typed into.
    event.isUsed = true;
    const std::vector<KeyPress>& keys = Input::Frame().keys;
    if (keys.empty())
        return;
    // A copy, since `GetText` returns a reference to the text that the presses are about to
    // change.
    const std::string before = GetText();
    const auto ends = [this](const KeyPress& press) { return press.key == Key::Enter && !_hasLines; };
    const auto end = std::find_if(keys.begin(), keys.end(), ends);
    // Presses after the ending enter are dropped: "a", enter, "b" in one frame leaves "a". However
    // many keys came, `changed` is raised at most once.
    std::for_each(keys.begin(), end, [this](const KeyPress& press) { Press(press); });
    Show();
    if (GetText() != before)
        changed(GetText());
    if (end != keys.end()) {
        EndTyping();
        submitted();
    }
}

void InputField::Press(const KeyPress& press) {
    if (press.hasControl)
        return PressShortcut(press.key);
    const size_t caret = _editor.Caret();
    // Aims from the middle of the caret's box one line height up or down and takes the nearest
    // place, so lines that the label has wrapped count as well.
    const auto oneLineAway = [&](float lines) {
        const Rect box = CaretBox(caret);
        return PlaceAt(box.Center() + Vector2{0, box.height * lines});
    };
    switch (press.key) {
    case Key::Text:
        return _editor.Insert(press.text);
    case Key::Backspace:
        return _editor.EraseBefore();
    case Key::Delete:
        return _editor.EraseAfter();
    case Key::Left:
    case Key::Right: {
        // The keys follow the eye: in a line that runs from the right, the right arrow goes back
        // in the text and the left arrow goes on. The first letter decides for the whole text.
        const bool goesOn = (press.key == Key::Right) != LineRunsFromRight(GetText());
        return _editor.MoveTo(goesOn ? _editor.After(caret) : _editor.Before(caret), press.hasShift);
    }
    case Key::Up:
        return _editor.MoveTo(oneLineAway(1), press.hasShift);
    case Key::Down:
        return _editor.MoveTo(oneLineAway(-1), press.hasShift);
    case Key::Home:
        return _editor.MoveTo(0, press.hasShift);
    case Key::End:
        return _editor.MoveTo(GetText().size(), press.hasShift);
    case Key::Enter:
        // Reached only with several lines; in a single line `OnUpdateSelected` stops before this
        // press.
        return _editor.Insert("\n");
    default:
        return;
    }
}

void InputField::PressShortcut(Key key) {
    Clipboard& clipboard = Clipboard::Current();
    if (key == Key::A)
        _editor.SelectAll();
    // Copying has to come before the cut erases the selection. An empty selection leaves the
    // clipboard as it is.
    if ((key == Key::C || key == Key::X) && !_editor.Selection().empty())
        clipboard.write(_editor.Selection());
    if (key == Key::X && !_editor.Selection().empty())
        _editor.EraseBefore();
    if (key == Key::V) {
        std::string text = clipboard.read();
        // With several lines "a\r\nb" is pasted as "a\nb", in a single line as "ab". If nothing
        // remains, nothing is inserted.
        const std::string_view unseen = _hasLines ? "\r" : "\r\n\t\v\f";
        std::erase_if(text, [&](char letter) { return unseen.find(letter) != std::string_view::npos; });
        if (!text.empty())
            _editor.Insert(text);
    }
}

// --- The caret's place -----------------------------------------------------------------------------------------------

size_t InputField::CharacterAt(size_t place) const {
    // Places are offsets into the string, while the label counts characters, so the steps of
    // `After` are counted from the start. The cost grows with the place.
    size_t character = 0;
    for (size_t i = 0; i < place; i = _editor.After(i))
        ++character;
    return character;
}

Rect InputField::CaretBox(size_t place) const {
    const Rect label = _label->GetTransform().GetRect();
    // An empty text has no character to ask for a box, so font size and alignment give the caret's
    // height and place.
    if (GetText().empty()) {
        const float height = _label->FontSize();
        const float start = (label.width - kCaretWidth) * AlignShare(_label->Style().horizontal);
        return {label.x + start, label.Center().y - height / 2, kCaretWidth, height};
    }
    if (place < GetText().size()) {
        const Rect next = _label->CharacterBox(CharacterAt(place));
        return {RunsFromRight(GetText()[place]) ? next.MaxX() : next.x, next.y, kCaretWidth, next.height};
    }
    // At the end there is no next character, so the caret stands behind the last one. After a
    // closing line break it goes to the label's left side, one line further down, where no
    // character is yet.
    const Rect last = _label->CharacterBox(CharacterAt(place) - 1);
    if (GetText().back() == '\n')
        return {label.x, last.y - last.height, kCaretWidth, last.height};
    return {RunsFromRight(GetText()[_editor.Before(place)]) ? last.x : last.MaxX(), last.y, kCaretWidth, last.height};
}

size_t InputField::PlaceAt(Vector2 point) const {
    size_t nearest = 0;
    float shortest = std::numeric_limits<float>::max();
    for (size_t place = 0;; place = _editor.After(place)) {
        const Vector2 way = point - CaretBox(place).Center();
        // A place 50 to the side on the same line counts 50, one straight below by 20 counts 2000.
        const float distance = std::abs(way.x) + std::abs(way.y) * 100; // the line counts first
        if (distance < shortest) {
            shortest = distance;
            nearest = place;
        }
        // Checked after measuring, so the place behind the last character takes part too, and an
        // empty text gives 0. Of equally near places the first wins.
        if (place >= GetText().size())
            return nearest;
    }
}

void InputField::VisitFields(FieldVisitor& fields) {
    fields.Required("label", _label);
    fields.Field("placeholder", _placeholder);
    // The copy is visited, not the editor: `OnCreate` hands it to the editor and `Show` keeps it
    // current.
    fields.Field("text", _text);
    fields.Field("multiline", _hasLines);
    fields.Field("selectAll", _selectsAll);
    fields.Field("limit", _limit);
    fields.Field("changed", changed);
    fields.Field("ended", ended);
    fields.Field("submitted", submitted);
    Selectable::VisitFields(fields);
}

} // namespace Engine
