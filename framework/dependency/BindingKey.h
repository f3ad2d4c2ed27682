#pragma once

// What the container is asked for: a type and an optional tag.

#include "framework/Forward.h"

#include <optional>
#include <string>
#include <typeinfo>

namespace Brindle::Dependency {

/// Separates several bindings of one type. No tag and an empty tag are different.
using Tag = std::optional<std::string>;

struct BindingKey {
    const std::type_info* Type = nullptr;
    Dependency::Tag Tag = {};

    template <class T>
    static BindingKey Create(Dependency::Tag tag = {}) {
        return {&typeid(T), std::move(tag)};
    }

    /// The program is linked as one piece, so a type has one description and its address tells it.
    bool operator==(const BindingKey&) const = default;

    /// "[BindingKey Brindle.Storage.IJsonStorage volatile]"
    std::string ToString() const;
};

} // namespace Brindle::Dependency

template <>
struct std::hash<Brindle::Dependency::BindingKey> {
    size_t operator()(const Brindle::Dependency::BindingKey& key) const noexcept;
};
