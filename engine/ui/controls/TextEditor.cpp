/*
 * Edits UTF-8 text by byte places while counting its length in UTF-16 units. Insert and both
 * erasers go through EraseSelection, which cuts the range between _caret and _anchor and leaves
 * both at its start; when the two are equal it removes nothing. Steps from place to place pass
 * over continuation bytes, so a character is erased whole.
 */
#include "engine/ui/controls/TextEditor.h"

#include <algorithm>

namespace Engine {
namespace {

/// A byte that goes on with the character before it.
bool IsInner(char byte) { return (static_cast<unsigned char>(byte) & 0xC0) == 0x80; }

size_t PlaceBefore(std::string_view text, size_t place) {
    // In "aé", three bytes long, a start at 3 passes the inner byte at 2 and ends at 1. A start at
    // 0 stays.
    while (place > 0 && IsInner(text[--place]))
        ;
    return place;
}

/// As many whole characters as fit into so many UTF-16 units.
std::string_view Beginning(std::string_view text, size_t units) {
    size_t end = 0;
    while (end < text.size()) {
        size_t next = end + 1;
        while (next < text.size() && IsInner(text[next]))
            ++next;
        const size_t length = LengthInUtf16(text.substr(end, next - end));
        if (length > units)
            break;
        units -= length;
        end = next;
    }
    return text.substr(0, end);
}

} // namespace

size_t LengthInUtf16(std::string_view text) {
    size_t length = 0;
    // Lead bytes from 0xF0 up begin characters that need a surrogate pair in UTF-16, hence 2.
    for (const char byte : text)
        length += IsInner(byte) ? 0 : static_cast<unsigned char>(byte) >= 0xF0 ? 2 : 1;
    return length;
}

void TextEditor::SetText(std::string text) {
    _text = std::move(text);
    MoveTo(_text.size());
}

std::string TextEditor::Selection() const { return _text.substr(SelectionStart(), SelectionEnd() - SelectionStart()); }

void TextEditor::SelectAll() {
    _anchor = 0;
    _caret = _text.size();
}

size_t TextEditor::Before(size_t place) const { return PlaceBefore(_text, place); }

size_t TextEditor::After(size_t place) const {
    if (place < _text.size())
        ++place;
    while (place < _text.size() && IsInner(_text[place]))
        ++place;
    return place;
}

void TextEditor::MoveTo(size_t place, bool selects) {
    _caret = std::min(place, _text.size());
    if (!selects)
        _anchor = _caret;
}

void TextEditor::Insert(std::string_view text) {
    EraseSelection();
    // The selection is gone by now, so its units are free again. The inner min keeps the unsigned
    // subtraction from wrapping when the text is already over the limit.
    if (_limit > 0)
        text = Beginning(text, _limit - std::min(_limit, LengthInUtf16(_text)));
    _text.insert(_caret, text);
    MoveTo(_caret + text.size());
}

void TextEditor::EraseBefore() {
    if (_caret == _anchor)
        _anchor = Before(_caret);
    EraseSelection();
}

void TextEditor::EraseAfter() {
    if (_caret == _anchor)
        _anchor = After(_caret);
    EraseSelection();
}

void TextEditor::EraseSelection() {
    const size_t start = SelectionStart();
    _text.erase(start, SelectionEnd() - start);
    MoveTo(start);
}

} // namespace Engine
