#pragma once

#include "framework/runtime/device/console/ConsoleCommandOption.h"
#include "framework/runtime/device/console/Words.h"

#include "engine/base/Exception.h"

#include <functional>
#include <memory>

namespace Brindle::Console {

ENGINE_EXCEPTION(ConsoleException, Exception);

/// Something a console application can do. Words after the command's name fill its options: "-name=value",
/// "-name value" for an unknown name, "-flag"; plain words go to the options "0", "1" and so on, or all to "*".
class ConsoleCommand {
public:
    using Delegate = std::function<void(ConsoleCommand&)>;
    /// Global options belong to all commands.
    using OptionPtr = std::shared_ptr<ConsoleCommandOption>;

    virtual ~ConsoleCommand() = default;

    /// Derived commands add their options and description here, once they are part of an application.
    virtual void Define() {}
    virtual void Execute();

    ConsoleCommand& WithOption(OptionPtr option);
    ConsoleCommand& WithOptions(const std::vector<OptionPtr>& options);
    ConsoleCommand& WithDescription(std::string text);
    ConsoleCommand& WithDelegate(Delegate callback);

    const std::string& Description() const { return _description; }
    /// The words of the last run.
    const Words& Arguments() const { return _arguments; }
    const std::vector<OptionPtr>& Options() const { return _options; }
    /// The first option of that name; none when there is none.
    ConsoleCommandOption* operator[](std::string_view name) const;

    void SetOptionValues(const Words& words);
    /// False when no option has the name. An empty value may also mean short names in a row, as in "-vvv".
    bool SetOptionValue(std::string_view name, const std::string& value);

private:
    Delegate _delegate;
    std::string _description;
    Words _arguments;
    std::vector<OptionPtr> _options;
};

} // namespace Brindle::Console
