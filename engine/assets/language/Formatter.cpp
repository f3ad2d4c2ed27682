/*
 * Lays out a text anew from its tokens. Format first parses the text and gives up on faults; then
 * Formatter turns the tokens into lines with a depth, decides where blank lines go, and writes
 * them out. AddLines, AddEntry and AddWithBody call each other for nested bodies and share the
 * position `_at`, which each of them leaves behind what it has consumed.
 */
#include "engine/assets/language/Formatter.h"

#include "engine/assets/language/Syntax.h"

#include <algorithm>
#include <vector>

namespace Engine {
namespace {

using Kind = Token::Kind;

constexpr size_t kIndent = 4;
constexpr size_t kColumns = 120;

bool Opens(const Token& token) { return token.kind == Kind::OpenBlock || token.kind == Kind::OpenList; }
bool Closes(const Token& token) { return token.kind == Kind::CloseBlock || token.kind == Kind::CloseList; }

// Relies on brackets that match and on an End token at the close: the loops below have no other
// bound.
class Formatter {
public:
    explicit Formatter(std::vector<Token> tokens) : _tokens(std::move(tokens)) {}

    std::string Run() {
        AddLines(0, false);
        SeparateBlocks();
        std::string text;
        for (size_t i = 0; i < _lines.size(); ++i) {
            const Line& line = _lines[i];
            // However many blank lines the source had, one is left, and none at the top of the
            // file or just inside a bracket.
            if (line.hasBlankBefore && i > 0 && !_lines[i - 1].opens && !line.closes)
                text += '\n';
            text.append(line.depth * kIndent, ' ').append(line.text).append("\n");
        }
        return text;
    }

private:
    struct Line {
        size_t depth;
        std::string text;
        bool hasBlankBefore;
        bool isComment = false;
        bool isBlock = false; // an object, or a component with a body: stands between blank lines
        bool opens = false;
        bool closes = false;
    };

    const Token& Peek() const { return _tokens[_at]; }

    /// The statements of a block or the items of a list, up to its end.
    void AddLines(size_t depth, bool isInList) {
        for (;;) {
            size_t lineEnds = 0;
            // Two line ends in a row mean a blank line in the source. Commas are dropped here, so
            // list items on lines of their own stand without them.
            for (; Peek().kind == Kind::LineEnd || Peek().kind == Kind::Comma; ++_at)
                lineEnds += Peek().kind == Kind::LineEnd;
            if (Closes(Peek()) || Peek().kind == Kind::End)
                return;
            Line line{depth, {}, lineEnds > 1};
            if (Peek().kind == Kind::Comment) {
                line.text = CommentText();
                line.isComment = true;
                _lines.push_back(std::move(line));
            } else {
                AddEntry(std::move(line), isInList);
            }
        }
    }

    /// One statement or item: on one line, or with a body on lines of its own.
    void AddEntry(Line line, bool isInList) {
        const size_t start = _at;
        // With a colon behind it, "use" or "object" is the name of a property and not the start of
        // a block.
        const bool isObject =
            (Peek().source == "object" || Peek().source == "use") && _tokens[_at + 1].kind != Kind::Colon;
        // A value is an item of a list or what stands behind a colon. Only a value may keep its
        // brackets on one line; the body of an object or component is broken up even when it is
        // short.
        bool isValue = isInList;
        // This depends on the order of Token::Kind: Comment and the kinds after it end an entry.
        for (; !Closes(Peek()) && Peek().kind < Kind::Comment && Peek().kind != Kind::Comma; ++_at) {
            isValue |= Peek().kind == Kind::Colon;
            if (!Opens(Peek()))
                continue;
            const size_t close = CloseOf(_at);
            // At depth 2 the indent takes 8 columns, which leaves 112 for the text up to and
            // including the closing bracket. A trailing comment isn't counted.
            const bool fits = line.depth * kIndent + Join(start, close + 1).size() <= kColumns;
            if (!isValue || !IsOnOneLine(_at, close) || !fits) {
                line.isBlock = !isValue;
                return AddWithBody(std::move(line), start, close);
            }
            // The loop's own step then goes past the closing bracket, and the entry may go on
            // behind it.
            _at = close;
        }
        line.text = Join(start, _at);
        line.isBlock = isObject;
        _lines.push_back(std::move(line));
        AddTrailingComment();
    }

    // `_at` is at the opening bracket and `close` is its partner. The closing line takes over
    // isBlock, so that SeparateBlocks can put the blank line behind the whole body.
    void AddWithBody(Line line, size_t start, size_t close) {
        const size_t depth = line.depth;
        const bool isBlock = line.isBlock;
        const bool isList = Peek().kind == Kind::OpenList;
        const bool isEmpty = std::all_of(_tokens.begin() + static_cast<std::ptrdiff_t>(_at) + 1,
                                         _tokens.begin() + static_cast<std::ptrdiff_t>(close),
                                         [](const Token& token) { return token.kind == Kind::LineEnd; });
        if (isEmpty && isBlock) { // a body without content says nothing
            line.text = Join(start, _at);
            _lines.push_back(std::move(line));
        } else {
            // Stepping past the bracket here takes it into the text and leaves `_at` at the first
            // token of the body.
            line.text = Join(start, ++_at);
            line.opens = true;
            _lines.push_back(std::move(line));
            AddTrailingComment();
            AddLines(depth + 1, isList);
            _lines.push_back({.depth = depth,
                              .text = isList ? "]" : "}",
                              .hasBlankBefore = false,
                              .isBlock = isBlock,
                              .closes = true});
        }
        _at = close + 1;
        AddTrailingComment();
    }

    // The comma goes first because a comment may stand behind it. A comment on the next line isn't
    // taken, as a LineEnd token comes before it.
    void AddTrailingComment() {
        if (Peek().kind == Kind::Comma)
            ++_at;
        if (Peek().kind == Kind::Comment)
            _lines.back().text += "  " + CommentText();
    }

    std::string CommentText() {
        const std::string_view source = _tokens[_at++].source;
        return std::string(source.substr(0, source.find_last_not_of(" \t") + 1));
    }

    // Blocks and lists are counted together, so `open` must be the position of an opening bracket;
    // the count is back at 0 at its partner.
    size_t CloseOf(size_t open) const {
        size_t depth = 0;
        for (size_t i = open;; ++i) {
            depth += Opens(_tokens[i]);
            depth -= Closes(_tokens[i]);
            if (depth == 0)
                return i;
        }
    }

    bool IsOnOneLine(size_t open, size_t close) const {
        return std::none_of(_tokens.begin() + static_cast<std::ptrdiff_t>(open),
                            _tokens.begin() + static_cast<std::ptrdiff_t>(close),
                            [](const Token& token) { return token.kind == Kind::LineEnd; });
    }

    // Puts one space between tokens except where `isTight` says otherwise: "size", ":", "[", "1",
    // ",", "2", "]" become "size: [1, 2]", while braces keep a space inside.
    std::string Join(size_t from, size_t to) const {
        std::string text;
        for (size_t i = from; i < to; ++i) {
            const Kind kind = _tokens[i].kind;
            const Kind before = i > from ? _tokens[i - 1].kind : Kind::LineEnd;
            const bool isOperation = before == Kind::Text && _tokens[i].source.starts_with('.');
            const bool isTight = kind == Kind::Colon || kind == Kind::Comma || kind == Kind::CloseList ||
                                 before == Kind::OpenList || isOperation;
            if (i > from && !isTight)
                text += ' ';
            text += _tokens[i].source;
        }
        return text;
    }

    /// A blank line before and behind every block; comments stay with what they stand above.
    void SeparateBlocks() {
        for (size_t i = 0; i < _lines.size(); ++i) {
            if (!_lines[i].isBlock)
                continue;
            // Behind an opening line comes its own body, so the blank line waits for the closing
            // one.
            if (i + 1 < _lines.size() && !_lines[i].opens)
                _lines[i + 1].hasBlankBefore = true;
            size_t first = i;
            // Climbs over the comments directly above the block and stops at a blank line. With
            // "size: 1", a comment and an object in a row, the blank line goes above the comment.
            while (first > 0 && _lines[first - 1].isComment && !_lines[first].hasBlankBefore)
                --first;
            if (!_lines[i].closes)
                _lines[first].hasBlankBefore = true;
        }
    }

    std::vector<Token> _tokens;
    std::vector<Line> _lines;
    size_t _at = 0;
};

} // namespace

std::optional<std::string> Format(const std::string& file, std::string_view text) {
    Faults faults(file);
    // Only the faults matter here; the layout is made from the tokens, which still hold the
    // comments.
    ParseSyntax(text, faults);
    faults.Log();
    if (!faults.IsEmpty())
        return std::nullopt;
    return Formatter(Tokenize(text, faults)).Run();
}

} // namespace Engine
