#pragma once

#include "framework/runtime/device/console/ConsoleCommand.h"

#include "engine/base/Event.h"

namespace Brindle::Console {

class ConsoleApplication;

/// Lists the application's commands, or describes the one that the words after "help" name.
class ConsoleHelpCommand : public ConsoleCommand {
public:
    explicit ConsoleHelpCommand(ConsoleApplication& app) : _app(app) {}

    void Define() override;
    void Execute() override;

    /// Gets each line of every application's help.
    static Event<const std::string&>& EmitLogMessage();

private:
    static void LogMessage(const std::string& text) { EmitLogMessage().Raise(text); }
    void DescribeCommand(const std::string& target) const;

    ConsoleApplication& _app;
};

} // namespace Brindle::Console
