/*
 * Appends JSON text to a string that the caller owns, adding commas, line breaks and indentation
 * by itself. Names, values and opening brackets first pass through `BeginItem`, which decides from
 * `_isFirst` and `_isAfterName` what has to stand before them. `Begin` and `End` keep `_depth`,
 * from which `BeginLine` takes the indentation. The caller has to pair the brackets and to follow
 * each `Name` with one value.
 */
#include "framework/core/json/JsonWriter.h"

#include <algorithm>
#include <array>
#include <charconv>
#include <cmath>
#include <limits>

namespace Brindle::Json {
namespace {

constexpr size_t kIndent = 2;

/// Bytes that need a closer look: escaped characters, and the first bytes of U+0085, U+2028 and U+2029.
constexpr auto kIsSpecial = [] {
    std::array<bool, 256> isSpecial{};
    for (size_t c = 0; c < 0x20; ++c)
        isSpecial[c] = true;
    // The loop variable is unsigned so that '\xC2' and '\xE2' become the indexes 0xC2 and 0xE2
    // even where `char` is signed.
    for (const unsigned char c : {'"', '\\', '\xC2', '\xE2'})
        isSpecial[c] = true;
    return isSpecial;
}();

void AppendControlCharacter(std::string& text, char c) {
    constexpr std::string_view kHex = "0123456789abcdef";
    switch (c) {
    case '\b':
        text += "\\b";
        break;
    case '\f':
        text += "\\f";
        break;
    case '\n':
        text += "\\n";
        break;
    case '\r':
        text += "\\r";
        break;
    case '\t':
        text += "\\t";
        break;
    default:
        text += "\\u00";
        text += kHex[static_cast<size_t>(c) >> 4];
        text += kHex[static_cast<size_t>(c) & 0xF];
    }
}

/// With 7 or 15 significant digits, or as many as it takes to read the same number back. Whole numbers end with ".0".
template <class T>
void AppendExact(std::string& text, T value) {
    constexpr int kDigits = std::is_same_v<T, float> ? 7 : 15;
    constexpr int kExactDigits = std::numeric_limits<T>::max_digits10;
    // Room for the longest form, such as -2.2250738585072014e-308 with its 24 characters.
    char digits[32];
    // Most numbers are of a middle size and have few digits: then the shortest form is the same, and found faster.
    if (const T size = std::abs(value); size >= T{1e-3} && size < T{1e7}) {
        char* const end = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::fixed).ptr;
        // The length includes sign and point, so what passes never has more than `kDigits` digits.
        // The double 0.1 + 0.2 gives 0.30000000000000004, 19 characters, and goes on below.
        if (end - digits <= kDigits) {
            text.append(digits, end);
            if (std::find(digits, end, '.') == end)
                text += ".0";
            return;
        }
    }
    // Adding zero takes the sign from -0.
    const auto write = [&](int count) {
        return std::to_chars(digits, digits + sizeof digits, value + 0, std::chars_format::general, count).ptr;
    };
    char* end = write(kDigits);
    T again = 0;
    // For 0.1 + 0.2, 15 digits give 0.3, which reads back as a different double, so it is written
    // again with 17.
    if (std::from_chars(digits, end, again).ec != std::errc() || again != value)
        end = write(kExactDigits);

    char* const exponent = std::find(digits, end, 'e');
    if (exponent != end)
        *exponent = 'E';
    text.append(digits, end);
    // An exponent already marks the number as a fraction for the reader: 1E+20 stays as it is,
    // while 0 becomes 0.0.
    if (exponent == end && std::find(digits, end, '.') == end)
        text += ".0";
}

/// Appends the special piece that `rest` begins with; gives its length.
size_t AppendSpecial(std::string& text, std::string_view rest) {
    struct LineEnd {
        std::string_view Bytes;
        std::string_view Escaped;
    };
    static constexpr std::array kLineEnds{LineEnd{"\xC2\x85", "\\u0085"}, LineEnd{"\xE2\x80\xA8", "\\u2028"},
                                          LineEnd{"\xE2\x80\xA9", "\\u2029"}};

    const char c = rest[0];
    if (c == '"' || c == '\\') {
        text += '\\';
        text += c;
    } else if (c >= 0 && c < 0x20) {
        AppendControlCharacter(text, c);
    } else {
        // Control characters were told apart by `c >= 0` because these lead bytes are negative
        // where `char` is signed.
        for (const auto& lineEnd : kLineEnds) {
            if (rest.starts_with(lineEnd.Bytes)) {
                text += lineEnd.Escaped;
                return lineEnd.Bytes.size();
            }
        }
        // Some other character that shares the lead byte, such as the euro sign, E2 82 AC. Only
        // the first byte is appended here; the others aren't special and follow with the next
        // plain run.
        text += c;
    }
    return 1;
}

} // namespace

void AppendQuoted(std::string& text, std::string_view value) {
    const auto isSpecial = [](char c) { return kIsSpecial[static_cast<unsigned char>(c)]; };
    text += '"';
    for (;;) {
        const auto special = std::find_if(value.begin(), value.end(), isSpecial);
        // Plain runs are copied in one piece. `AppendSpecial` then takes at least one byte, so the
        // loop always moves on.
        text.append(value.begin(), special);
        if (special == value.end())
            break;
        value.remove_prefix(static_cast<size_t>(special - value.begin()));
        value.remove_prefix(AppendSpecial(text, value));
    }
    text += '"';
}

void JsonWriter::Name(std::string_view name) {
    BeginItem();
    AppendQuoted(_text, name);
    _text += ':';
    if (_isIndented)
        _text += ' ';
    // Makes the next `BeginItem` add nothing, so that the value stays on the name's line without a
    // comma.
    _isAfterName = true;
}

void JsonWriter::Null() {
    BeginItem();
    _text += "null";
}

void JsonWriter::Boolean(bool value) {
    BeginItem();
    _text += value ? "true" : "false";
}

void JsonWriter::Integer(std::int64_t value) {
    BeginItem();
    char digits[24];
    _text.append(digits, std::to_chars(digits, digits + sizeof digits, value).ptr);
}

void JsonWriter::Float(float value) { Real(value); }

void JsonWriter::Double(double value) { Real(value); }

void JsonWriter::Text(std::string_view value) {
    BeginItem();
    AppendQuoted(_text, value);
}

void JsonWriter::Decimal(std::string_view digits) {
    BeginItem();
    _text += digits;
    if (digits.find('.') == std::string_view::npos)
        _text += ".0";
}

void JsonWriter::Begin(char bracket) {
    // Comes before `_depth` changes, since the bracket itself is still an item of the outer
    // container.
    BeginItem();
    _text += bracket;
    ++_depth;
    _isFirst = true;
}

void JsonWriter::End(char bracket) {
    // Lowered first, so that the closing bracket lines up with the line that opened the container.
    --_depth;
    // `_isFirst` is still set when nothing was written inside, which keeps empty containers
    // together as `{}` or `[]`.
    if (_isIndented && !_isFirst)
        BeginLine();
    _text += bracket;
    // For the parent, the closed container is now an item that needs a comma after it.
    _isFirst = false;
}

/// What stands between the last value and the next one.
void JsonWriter::BeginItem() {
    if (_isAfterName) {
        _isAfterName = false;
        return;
    }
    if (!_isFirst)
        _text += ',';
    _isFirst = false;
    // At depth 0 there is no line break, so the text doesn't begin with an empty line.
    if (_isIndented && _depth > 0)
        BeginLine();
}

void JsonWriter::BeginLine() {
    _text += '\n';
    _text.append(static_cast<size_t>(_depth) * kIndent, ' ');
}

template <class T>
void JsonWriter::Real(T value) {
    BeginItem();
    // JSON has no numbers for NaN and the infinities, so they are written as strings.
    if (std::isfinite(value))
        AppendExact(_text, value);
    else
        _text += std::isnan(value) ? "\"NaN\"" : value > 0 ? "\"Infinity\"" : "\"-Infinity\"";
}

} // namespace Brindle::Json
