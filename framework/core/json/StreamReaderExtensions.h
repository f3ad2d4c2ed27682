#pragma once

// What every reader of tokens can do.

#include "framework/core/json/StreamReader.h"

#include <string>

namespace Brindle::Json {

/// Goes to the last token of the element that begins with the current one.
void SkipElement(StreamReader& reader);

/// Goes to the end token of the object that the reader is in.
void SkipToObjectEnd(StreamReader& reader);

/// The current token's value as a number, also when it stands there as text. `defaultValue` for null and what is none.
std::int32_t GetIntValue(const StreamReader& reader, std::int32_t defaultValue = 0);
std::int64_t GetLongValue(const StreamReader& reader, std::int64_t defaultValue = 0);
float GetFloatValue(const StreamReader& reader, float defaultValue = 0);
double GetDoubleValue(const StreamReader& reader, double defaultValue = 0);

/// False for everything but true.
bool GetBoolValue(const StreamReader& reader);
std::string GetStringValue(const StreamReader& reader);

} // namespace Brindle::Json
