#pragma once

// Trees on their way to and from files and analytics.

#include "game/model/Forward.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include <system_error>

namespace Lexmoor::Documents {

/// Malformed text is a `SerializationException`.
Attr FromJson(std::string_view text);
std::string ToJson(const Attr& data);
/// Whether the text is one whole JSON list; builds no tree.
bool IsJsonList(std::string_view text);

/// {key: data}
AttrDic Wrap(std::string_view key, Attr data);

/// Among the player's files.
std::string PathOf(std::string_view fileName);
/// For copies that the game can do without: a failure is logged, and its reason given.
std::error_code Write(const std::string& path, const std::string& text);
inline bool TryWrite(const std::string& path, const std::string& text) { return !Write(path, text); }

/// Sends an analytics event.
void Track(const std::string& eventName, const AttrDic& data);

} // namespace Lexmoor::Documents
