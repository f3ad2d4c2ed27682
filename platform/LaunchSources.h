#pragma once

#include <map>
#include <string>

namespace Engine {

/// What opened the program or called it back (links, taps on notifications), until the program collects it.
class LaunchSources {
public:
    /// One source as a JSON object with "origin", "url", "opened" and "params".
    static void Add(std::string json);
    /// A source that has called the program back.
    static void Add(const std::string& origin, const std::map<std::string, std::string>& params);
    /// All of them as a JSON array; each is given out once. The address that started the program is the first.
    static std::string Collect();
};

} // namespace Engine
