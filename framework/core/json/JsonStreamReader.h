#pragma once

// Reads JSON text token by token, strictly by the standard. Malformed text is a `JsonException` that names the place.

#include "framework/core/json/StreamReader.h"

#include <string>

namespace Brindle::Json {

class JsonStreamReader final : public StreamReader {
public:
    static constexpr int kMaxDepth = 64;

    /// The text must outlive the reader. It is UTF-8 unless it begins with another encoding's byte-order mark.
    explicit JsonStreamReader(std::string_view text);
    JsonStreamReader(const JsonStreamReader&) = delete;
    JsonStreamReader& operator=(const JsonStreamReader&) = delete;

    bool Read() override;

private:
    /// What may come next.
    enum class Expected { Root, Value, FirstItem, FirstName, SeparatorOrEnd };

    bool ReadEnd();
    bool ReadName();
    bool ReadValue();
    bool ReadNumber();
    bool ReadLiteral(std::string_view literal, StreamToken token, StreamValue value);
    bool Open(StreamToken token);
    bool Close(StreamToken token);

    std::string_view ReadString();
    void DecodeRestOfString();
    void DecodeEscape();
    char32_t DecodeCodeUnit();

    void SkipWhiteSpace();
    bool IsInObject() const { return _depth > 0 && (_objects >> (_depth - 1) & 1) != 0; }
    bool At(char c) const { return _at != _end && *_at == c; }
    [[noreturn]] void Fail(const std::string& problem) const;

    std::string _converted;
    const char* _begin;
    const char* _at;
    const char* _end;

    Expected _expected = Expected::Root;
    int _depth = 0;
    /// One bit per open container, set for objects.
    std::uint64_t _objects = 0;
    /// The current text, when it isn't a plain piece of the document.
    std::string _decoded;
};

} // namespace Brindle::Json
