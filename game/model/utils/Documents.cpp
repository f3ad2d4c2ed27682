/*
 * Hands attribute trees to the framework's JSON parser and serializer, builds paths in the app's
 * persistent data folder, and passes trees on as analytics events. A failed parse reaches the
 * caller as an exception, while a failed write comes back as an error code.
 */
#include "game/model/utils/Documents.h"

#include "framework/core/attributes/AttrExtensions.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/io/FileUtils.h"
#include "framework/core/io/PathsManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Service.h"

#include "engine/base/Files.h"

#include <nlohmann/json.hpp>

namespace Lexmoor::Documents {

Attr FromJson(std::string_view text) { return Attributes::JsonAttrParser().Parse(text); }

std::string ToJson(const Attr& data) { return Attributes::JsonAttrSerializer().Serialize(data); }

bool IsJsonList(std::string_view text) {
    // The cheap look at the first character refuses objects and blank text before the full check.
    // " [1,2]" passes, "[1," fails in the parser's check.
    const size_t first = text.find_first_not_of(" \t\r\n");
    return first != std::string_view::npos && text[first] == '[' && nlohmann::ordered_json::accept(text);
}

AttrDic Wrap(std::string_view key, Attr data) {
    AttrDic wrapped;
    wrapped.Set(key, std::move(data));
    return wrapped;
}

std::string PathOf(std::string_view fileName) {
    return PathsManager::AppPersistentDataPath() + "/" + std::string(fileName);
}

std::error_code Write(const std::string& path, const std::string& text) {
    try {
        FileUtils::WriteAllBytes(path, text);
        // An empty code means success, which `TryWrite` turns into true. Exceptions of other types
        // pass through.
        return {};
    } catch (const WriteException& error) {
        Log::e(std::string("A local copy was not written: ") + error.what());
        return error.Reason();
    }
}

void Track(const std::string& eventName, const AttrDic& data) {
    // Without a tracker the event is dropped.
    if (auto* tracker = FindService<ServerEvents::IEventTracker>())
        tracker->Track(eventName, ToJsonObject(data), ServerEvents::TrackOptions::None, {});
}

} // namespace Lexmoor::Documents
