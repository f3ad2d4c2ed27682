/*
 * Moves a reader past whole elements and converts its current value to the type a caller asks for.
 * The two skipping functions advance the reader, while the getters only look at the current token
 * and can be repeated until the next read. A number that isn't stored in the wanted type goes
 * through the text that `GetStringValue` makes of it.
 */
#include "framework/core/json/StreamReaderExtensions.h"

#include "framework/core/utils/Numbers.h"

namespace Brindle::Json {
namespace {

struct ToText {
    std::string operator()(std::monostate) const { return {}; }
    std::string operator()(std::string_view text) const { return std::string(text); }
    std::string operator()(bool truth) const { return truth ? "True" : "False"; }
    std::string operator()(double number) const { return NumberText(number); }
    std::string operator()(std::integral auto number) const { return std::to_string(number); }
};

// An Int token 5 asked for as 64 bits doesn't match `T`, so it becomes "5" and is parsed; what
// `ParseNumber` rejects becomes the default.
template <class T>
T GetNumber(const StreamReader& reader, T defaultValue) {
    // Through its text a double would lose digits.
    if (const T* exact = std::get_if<T>(&reader.Value()))
        return *exact;
    return ParseNumber<T>(GetStringValue(reader)).value_or(defaultValue);
}

} // namespace

void SkipElement(StreamReader& reader) {
    // Over `[1,{}]` the depth runs 1, 1, 2, 1, 0 and the loop stops on the closing bracket. A
    // plain value or a property name leaves it at 0, so nothing is read.
    int depth = 0;
    do {
        const StreamToken token = reader.Token();
        if (token == StreamToken::ObjectStart || token == StreamToken::ArrayStart)
            ++depth;
        else if (token == StreamToken::ObjectEnd || token == StreamToken::ArrayEnd)
            --depth;
    } while (depth > 0 && reader.Read());
}

void SkipToObjectEnd(StreamReader& reader) {
    // Nested objects are skipped whole, or their end would pass for the end of the outer one.
    while (reader.Read() && reader.Token() != StreamToken::ObjectEnd)
        SkipElement(reader);
}

std::int32_t GetIntValue(const StreamReader& reader, std::int32_t defaultValue) {
    return GetNumber(reader, defaultValue);
}

std::int64_t GetLongValue(const StreamReader& reader, std::int64_t defaultValue) {
    return GetNumber(reader, defaultValue);
}

float GetFloatValue(const StreamReader& reader, float defaultValue) {
    // `StreamValue` has no float alternative, so the value is fetched as a double and narrowed.
    return static_cast<float>(GetDoubleValue(reader, static_cast<double>(defaultValue)));
}

double GetDoubleValue(const StreamReader& reader, double defaultValue) { return GetNumber(reader, defaultValue); }

bool GetBoolValue(const StreamReader& reader) {
    const bool* truth = std::get_if<bool>(&reader.Value());
    return truth && *truth;
}

std::string GetStringValue(const StreamReader& reader) { return std::visit(ToText(), reader.Value()); }

} // namespace Brindle::Json
