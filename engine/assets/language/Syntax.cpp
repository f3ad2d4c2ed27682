/*
 * Builds a tree of statements and values from a file's tokens by recursive descent. Comments are
 * dropped and the bracket depth is checked first; then the parser's methods walk the tokens with
 * one shared position. Statements hold values and blocks, which hold statements again. Each
 * statement is parsed within a fault collector, and when it fails, the position returns to its
 * start and the statement is skipped as a whole, so one bad line doesn't cost its neighbours.
 * Names and sources in the tree are views, so the text must outlive it.
 */
#include "engine/assets/language/Syntax.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <iterator>
#include <string>
#include <utility>

namespace Engine {
namespace {

using Kind = Token::Kind;

/// The parser calls itself for each open bracket.
constexpr int kMaxDepth = 100;

// The source of a line end is a bare newline and that of the file's end is empty, so both get
// words instead.
std::string Quoted(const Token& token) {
    if (token.kind == Kind::LineEnd || token.kind == Kind::End)
        return "the line's end";
    return "'" + std::string(token.source) + "'";
}

class Parser {
public:
    Parser(std::vector<Token> tokens, Faults& faults) : _tokens(std::move(tokens)), _faults(faults) {}

    std::vector<Statement> ParseFile() {
        auto statements = ParseStatements();
        // ParseStatements stops at a "}" without taking it. Here no block owns it, so it is
        // reported and reading goes on: "a {} } b {}" keeps both a and b.
        while (Peek().kind == Kind::CloseBlock) {
            _faults.Add(Take().line, "this } closes nothing");
            auto more = ParseStatements();
            std::move(more.begin(), more.end(), std::back_inserter(statements));
        }
        return statements;
    }

private:
    // Looking past the list gives its last token, which is an End by the promise of Tokenize. That
    // is why the methods need no bounds checks.
    const Token& Peek(size_t ahead = 0) const { return _tokens[std::min(_at + ahead, _tokens.size() - 1)]; }
    // Stays on the last token: taking the End again returns the End.
    const Token& Take() { return _tokens[_at + 1 < _tokens.size() ? _at++ : _at]; }
    bool TakeIf(Kind kind) {
        const bool isThere = Peek().kind == kind;
        if (isThere)
            Take();
        return isThere;
    }
    const Token& Expect(Kind kind, const std::string& what) {
        if (Peek().kind != kind)
            throw FormatException("here should stand " + what + ", not " + Quoted(Peek()));
        return Take();
    }

    /// Up to the "}" that closes the block, or the file's end.
    std::vector<Statement> ParseStatements() {
        std::vector<Statement> statements;
        for (;;) {
            while (TakeIf(Kind::LineEnd) || TakeIf(Kind::Comma))
                continue;
            if (Peek().kind == Kind::CloseBlock || Peek().kind == Kind::End) {
                ReportTwins(statements);
                return statements;
            }
            const size_t start = _at;
            // Collect keeps the error to itself, so this flag tells whether the statement got
            // through.
            bool isWhole = false;
            _faults.Collect(Peek().line, [&] {
                Statement statement = ParseStatement();
                // A comma, a "}" or the file's end may follow directly. They are not taken here,
                // since the loop or the enclosing block deals with them; thus "{ a: 1, b: 2 }"
                // fits on one line.
                if (Peek().kind != Kind::CloseBlock && Peek().kind != Kind::Comma && Peek().kind != Kind::End)
                    Expect(Kind::LineEnd, "a new line");
                statements.push_back(std::move(statement));
                isWhole = true;
            });
            if (!isWhole)
                SkipStatement(start);
        }
    }

    /// Properties, exports and objects of one block have names of their own; a component class may stand there twice.
    void ReportTwins(const std::vector<Statement>& statements) {
        // "object title" and "use title" in one block count as twins.
        const auto family = [](const Statement& statement) {
            return statement.kind == Statement::Kind::Use ? Statement::Kind::Object : statement.kind;
        };
        for (auto twin = statements.begin(); twin != statements.end(); ++twin) {
            const auto isSame = [&](const Statement& other) {
                return other.name == twin->name && family(other) == family(*twin);
            };
            // Only earlier statements are searched, so the fault lands on the later twin. Both
            // stay in the tree.
            if (twin->kind != Statement::Kind::Component && std::any_of(statements.begin(), twin, isSame))
                _faults.Add(twin->line, "there is a '" + std::string(twin->name) + "' already");
        }
    }

    Statement ParseStatement() {
        if (Peek().kind == Kind::OpenBlock)
            throw FormatException("a { stands at the end of the line it belongs to");
        // The reference stays good while more tokens are taken, because the list doesn't change
        // during parsing.
        const Token& name = Expect(Kind::Word, "a name");
        Statement statement{Statement::Kind::Component, name.line, name.source, {}, {}, {}};
        // Tested before the special words, so "object: 3" is a property named object.
        if (TakeIf(Kind::Colon)) {
            statement.kind = Statement::Kind::Property;
            statement.value = ParseValue();
            return statement;
        }
        if (name.source == "export") {
            statement.kind = Statement::Kind::Export;
            statement.name = Expect(Kind::Word, "the name to export").source;
            Expect(Kind::Equals, "=");
            statement.source = Expect(Kind::Word, "the path of a field or part").source;
            return statement;
        }
        if (name.source == "object" || name.source == "use") {
            statement.kind = name.source == "use" ? Statement::Kind::Use : Statement::Kind::Object;
            statement.name = Expect(Kind::Word, "the object's name").source;
        }
        if (statement.kind == Statement::Kind::Use)
            statement.source = Unquoted(Expect(Kind::Text, "the template in \"quotes\""));
        // The body may be left out. A value right behind a component's name, as in "size 3",
        // points to a forgotten colon and gets a message of its own.
        if (Peek().kind == Kind::OpenBlock)
            statement.body = ParseBlock();
        else if (statement.kind == Statement::Kind::Component && IsValuePart(Peek()))
            throw FormatException("behind '" + std::string(name.source) + "' should stand : or {, not " +
                                  Quoted(Peek()) + DidYouMean(name.source, {"object", "use", "export"}));
        return statement;
    }

    std::vector<Statement> ParseBlock() {
        // Kept for the fault: if the "}" is missing, reading has already reached the file's end.
        const int line = Take().line;
        auto statements = ParseStatements();
        if (!TakeIf(Kind::CloseBlock))
            _faults.Add(line, "this { is never closed");
        return statements;
    }

    Value ParseValue() {
        Value value;
        value.line = Peek().line;
        // Parts run on until a comma, a bracket or a line end, so "[1 2, 3]" has two items, the
        // first with two parts.
        while (IsValuePart(Peek()))
            value.parts.push_back(Take());
        // One part may stand before the "{" as a class name. In a property with two parts the
        // bracket is left alone, and the check for a new line then refuses it.
        if (Peek().kind == Kind::OpenBlock && value.parts.size() <= 1) {
            value.shape = Value::Shape::Group;
            value.members = ParseBlock();
        } else if (Peek().kind == Kind::OpenList && value.parts.empty()) {
            value.shape = Value::Shape::List;
            value.items = ParseList();
        } else if (value.parts.empty()) {
            throw FormatException("here should stand a value, not " + Quoted(Peek()));
        }
        return value;
    }

    std::vector<Value> ParseList() {
        const int line = Take().line;
        std::vector<Value> items;
        for (;;) {
            while (TakeIf(Kind::LineEnd) || TakeIf(Kind::Comma))
                continue;
            if (TakeIf(Kind::CloseList))
                return items;
            // A "}" also ends an open list. It is not taken, so it can still close the block
            // around it.
            if (Peek().kind == Kind::End || Peek().kind == Kind::CloseBlock) {
                _faults.Add(line, "this [ is never closed");
                return items;
            }
            // A bad item throws out of the list, and the whole statement is dropped with it.
            items.push_back(ParseValue());
        }
    }

    /// After a fault: goes on behind the statement's line and the blocks that begin on it.
    void SkipStatement(size_t start) {
        int depth = 0;
        // Starts over from the first token, because the fault may lie deep inside brackets whose
        // depth is not known at that point.
        for (_at = start;; Take()) {
            const Kind kind = Peek().kind;
            // A "}" at depth 0 belongs to the block around and must stay. The statement's first
            // token is none of these three kinds, so each skip moves on by at least one token and
            // the caller's loop can't hang.
            if (kind == Kind::End || (depth == 0 && (kind == Kind::LineEnd || kind == Kind::CloseBlock)))
                return;
            if (kind == Kind::OpenBlock || kind == Kind::OpenList)
                ++depth;
            else if (depth > 0 && (kind == Kind::CloseBlock || kind == Kind::CloseList))
                --depth;
        }
    }

    static bool IsValuePart(const Token& token) {
        return token.kind == Kind::Word || token.kind == Kind::Text || token.kind == Kind::Color ||
               token.kind == Kind::Named;
    }

    // The result is a view into the text, so escapes stay as they are written.
    static std::string_view Unquoted(const Token& token) { return token.source.substr(1, token.source.size() - 2); }

    std::vector<Token> _tokens;
    Faults& _faults;
    size_t _at = 0;
};

} // namespace

std::vector<Statement> ParseSyntax(std::string_view text, Faults& faults) {
    auto tokens = Tokenize(text, faults);
    std::erase_if(tokens, [](const Token& token) { return token.kind == Kind::Comment; });
    int depth = 0;
    for (const Token& token : tokens) {
        // Surplus closing brackets stop at zero. If they counted below it, they would let as many
        // more brackets open beyond the limit.
        if (token.kind == Kind::CloseBlock || token.kind == Kind::CloseList)
            depth = std::max(0, depth - 1);
        // Only opening brackets reach the increment. A hundred open ones pass; the next one gives
        // an empty tree before any recursion starts.
        if ((token.kind == Kind::OpenBlock || token.kind == Kind::OpenList) && ++depth > kMaxDepth) {
            faults.Add(token.line, "too many brackets are open");
            return {};
        }
    }
    return Parser(std::move(tokens), faults).ParseFile();
}

} // namespace Engine
