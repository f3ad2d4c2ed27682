#pragma once

#include "framework/Forward.h"

#include <any>
#include <concepts>
#include <utility>

namespace Brindle::Lifecycle {

/// Any comparable value that finds a registration again: the handler itself, as a rule.
class RegistrationKey {
public:
    template <class T>
        requires(!std::same_as<T, RegistrationKey>)
    RegistrationKey(T value)
        : _value(std::move(value)), _equals([](const std::any& a, const std::any& b) {
              const T* other = std::any_cast<T>(&b);
              return other && *std::any_cast<T>(&a) == *other;
          }) {}

    bool operator==(const RegistrationKey& other) const { return _equals(_value, other._value); }

private:
    std::any _value;
    bool (*_equals)(const std::any&, const std::any&);
};

} // namespace Brindle::Lifecycle
