#pragma once

// The text of an input field with its caret and selection. Places count bytes and never fall inside a character.

#include <string>
#include <string_view>

namespace Engine {

class TextEditor {
public:
    const std::string& Text() const { return _text; }
    /// Puts the caret at the end.
    void SetText(std::string text);

    /// The most UTF-16 units that may be typed; 0 is no limit.
    void SetLimit(size_t limit) { _limit = limit; }

    size_t Caret() const { return _caret; }
    size_t SelectionStart() const { return _caret < _anchor ? _caret : _anchor; }
    size_t SelectionEnd() const { return _caret < _anchor ? _anchor : _caret; }
    std::string Selection() const;
    void SelectAll();

    size_t Before(size_t place) const;
    size_t After(size_t place) const;
    /// Moves the caret; with `selects` the selection stretches to it.
    void MoveTo(size_t place, bool selects = false);

    /// Replaces the selection.
    void Insert(std::string_view text);
    /// Removes the selection, or else the character before or after the caret.
    void EraseBefore();
    void EraseAfter();

private:
    void EraseSelection();

    std::string _text;
    size_t _limit = 0;
    size_t _caret = 0;
    size_t _anchor = 0; // the selection's other end
};

/// How long a text is in UTF-16 units, which is how names and limits are counted.
size_t LengthInUtf16(std::string_view text);

} // namespace Engine
