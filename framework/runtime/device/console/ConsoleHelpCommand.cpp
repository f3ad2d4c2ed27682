/*
 * Writes the help of an application line by line to a static event. Define has to run before
 * Execute, which relies on the option made there; adding the command to the application sees to
 * that. Execute prints a heading and the application's texts, then either lists the commands or
 * passes the wanted name to DescribeCommand.
 */
#include "framework/runtime/device/console/ConsoleHelpCommand.h"

#include "framework/runtime/device/console/ConsoleApplication.h"

namespace Brindle::Console {

Event<const std::string&>& ConsoleHelpCommand::EmitLogMessage() {
    // Made at the first call, so listeners can be added before there is an application.
    static Event<const std::string&> event;
    return event;
}

void ConsoleHelpCommand::Define() {
    WithDescription("show help about the console application");
    // The name "*" makes the command collect all plain words into one text, so "help cache clear"
    // asks for "cache clear".
    const auto target = std::make_shared<ConsoleCommandOption>("*|command");
    target->WithDescription("the command to show help for");
    WithOption(target);
}

void ConsoleHelpCommand::Execute() {
    // Words must not add up over several calls for help.
    ConsoleCommandOption& option = *(*this)["command"];
    // Copied before the option is cleared. Clearing comes ahead of all output, so an unknown
    // command's name does not stay behind when the lookup raises an error.
    const std::string target = option.Value().value_or("");
    option.ClearValue();

    LogMessage(_app.Name());
    LogMessage("----");
    for (const std::string* text : {&_app.Description, &_app.HelpText}) {
        if (text->empty())
            continue;
        LogMessage(*text);
        LogMessage("");
    }
    if (!target.empty())
        return DescribeCommand(target);
    for (const auto& [key, command] : _app.Commands())
        LogMessage(key + ": " + command->Description());
}

void ConsoleHelpCommand::DescribeCommand(const std::string& target) const {
    // The same lookup as for a run, so short and hyphenated names work here too.
    const ConsoleCommand* command = _app.FindCommand(target);
    if (!command)
        throw ConsoleException("Could not find the command");
    LogMessage(target + ": " + command->Description());
    LogMessage("----");
    for (const OptionPtr& option : command->Options())
        LogMessage(option->Config() + ": " + option->Description());
}

} // namespace Brindle::Console
