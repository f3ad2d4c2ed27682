/*
 * Turns the runtime name of a type into a dotted full name and a short one. Both are worked out on
 * the first request and kept in one table behind a mutex, from which later calls are answered.
 */
#include "engine/base/TypeName.h"

#include <cstdlib>
#include <cxxabi.h>
#include <mutex>
#include <typeindex>
#include <unordered_map>

namespace Engine {
namespace {

struct Names {
    std::string full;
    std::string brief;
};

std::string Demangle(const std::type_info& type) {
    int status = 0;
    char* text = abi::__cxa_demangle(type.name(), nullptr, nullptr, &status);
    // On failure `text` is null, the raw name serves instead, and freeing null does nothing.
    std::string name = status == 0 ? text : type.name();
    std::free(text);
    const std::string anonymous = "(anonymous namespace)::";
    // Must run before `WithDots`, because the searched text contains "::".
    for (size_t at; (at = name.find(anonymous)) != std::string::npos;)
        name.erase(at, anonymous.size());
    return name;
}

std::string WithDots(std::string name) {
    for (size_t at; (at = name.find("::")) != std::string::npos;)
        name.replace(at, 2, ".");
    return name;
}

/// Cuts the namespaces in front of the type, not those inside its template arguments.
std::string Shorten(const std::string& name) {
    const size_t arguments = name.find('<');
    // Searches backwards from the '<': "A.List<B.Item>" finds the dot at 1 and gives
    // "List<B.Item>".
    const size_t dot = name.rfind('.', arguments);
    return dot == std::string::npos ? name : name.substr(dot + 1);
}

const Names& NamesOf(const std::type_info& type) {
    static std::mutex mutex;
    // Never deleted, so references hold even during shutdown; growing the map doesn't move its
    // entries.
    static auto& names = *new std::unordered_map<std::type_index, Names>;
    std::lock_guard lock(mutex);
    auto [entry, isNew] = names.try_emplace(type);
    if (isNew) {
        entry->second.full = WithDots(Demangle(type));
        entry->second.brief = Shorten(entry->second.full);
    }
    return entry->second;
}

} // namespace

const std::string& TypeName(const std::type_info& type) { return NamesOf(type).full; }

const std::string& ShortTypeName(const std::type_info& type) { return NamesOf(type).brief; }

} // namespace Engine
