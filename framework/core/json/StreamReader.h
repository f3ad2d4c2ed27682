#pragma once

// A document as a stream of tokens, pulled one by one. What it comes from is the reader's affair.

#include "framework/Forward.h"

#include <cstdint>
#include <string_view>
#include <variant>

namespace Brindle::Json {

enum class StreamToken : std::int32_t {
    None = 0,
    ObjectStart = 1,
    PropertyName = 2,
    ObjectEnd = 3,
    ArrayStart = 4,
    ArrayEnd = 5,
    Int = 6,
    Long = 7,
    Double = 8,
    String = 9,
    Boolean = 10,
    Null = 11,
};

/// What a token carries: nothing, a name or text, a truth value, a number.
using StreamValue = std::variant<std::monostate, std::string_view, bool, std::int32_t, std::int64_t, double>;

class StreamReader {
public:
    virtual ~StreamReader() = default;

    /// Goes to the next token; false at the end of the document.
    virtual bool Read() = 0;

    /// The current token; `None` before the first `Read` and after the end.
    StreamToken Token() const { return _token; }
    /// Texts live until the next `Read`.
    const StreamValue& Value() const { return _value; }

protected:
    StreamToken _token = StreamToken::None;
    StreamValue _value;
};

} // namespace Brindle::Json
