/*
 * Cuts a file's text into tokens in one pass. Each step looks at the current character, picks a
 * kind and moves on by the token's length, while a line count and a stack of open brackets go
 * along. The stack and the last colon decide whether "#" begins a colour or a comment. Faults are
 * reported and passed over, so the list still ends with its End token.
 */
#include "engine/assets/language/Tokens.h"

#include <cctype>
#include <string>

namespace Engine {
namespace {

using Kind = Token::Kind;

// A sign's position here picks its kind from the table below, so both must keep the same order.
constexpr std::string_view kSigns = ":=,{}[]";
constexpr Kind kSignKinds[] = {Kind::Colon,      Kind::Equals,   Kind::Comma,    Kind::OpenBlock,
                               Kind::CloseBlock, Kind::OpenList, Kind::CloseList};

bool IsWordPart(char c) {
    // isalnum is undefined for negative values, hence the cast. Bytes from 0x80 up count as word
    // parts, which keeps UTF-8 letters beyond ASCII in one word.
    const auto byte = static_cast<unsigned char>(c);
    return std::isalnum(byte) || byte >= 0x80 || std::string_view("_-+./%").find(c) != std::string_view::npos;
}

class Tokenizer {
public:
    Tokenizer(std::string_view text, Faults& faults) : _text(text), _faults(faults) {}

    std::vector<Token> Run() {
        _tokens.reserve(_text.size() / 6);
        while (_at < _text.size())
            Next();
        Add(Kind::End, 0);
        return std::move(_tokens);
    }

private:
    void Next() {
        const char c = _text[_at];
        if (c == ' ' || c == '\t' || c == '\r') {
            ++_at;
        } else if (c == '\n') {
            Add(Kind::LineEnd, 1);
            ++_line;
            // A value ends with its line, except in a list, which may run over several.
            _isInValue = IsInList();
        } else if (const size_t sign = kSigns.find(c); sign != std::string_view::npos) {
            AddSign(kSignKinds[sign]);
        } else if (c == '#') {
            // In "accent: #F2A33A" the colon has opened a value and a word part follows, so it is
            // a colour. In "accent: # note" the blank makes it a comment.
            const bool isColor = _isInValue && _at + 1 < _text.size() && IsWordPart(_text[_at + 1]);
            isColor ? Add(Kind::Color, 1 + WordLength(_at + 1)) : Add(Kind::Comment, LengthUntil("\r\n"));
        } else if (c == '"') {
            AddText();
        } else if (c == '$') {
            Add(Kind::Named, 1 + WordLength(_at + 1));
        } else if (const size_t length = WordLength(_at)) {
            Add(Kind::Word, length);
        } else {
            _faults.Add(_line, "'" + std::string(1, c) + "' means nothing here; texts stand in \"quotes\"");
            _at += LengthUntil("\n");
        }
    }

    void Add(Kind kind, size_t length) {
        _tokens.push_back({kind, _text.substr(_at, length), _line});
        _at += length;
    }

    /// Keeps track of where values stand: only there does # begin a colour.
    void AddSign(Kind kind) {
        Add(kind, 1);
        if (kind == Kind::OpenBlock || kind == Kind::OpenList)
            _open.push_back(kind);
        else if ((kind == Kind::CloseBlock || kind == Kind::CloseList) && !_open.empty())
            _open.pop_back();
        _isInValue = kind == Kind::Colon || IsInList();
    }

    void AddText() {
        size_t end = _at + 1;
        // An escaped quote or backslash is passed in one step of two, so it can't end the text. A
        // line end does, which keeps a missing quote from swallowing the rest of the file.
        while (end < _text.size() && _text[end] != '"' && _text[end] != '\n')
            end += _text.substr(end, 2) == "\\\"" || _text.substr(end, 2) == "\\\\" ? 2 : 1;
        const bool isClosed = end < _text.size() && _text[end] == '"';
        if (!isClosed)
            _faults.Add(_line, "the text has no closing \"");
        Add(Kind::Text, std::min(end + isClosed, _text.size()) - _at);
    }

    bool IsInList() const { return !_open.empty() && _open.back() == Kind::OpenList; }

    size_t WordLength(size_t from) const {
        size_t end = from;
        while (end < _text.size() && IsWordPart(_text[end]))
            ++end;
        return end - from;
    }

    size_t LengthUntil(const char* stops) const {
        // Without a stop the search gives npos, which min turns into the rest of the text.
        return std::min(_text.find_first_of(stops, _at), _text.size()) - _at;
    }

    std::string_view _text;
    Faults& _faults;
    std::vector<Token> _tokens;
    std::vector<Kind> _open;
    size_t _at = 0;
    int _line = 1;
    bool _isInValue = false;
};

} // namespace

std::vector<Token> Tokenize(std::string_view text, Faults& faults) { return Tokenizer(text, faults).Run(); }

} // namespace Engine
