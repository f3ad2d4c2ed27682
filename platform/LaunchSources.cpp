#include "platform/LaunchSources.h"

#include "engine/base/Application.h"

#include <utility>

namespace Engine {
namespace {

std::string& Waiting() {
    static std::string sources;
    return sources;
}

/// Quotes the text for JSON; addresses hold no control characters.
std::string Quote(const std::string& text) {
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\')
            quoted += '\\';
        if (static_cast<unsigned char>(c) >= ' ')
            quoted += c;
    }
    return quoted + '"';
}

} // namespace

void LaunchSources::Add(std::string json) {
    std::string& waiting = Waiting();
    waiting.append(waiting.empty() ? "" : ",").append(json);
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
