#pragma once

// Writes JSON text value by value, always in the same form: files, messages and comparisons rely on each character.
//
//     std::string text;
//     JsonWriter writer(text);
//     writer.BeginObject();
//     writer.Name("gold");
//     writer.Integer(150);
//     writer.EndObject();

#include "framework/Forward.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace Brindle::Json {

enum class JsonLayout { Compact, Indented };

class JsonWriter {
public:
    /// Appends to `text`, which must outlive the writer.
    explicit JsonWriter(std::string& text, JsonLayout layout = JsonLayout::Compact)
        : _text(text), _isIndented(layout == JsonLayout::Indented) {}

    void BeginObject() { Begin('{'); }
    void EndObject() { End('}'); }
    void BeginArray() { Begin('['); }
    void EndArray() { End(']'); }
    /// The next value is this member's.
    void Name(std::string_view name);

    void Null();
    void Boolean(bool value);
    void Integer(std::int64_t value);
    void Float(float value);
    void Double(double value);
    void Text(std::string_view value);
    /// A number's digits as they are, with ".0" when they are whole.
    void Decimal(std::string_view digits);

private:
    void Begin(char bracket);
    void End(char bracket);
    void BeginItem();
    void BeginLine();
    template <class T>
    void Real(T value);

    std::string& _text;
    const bool _isIndented;
    int _depth = 0;
    bool _isFirst = true;
    bool _isAfterName = false;
};

/// `value` in quotes and escaped.
void AppendQuoted(std::string& text, std::string_view value);

} // namespace Brindle::Json
