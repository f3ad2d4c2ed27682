#pragma once

#include "framework/Forward.h"

#include <map>
#include <string>

namespace Brindle {

/// Named values that code may preset for other code: texts, integers, floats and bools, each type with names of its
/// own.
class RuntimeSettings {
public:
    template <class T>
    static void SetDefault(const std::string& key, T value) {
        Defaults<T>()[key] = std::move(value);
    }

    /// Values can't be changed while the program runs: this does nothing.
    template <class T>
    static void Set(const std::string& /*key*/, const T& /*value*/) {}

    /// The preset value, else `defaultValue`.
    template <class T>
    static T Get(const std::string& key, T defaultValue = {}) {
        const auto found = Defaults<T>().find(key);
        return found == Defaults<T>().end() ? std::move(defaultValue) : found->second;
    }

private:
    template <class T>
    static std::map<std::string, T>& Defaults() {
        static auto& defaults = *new std::map<std::string, T>;
        return defaults;
    }
};

} // namespace Brindle
