/*
 * Keeps commands under their names and runs the one that a line of words asks for. Run finds the
 * command, cuts its name off the words, fills its options from the rest, raises the event and then
 * executes it. The application's options are shared objects that AddCommand and AddOption hand to
 * the commands. Help is an ordinary entry, made first, and also answers a run without words.
 */
#include "framework/runtime/device/console/ConsoleApplication.h"

#include "framework/runtime/device/console/ConsoleHelpCommand.h"

#include <algorithm>
#include <cerrno>

namespace Brindle::Console {
namespace {

/// How many of the first words are the name's.
size_t MatchCommandName(std::string_view name, const Words& words) {
    const Words parts = Split(name, ' ');
    // Counts up to the first difference: "cache clear" gives 2 for the words "cache", "clear",
    // "now" and 0 for "clear", "cache".
    return static_cast<size_t>(std::ranges::mismatch(parts, words).in1 - parts.begin());
}

/// The name in one word: "cache-clear".
std::string Join(std::string name) {
    std::ranges::replace(name, ' ', '-');
    return name;
}

} // namespace

ConsoleApplication::ConsoleApplication()
    : _name(program_invocation_short_name), _helpCmd(std::make_shared<ConsoleHelpCommand>(*this)) {
    AddCommand("help|--help", _helpCmd);
}

ConsoleCommand& ConsoleApplication::AddCommand(const std::string& key, std::shared_ptr<ConsoleCommand> command) {
    if (!command)
        command = std::make_shared<ConsoleCommand>();
    // The application's options go in before the command's own, so they are found first when both
    // have a name.
    command->WithOptions(_options);
    command->Define();
    return SetCommand(key, std::move(command));
}

ConsoleCommand& ConsoleApplication::SetCommand(const std::string& key, std::shared_ptr<ConsoleCommand> command) {
    const auto found = std::ranges::find(_cmds, key, &Entry::first);
    Entry& entry = found != _cmds.end() ? *found : _cmds.emplace_back(key, nullptr);
    entry.second = std::move(command);
    return *entry.second;
}

ConsoleCommandOption& ConsoleApplication::AddOption(ConsoleCommand::OptionPtr option) {
    // Commands already present get the option here, later ones in AddCommand. They hold the same
    // object, so its value is common to them.
    for (const auto& [key, command] : _cmds)
        command->WithOption(option);
    return *_options.emplace_back(std::move(option));
}

ConsoleCommand& ConsoleApplication::operator[](std::string_view key) const {
    const auto found = std::ranges::find(_cmds, key, &Entry::first);
    if (found == _cmds.end())
        throw KeyNotFoundException("There is no command '" + std::string(key) + "'.");
    return *found->second;
}

ConsoleApplication::Match ConsoleApplication::FindCommand(const Words& words) const {
    // Names of several words are first tried in their hyphenated form, which takes up one word and
    // wins over any match of the second pass.
    for (const auto& [key, command] : _cmds)
        for (const std::string& name : Split(key, '|'))
            if (name.find(' ') != std::string::npos && MatchCommandName(Join(name), words) > 0)
                return {command, 1};
    // Only a higher count replaces the best, so the earlier entry wins a tie and a count of 0
    // never matches.
    Match best;
    for (const auto& [key, command] : _cmds)
        for (const std::string& name : Split(key, '|'))
            if (const size_t count = MatchCommandName(name, words); count > best.WordCount)
                best = {command, count};
    return best;
}

void ConsoleApplication::Run(Words words) {
    // Cleared first, so that a failed lookup leaves no current command.
    _currentCommand = nullptr;
    const Match match = words.empty() ? Match{_helpCmd, 0} : FindCommand(words); // it may replace itself
    if (!match.Command)
        throw ConsoleException("Could not find any valid command");
    _currentCommand = match.Command;
    words.erase(words.begin(), words.begin() + static_cast<std::ptrdiff_t>(match.WordCount));
    match.Command->SetOptionValues(words);
    _beforeCommandExecute.Raise(*match.Command);
    match.Command->Execute();
}

void ConsoleApplication::ShowHelp() {
    // Help becomes current before it runs; if it was current already, nothing is shown again.
    if (std::exchange(_currentCommand, _helpCmd) != _helpCmd)
        _helpCmd->Execute();
}

} // namespace Brindle::Console
