/*
 * Gives a test a temporary content folder and points the current application at it until the test
 * ends. Said() runs an action and collects the console's lines, Faults() uses it on a template
 * text, and Frame() moves the world on by one step.
 */
#include "tests/engine/assets/Content.h"

#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/base/MainThread.h"

#include <unistd.h>

namespace Tests {

// The process id and test name keep tests running side by side out of each other's folders. folder
// must be initialised before _previousFolder, whose initialiser installs it.
Content::Content()
    : folder(std::filesystem::temp_directory_path() / ("content-" + std::to_string(getpid()) + "-" +
                                                       testing::UnitTest::GetInstance()->current_test_info()->name())),
      _previousFolder(std::exchange(Application::Current().packagedFolder, folder)),
      _previousFramework(std::exchange(Application::Current().frameworkFolder, {})) {
    std::filesystem::create_directories(folder);
    auto& components = ComponentRegistry::Current();
    components.Add<Label>("Label");
    components.Add<Button>("Button");
    components.Add<Popup>("Popup");
}

Content::~Content() {
    Application::Current().packagedFolder = _previousFolder;
    Application::Current().frameworkFolder = _previousFramework;
    std::filesystem::remove_all(folder);
}

void Content::Write(const std::string& file, const std::string& text) const { WriteWholeFile(folder / file, text); }

// The folder differs from run to run, so it is cut off the front of a line to leave text that can
// be compared.
std::string Content::Said(const std::function<void()>& action) const {
    const ExpectedLog expected("");
    std::string said;
    const Subscription listener = Console::Listen([&](std::string_view text, std::string_view, Console::Kind) {
        const std::string prefix = folder.string() + "/";
        said += text.starts_with(prefix) ? text.substr(prefix.size()) : text;
        said += "\n";
    });
    action();
    return said;
}

std::string Content::Faults(const std::string& text) {
    return Said([&] { Template("test", text).Root(); });
}

void Content::Frame() {
    clock.Advance(0.1);
    // Posted work comes first, so its results are there for the starts and updates of the same
    // frame.
    MainThread::RunPosted();
    world.RunStarts();
    world.RunUpdates();
    world.RunRoutines();
    world.RunLateUpdates();
    world.EndFrame();
}

} // namespace Tests
