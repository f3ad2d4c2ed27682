#pragma once

#include "framework/Forward.h"

#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Console {

/// A named setting of a command. Given several times, its values add up: flags and numbers to a sum, texts to a list.
class ConsoleCommandOption {
public:
    /// `config` holds the names, separated by "|"; the last one is the main name.
    explicit ConsoleCommandOption(std::string config) : _config(std::move(config)) {}

    ConsoleCommandOption& WithDescription(std::string text);
    ConsoleCommandOption& WithDefaultValue(std::string text);

    const std::string& Config() const { return _config; }
    const std::string& Description() const { return _description; }
    std::vector<std::string> Names() const;
    std::string Name() const { return Names().back(); }
    bool HasName(std::string_view name) const;

    /// None when neither given nor set by default.
    const std::optional<std::string>& Value() const { return _value ? _value : _defaultValue; }
    /// How often a flag was given, or the number; 0 without a value, 1 for other texts.
    int IntValue() const;
    /// True unless there is no value or it says "false".
    bool BoolValue() const;
    std::vector<std::string> ListValue() const;

    void AddValue(const std::string& value);
    void ClearValue() { _value.reset(); }

private:
    std::string _config;
    std::string _description;
    std::optional<std::string> _defaultValue;
    std::optional<std::string> _value;
};

} // namespace Brindle::Console
