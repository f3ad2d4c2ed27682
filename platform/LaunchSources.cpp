#include "platform/LaunchSources.h"

#include "engine/base/Application.h"

#include <utility>

namespace Engine {
namespace {

std::string& Waiting() {
    static std::string sources;
    return sources;
}

/// Quotes the text for JSON.
std::string Quote(const std::string& text) {
    constexpr const char* kDigits = "0123456789abcdef";
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\')
            quoted.append(1, '\\').append(1, c);
        else if (static_cast<unsigned char>(c) < ' ')
            quoted.append("\\u00").append(1, kDigits[c >> 4]).append(1, kDigits[c & 15]);
        else
            quoted += c;
    }
    return quoted + '"';
}

} // namespace

void LaunchSources::Add(std::string json) {
    std::string& waiting = Waiting();
    waiting.append(waiting.empty() ? "" : ",").append(json);
}

void LaunchSources::Add(const std::string& origin, const std::map<std::string, std::string>& params) {
    std::string members;
    for (const auto& [key, value] : params)
        members += (members.empty() ? "" : ",") + Quote(key) + ":" + Quote(value);
    Add(R"({"origin":)" + Quote(origin) + R"(,"opened":true,"params":{)" + members + "}}");
}

std::string LaunchSources::Collect() {
    static std::string collected;
    const std::string& url = Application::Current().launchUrl;
    std::string sources;
    if (std::exchange(collected, url) != url)
        sources = R"({"origin":"url","opened":true,"url":)" + Quote(url) + "}";
    const std::string later = std::exchange(Waiting(), {});
    if (!sources.empty() && !later.empty())
        sources += ',';
    return "[" + sources + later + "]";
}

} // namespace Engine
