#pragma once

#include <string>
#include <utility>

namespace Lexmoor {

/// The key of a text, as the configuration hands it to a screen.
class Tid {
public:
    Tid() = default;
    explicit Tid(std::string value) : _value(std::move(value)) {}

    const std::string& Value() const { return _value; }

private:
    std::string _value;
};

} // namespace Lexmoor
