/*
 * Checks how the console turns words into commands and option values, and what its help prints. A
 * ConsoleApplication picks the command with the longest matching name, hands the words to its
 * options and runs its delegate. Help goes out line by line through EmitLogMessage, which the
 * tests subscribe to for as long as they collect. The tests share a fixture whose application
 * already knows the command "go".
 */
#include "framework/runtime/device/console/ConsoleApplication.h"
#include "framework/runtime/device/console/ConsoleHelpCommand.h"

#include <gmock/gmock.h>

using namespace Brindle::Console;
using testing::ElementsAre;

namespace {

// The application is declared before the command because the command's initializer calls
// AddCommand on it.
class ConsoleTest : public testing::Test {
protected:
    // The returned reference outlives the local pointer because the command holds the option too.
    // It must not be used once that command is gone.
    ConsoleCommandOption& AddOption(const std::string& config) {
        const auto option = std::make_shared<ConsoleCommandOption>(config);
        command.WithOption(option);
        return *option;
    }

    /// What the help says below the application's name.
    Words Help(const Words& words) {
        Words lines;
        const auto listener =
            ConsoleHelpCommand::EmitLogMessage().Subscribe([&](const std::string& line) { lines.push_back(line); });
        app.Run(words);
        // Drops the two heading lines, so a run has to print at least two. When Run throws, this
        // step is skipped and the exception reaches the test.
        lines.erase(lines.begin(), lines.begin() + 2);
        return lines;
    }

    ConsoleApplication app;
    ConsoleCommand& command = app.AddCommand("go").WithDescription("goes");
};

} // namespace

// Bare flags count as 1 each, so "-v=2147483647" and "-v" add up to one past the largest int and
// wrap round to the smallest. Values that aren't numbers are joined by commas instead, and the
// text is split at the first "=" alone. A single bare flag stays empty.
TEST_F(ConsoleTest, ValuesOfAnOptionAddUp) {
    struct {
        Words words;
        const char* value;
    } const cases[]{
        {{"-v"}, ""},
        {{"-v", "-v"}, "2"},
        {{"-v", "--v", "-v"}, "3"},
        {{"-vvv"}, "3"},
        {{"-v=5", "-v=7"}, "12"},
        {{"-v=2147483647", "-v"}, "-2147483648"},
        {{"-v=a", "-v=b"}, "a,b"},
        {{"-v=x=y"}, "x=y"},
    };
    ConsoleCommandOption& option = AddOption("v");
    for (const auto& test : cases) {
        command.SetOptionValues(test.words);
        EXPECT_EQ(option.Value(), test.value) << testing::PrintToString(test.words);
        // The same option serves all cases, so without this the values would pile up from one case
        // to the next.
        option.ClearValue();
    }
}

TEST_F(ConsoleTest, ACommandMayReplaceItself) {
    const auto held = std::make_shared<int>();
    command.WithDelegate([&, held](auto&&...) {
        app.AddCommand("go");
        // One share is the test's own, the other is the copy inside the running delegate. A count
        // of 1 would mean that replacing "go" had destroyed the delegate in the middle of its
        // call.
        EXPECT_EQ(held.use_count(), 2) << "still there";
    });
    app.Run({"go"});
    EXPECT_NE(app.CurrentCommand(), &app["go"]);
}

TEST_F(ConsoleTest, PlainWordsGoToPositionsOrTogetherToTheWildcard) {
    ConsoleCommandOption& second = AddOption("1|target");
    ConsoleCommandOption& level = AddOption("level");
    // Plain words are counted from 0, so "b" has position 1 although an option stands before it.
    // An option takes its value after "=", which leaves "level" empty, and the unknown option is
    // passed over.
    command.SetOptionValues({"a", "--level", "b", "-unknown", "lost", "c"});
    EXPECT_EQ(level.Value(), "");
    EXPECT_EQ(second.Value(), "b");

    // The wildcard receives every plain word joined by spaces, including "b", which also has a
    // position of its own.
    ConsoleCommandOption& rest = AddOption("*");
    command.SetOptionValues({"a", "b"});
    EXPECT_EQ(rest.Value(), "a b");
}

TEST_F(ConsoleTest, ReadsValuesAsOtherKinds) {
    ConsoleCommandOption option("x");
    EXPECT_EQ(option.IntValue(), 0);
    EXPECT_FALSE(option.BoolValue());
    // The default is compared without regard to case, so "FALSE" reads as false, while as a number
    // the non-numeric text counts as 1.
    option.WithDefaultValue("FALSE");
    EXPECT_FALSE(option.BoolValue());
    EXPECT_EQ(option.IntValue(), 1);
    // A given value, even an empty one, takes the place of the default: the option turns true, and
    // "FALSE" doesn't appear in the list.
    option.AddValue("");
    EXPECT_TRUE(option.BoolValue());
    EXPECT_EQ(option.IntValue(), 1);
    option.AddValue("b");
    EXPECT_THAT(option.ListValue(), ElementsAre("", "b"));
}

TEST_F(ConsoleTest, FindsCommandsByTheLongestName) {
    ConsoleCommand& cache = app.AddCommand("cache");
    ConsoleCommand& clear = app.AddCommand("cache clear|cc");
    EXPECT_EQ(app.FindCommand("cache"), &cache);
    EXPECT_EQ(app.FindCommand("cache clear now"), &clear);
    // A dash may stand for the space between the words of a name.
    EXPECT_EQ(app.FindCommand("cache-clear"), &clear);
    EXPECT_EQ(app.FindCommand("cc"), &clear);
    // WordCount tells how many words belong to the name, here two, which leaves "now" as an
    // argument.
    EXPECT_EQ(app.FindCommand({"cache", "clear", "now"}).WordCount, 2u);
    EXPECT_THROW(app.Run({"unknown"}), ConsoleException);
}

TEST_F(ConsoleTest, RunsTheCommandWithItsOptions) {
    std::string trace;
    // The option belongs to the application and is added after "go" was, yet the command can read
    // it when it runs.
    app.AddOption(std::make_shared<ConsoleCommandOption>("verbose"));
    app.BeforeCommandExecute().Add([&](ConsoleCommand&) { trace += "before "; });
    command.WithDelegate([&](ConsoleCommand& self) { trace += self["verbose"]->BoolValue() ? "loud" : "quiet"; });
    app.Run({"go", "--verbose"});
    EXPECT_EQ(trace, "before loud");
}

TEST_F(ConsoleTest, HelpWorksEveryTime) {
    AddOption("far").WithDescription("a long way");
    // Repeating the round shows that neither a printed help nor a failed one leaves anything
    // behind that changes the next.
    for (int i = 0; i < 3; ++i) {
        EXPECT_THAT(Help({}), ElementsAre("help|--help: show help about the console application", "go: goes"));
        EXPECT_THAT(Help({"help", "go"}), ElementsAre("go: goes", "----", "far: a long way"));
        EXPECT_THROW(Help({"help", "foo", "bar"}), ConsoleException);
    }
}

TEST_F(ConsoleTest, TheHelpBeginsWithWhatTheApplicationSaysOfItself) {
    app.Description = "Looks after the moor.";
    app.HelpText = "Be gentle.";
    const auto own = std::make_shared<ConsoleCommand>();
    app.AddOption(std::make_shared<ConsoleCommandOption>("verbose"));
    EXPECT_EQ(&app.SetCommand("go", own), own.get());
    // Options of the application aren't copied into the command's own list.
    EXPECT_TRUE(own->Options().empty());
    const auto first = Help({});
    EXPECT_EQ(Words(first.begin(), first.begin() + 4), (Words{"Looks after the moor.", "", "Be gentle.", ""}));

    int lines = 0;
    const auto listener = ConsoleHelpCommand::EmitLogMessage().Subscribe([&](const std::string&) { ++lines; });
    // Asks for help from inside a running command; the exact line count would reveal text that was
    // printed twice.
    app.AddCommand("fail").WithDelegate([this](ConsoleCommand&) { app.ShowHelp(); });
    app.Run({"fail"});
    EXPECT_EQ(lines, 9);
}
