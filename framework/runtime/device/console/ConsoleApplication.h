#pragma once

// Runs commands by their names:
//
//     ConsoleApplication app;
//     app.AddCommand("cache clear|cc").WithDescription("empties the cache").WithDelegate([](ConsoleCommand&) { ... });
//     app.Run({"cache", "clear"});        // or "cc", or "cache-clear"
//     app.Run({"help", "cc"});

#include "framework/runtime/device/console/ConsoleCommand.h"

#include "engine/base/Event.h"

#include <memory>
#include <utility>

namespace Brindle::Console {

class ConsoleHelpCommand;

class ConsoleApplication {
public:
    /// A command under its names; each name is one or more words.
    using Entry = std::pair<std::string, std::shared_ptr<ConsoleCommand>>;

    struct Match {
        std::shared_ptr<ConsoleCommand> Command;
        size_t WordCount = 0; // how many words name the command
    };

    ConsoleApplication();
    ConsoleApplication(const ConsoleApplication&) = delete;

    const std::string& Name() const { return _name; }
    std::string Description;
    std::string HelpText;

    /// `key` holds the names, separated by "|". An entry with the same key is replaced.
    ConsoleCommand& AddCommand(const std::string& key, std::shared_ptr<ConsoleCommand> command = nullptr);
    /// Puts a command that is complete under its key: it gets no options of the application's.
    ConsoleCommand& SetCommand(const std::string& key, std::shared_ptr<ConsoleCommand> command);
    /// An option that every command has, later ones included.
    ConsoleCommandOption& AddOption(ConsoleCommand::OptionPtr option);

    /// In the order they were added.
    const std::vector<Entry>& Commands() const { return _cmds; }
    /// The command under exactly this key; raises an error when there is none.
    ConsoleCommand& operator[](std::string_view key) const;

    /// The command that the first words name, by the longest name; none when no name fits.
    Match FindCommand(const Words& words) const;
    ConsoleCommand* FindCommand(std::string_view text) const { return FindCommand(Split(text, ' ')).Command.get(); }

    /// Without words, shows the help.
    void Run(Words words);
    void ShowHelp();

    ConsoleCommand* CurrentCommand() const { return _currentCommand.get(); }
    Event<ConsoleCommand&>& BeforeCommandExecute() { return _beforeCommandExecute; }

private:
    std::string _name;
    std::vector<Entry> _cmds;
    std::vector<ConsoleCommand::OptionPtr> _options;
    std::shared_ptr<ConsoleHelpCommand> _helpCmd;
    std::shared_ptr<ConsoleCommand> _currentCommand;
    Event<ConsoleCommand&> _beforeCommandExecute;
};

} // namespace Brindle::Console
