/*
 * Turns JSON text into a stream of tokens, one for each `Read`, without building a tree. `Read`
 * skips white space and lets `_expected` decide what may stand at `_at`; the methods for names,
 * values and brackets consume their piece, set `_token` and the next expectation, and set `_value`
 * where there is one. `Open` and `Close` keep the nesting in `_depth` and `_objects`, which tell
 * after a comma whether a name or a value follows. Strings are views into the document until
 * something in them needs decoding; then they are views of `_decoded`, which the next decoded
 * string overwrites.
 */
#include "framework/core/json/JsonStreamReader.h"

#include "framework/core/json/Utf8.h"

#include "engine/base/Exception.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <cstdlib>
#include <utility>

namespace Brindle::Json {
namespace {

constexpr std::string_view kUtf8Mark = "\xEF\xBB\xBF";

/// Characters that stand for themselves inside a JSON string, one byte each.
constexpr auto kIsPlain = [] {
    // Bytes from 0x80 on stay false, so that `ReadString` has their UTF-8 sequences checked
    // instead of skipping them.
    std::array<bool, 256> isPlain{};
    for (int c = 0x20; c < 0x80; ++c)
        isPlain[static_cast<size_t>(c)] = c != '"' && c != '\\';
    return isPlain;
}();

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

const char* SkipDigits(const char* at, const char* end) {
    while (at != end && IsDigit(*at))
        ++at;
    return at;
}

// The cast matters where `char` is signed: a byte such as 0xC3 would otherwise be a negative
// index.
const char* SkipPlain(const char* at, const char* end) {
    while (at != end && kIsPlain[static_cast<unsigned char>(*at)])
        ++at;
    return at;
}

} // namespace

// An empty `_converted` means that the caller's text is read in place, less its UTF-8 mark.
// Otherwise all three pointers lead into `_converted`, which must then not change while the reader
// is in use.
JsonStreamReader::JsonStreamReader(std::string_view text) : _converted(Utf8FromMarked(text)) {
    if (!_converted.empty())
        text = _converted;
    else if (text.starts_with(kUtf8Mark))
        text.remove_prefix(kUtf8Mark.size());
    _begin = _at = text.data();
    _end = _begin + text.size();
}

bool JsonStreamReader::Read() {
    SkipWhiteSpace();
    // A value has just ended. At depth 0 it was the whole document; inside a container only a
    // comma or the matching bracket may follow.
    if (_expected == Expected::SeparatorOrEnd) {
        if (_depth == 0)
            return ReadEnd();
        if (At(','))
            ++_at;
        else if (At(IsInObject() ? '}' : ']'))
            return Close(IsInObject() ? StreamToken::ObjectEnd : StreamToken::ArrayEnd);
        else
            Fail("Expected ',' or the end of the container");
        SkipWhiteSpace();
        // A closing bracket isn't accepted here, which is what rejects the trailing comma of
        // `[1,]` and `{"a":1,}`.
        return IsInObject() ? ReadName() : ReadValue();
    }
    // Text that is empty or only white space is no error: the first `Read` just returns false.
    if (_at == _end && _expected == Expected::Root)
        return ReadEnd();
    if (_expected == Expected::FirstName)
        return At('}') ? Close(StreamToken::ObjectEnd) : ReadName();
    if (_expected == Expected::FirstItem && At(']'))
        return Close(StreamToken::ArrayEnd);
    return ReadValue();
}

bool JsonStreamReader::ReadEnd() {
    if (_at != _end)
        Fail("Unexpected text after the document");
    _token = StreamToken::None;
    _value = {};
    return false;
}

bool JsonStreamReader::ReadName() {
    if (!At('"'))
        Fail("Expected a member's name");
    // The colon is consumed along with the name, so the next `Read` starts right at the member's
    // value.
    _value = ReadString();
    SkipWhiteSpace();
    if (!At(':'))
        Fail("Expected ':' after a member's name");
    ++_at;
    _token = StreamToken::PropertyName;
    _expected = Expected::Value;
    return true;
}

bool JsonStreamReader::ReadValue() {
    if (_at == _end)
        Fail("Unexpected end of the document");
    switch (*_at) {
    case '{':
        return Open(StreamToken::ObjectStart);
    case '[':
        return Open(StreamToken::ArrayStart);
    case '"':
        _value = ReadString();
        _token = StreamToken::String;
        _expected = Expected::SeparatorOrEnd;
        return true;
    case 't':
        return ReadLiteral("true", StreamToken::Boolean, true);
    case 'f':
        return ReadLiteral("false", StreamToken::Boolean, false);
    case 'n':
        return ReadLiteral("null", StreamToken::Null, {});
    default:
        // Whatever begins no other value ends up here too, and fails there for want of a digit.
        return ReadNumber();
    }
}

// Only the beginning is compared. In `truex` the literal is accepted, and the next `Read` fails at
// the `x`.
bool JsonStreamReader::ReadLiteral(std::string_view literal, StreamToken token, StreamValue value) {
    if (!std::string_view(_at, _end).starts_with(literal))
        Fail("Unexpected character");
    _at += literal.size();
    _token = token;
    _value = value;
    _expected = Expected::SeparatorOrEnd;
    return true;
}

bool JsonStreamReader::ReadNumber() {
    const char* const begin = _at;
    const char* const digits = At('-') ? begin + 1 : begin;
    const char* end = SkipDigits(digits, _end);
    // `-` and `x` have no digits at all, `01` has one too many; `0`, `-0` and `0.5` pass.
    if (end == digits || (*digits == '0' && end - digits > 1))
        Fail(end == digits ? "Unexpected character" : "Numbers don't begin with 0");

    bool isWhole = true;
    // Serves both the fraction and the exponent. Each needs at least one digit, so `1.` and `1e+`
    // fail, and either one makes the number a double, even `1e2`.
    const auto skipPart = [&](const char* at) {
        end = SkipDigits(at, _end);
        isWhole = false;
        if (end == at)
            Fail("A number ends too early");
    };
    if (end != _end && *end == '.')
        skipPart(end + 1);
    if (end != _end && (*end == 'e' || *end == 'E'))
        skipPart(end + 1 != _end && (end[1] == '+' || end[1] == '-') ? end + 2 : end + 1);

    std::int64_t whole = 0;
    // `from_chars` leaves its output alone when the number doesn't fit. For `1e-400` the check
    // below finds a size under 1 and this 0 stands; `1e400` is at least 1 and fails, as does a
    // whole number beyond 64 bits.
    double real = 0;
    const auto error = isWhole ? std::from_chars(begin, end, whole).ec : std::from_chars(begin, end, real).ec;
    // What is too small for a double is 0.
    if (error != std::errc() && (isWhole || std::abs(std::strtold(std::string(begin, end).c_str(), nullptr)) >= 1))
        Fail("The number is out of range");

    if (!isWhole) {
        _token = StreamToken::Double;
        _value = real;
    } else if (std::in_range<std::int32_t>(whole)) {
        _token = StreamToken::Int;
        _value = static_cast<std::int32_t>(whole);
    } else {
        _token = StreamToken::Long;
        _value = whole;
    }
    // Moved only now, so that each failure above names the place where the number begins.
    _at = end;
    _expected = Expected::SeparatorOrEnd;
    return true;
}

bool JsonStreamReader::Open(StreamToken token) {
    // `_objects` has 64 bits, one per level. A 65th level would shift by the full width, which is
    // undefined.
    if (_depth == kMaxDepth)
        Fail("Nested deeper than " + std::to_string(kMaxDepth) + " levels");
    const bool isObject = token == StreamToken::ObjectStart;
    const std::uint64_t bit = std::uint64_t{1} << _depth++;
    // The bit must be cleared for arrays because `Close` leaves it as it was: in `[{},[1` the
    // object set bit 1, and the second array uses that bit again.
    _objects = isObject ? _objects | bit : _objects & ~bit;
    ++_at;
    _token = token;
    _expected = isObject ? Expected::FirstName : Expected::FirstItem;
    return true;
}

// The callers have already matched the bracket. With `_depth` lowered, `IsInObject` speaks of the
// parent again.
bool JsonStreamReader::Close(StreamToken token) {
    --_depth;
    ++_at;
    _token = token;
    _expected = Expected::SeparatorOrEnd;
    return true;
}

// Starts at the opening quote and ends behind the closing one. A string without escapes or
// malformed bytes is returned as a view of the document, without a copy.
std::string_view JsonStreamReader::ReadString() {
    const char* const begin = ++_at;
    for (;;) {
        _at = SkipPlain(_at, _end);
        if (At('"'))
            return {begin, _at++};
        // Valid sequences of several bytes stay part of the view. The end of the text, a
        // backslash, a control character or a malformed byte leaves the loop, and decoding goes on
        // from there.
        const size_t length = _at == _end || *_at == '\\' ? 0 : Utf8Length(_at, _end);
        if (length < 2)
            break;
        _at += length;
    }
    _decoded.assign(begin, _at);
    DecodeRestOfString();
    return _decoded;
}

void JsonStreamReader::DecodeRestOfString() {
    for (;;) {
        const char* const plain = SkipPlain(_at, _end);
        _decoded.append(_at, plain);
        _at = plain;
        if (At('"'))
            break;
        if (_at == _end)
            Fail("Unexpected end of the document");
        const auto character = static_cast<unsigned char>(*_at);
        if (character < 0x20)
            Fail("Unexpected control character");
        if (character == '\\') {
            DecodeEscape();
        } else if (const size_t length = Utf8Length(_at, _end)) {
            _decoded.append(_at, length);
            _at += length;
        } else {
            // One bad byte is replaced at a time, so a valid character right behind it is still
            // recognised.
            AppendUtf8(_decoded, kReplacementCharacter);
            ++_at;
        }
    }
    ++_at;
}

void JsonStreamReader::DecodeEscape() {
    // The two strings run in parallel: `n` is at index 5 in the first, the line feed at index 5 in
    // the second.
    static constexpr std::string_view kLetters = "\"\\/bfnrt";
    static constexpr std::string_view kMeanings = "\"\\/\b\f\n\r\t";
    ++_at;
    if (At('u')) {
        char32_t unit = DecodeCodeUnit();
        if (IsHighSurrogate(unit) && std::string_view(_at, _end).starts_with("\\u")) {
            const char* const next = _at++;
            const char32_t low = DecodeCodeUnit();
            if (IsLowSurrogate(low))
                unit = JoinSurrogates(unit, low);
            else
                _at = next;
        }
        AppendUtf8(_decoded, unit);
        return;
    }
    const size_t letter = _at == _end ? std::string_view::npos : kLetters.find(*_at);
    if (letter == std::string_view::npos)
        Fail("Unknown escape sequence");
    _decoded += kMeanings[letter];
    ++_at;
}

/// Reads "uXXXX".
char32_t JsonStreamReader::DecodeCodeUnit() {
    ++_at;
    // The range stops at the end of the text. With fewer than four hexadecimal digits,
    // `from_chars` stops before `_at + 4`, and the check fails.
    const char* const end = _end - _at < 4 ? _end : _at + 4;
    std::uint16_t unit = 0;
    if (std::from_chars(_at, end, unit, 16).ptr != _at + 4)
        Fail("Expected four hexadecimal digits");
    _at += 4;
    return unit;
}

void JsonStreamReader::SkipWhiteSpace() {
    while (_at != _end && (*_at == ' ' || *_at == '\n' || *_at == '\r' || *_at == '\t'))
        ++_at;
}

void JsonStreamReader::Fail(const std::string& problem) const {
    const std::string_view before(_begin, _at);
    const auto line = std::ranges::count(before, '\n') + 1;
    const size_t column = before.size() - (before.rfind('\n') + 1) + 1;
    throw JsonException(problem + " at line " + std::to_string(line) + ", column " + std::to_string(column) + ".");
}

} // namespace Brindle::Json
