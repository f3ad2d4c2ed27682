// The editor as a designer uses it, against the real server.

#include "tests/support/TestServer.h"
#include "tests/tools/level_editor/EditorTest.h"
#include "tools/build_utils/LocalConfigUpdater.h"
#include "tools/level_editor/screen/Controls.h"
#include "tools/level_editor/screen/Register.h"

#include "framework/backend/http/HttpClients.h"
#include "framework/core/utils/CryptographyUtils.h"

#include "engine/assets/Registry.h"
#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/Clock.h"
#include "engine/base/Preferences.h"
#include "engine/host/GameLoop.h"
#include "engine/host/Modules.h"
#include "engine/host/ObjectPath.h"
#include "engine/host/PlayScript.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/controls/Toggle.h"

#include <thread>

namespace Lexmoor::LevelEditor {
namespace {

// Fixture that plays scripted input into the loaded scene and reads the outcome from its text
// fields. A test calls Open first, then Play for the designer's steps, and LogComesToSay where an
// answer from the server has to arrive.
class EditorScreen : public EditorTest {
protected:
    void Open() {
        // The folder is set before the reload, so that the preferences are those of the test's
        // folder, and the modules are registered before the scene is loaded.
        Application::Current().persistentFolder = Folder.Path();
        Preferences::Reload();
        Screen::Current().Resize({1600, 900});
        RegisterEngine();
        RegisterLevelEditor(Registry::Current());
        SceneLoader::Load(kScene);
    }

    void Play(const std::string& steps) {
        // Next gives the input of one frame and moves the script on, hence no increment. The two
        // added frames let the last step take effect before a test reads a field.
        for (PlayScript script(steps + "\nframes 2", {}); !script.IsOver();)
            _loop.Frame(1.0 / 60, script.Next());
    }

    static std::string TextIn(const std::string& field) {
        return FindByPath(field).at(0)->Get<InputField>()->GetText();
    }

    bool LogComesToSay(const std::string& text) {
        // The limit is real time, because the server answers in real time however many frames of
        // 1/60 s are simulated.
        const auto limit = std::chrono::steady_clock::now() + std::chrono::seconds(120);
        while (TextIn("log").find(text) == std::string::npos && std::chrono::steady_clock::now() < limit) {
            _loop.Frame(1.0 / 60);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return TextIn("log").find(text) != std::string::npos;
    }

    ManualClock _clock;
    GameLoop _loop;
};

TEST_F(EditorScreen, TypingMovesThroughTheCellsAndReplacesLetters) {
    Open();
    // The c goes into column 9 and the a into column 10, the last one. The focus can't move on, so
    // the t replaces the a.
    Play("tap cell_0_9\ntype c\ntype a\ntype t");
    EXPECT_EQ(TextIn("cell_0_9") + TextIn("cell_0_10"), "CT") << "at the edge the focus stays";

    // Downwards, the cells get O, W and L. Backspace empties the third and steps back to the
    // second, where the i replaces the W; without that step the result would be "OWI".
    Play("tap downwards\ntap cell_0_9\ntype o\ntype w\ntype l\ntap cell_2_9\nkey End\nkey Backspace\ntype i");
    EXPECT_EQ(TextIn("cell_0_9") + TextIn("cell_1_9") + TextIn("cell_2_9"), "OI");
}

TEST_F(EditorScreen, ABombWithoutTriesIsPointedOut) {
    Open();
    // Typing moves the focus on, so the cell with the letter is tapped again before the bomb is
    // placed.
    Play("tap cell_0_0\ntype c\ntap cell_0_0\ntap bomb");
    EXPECT_THAT(TextIn("log"), testing::HasSubstr("A bomb with 0 tries goes off after the first word"));
}

TEST_F(EditorScreen, AToggleShowsItsStateByColour) {
    Open();
    SceneObject& object = SceneObject::Create("toggle");
    Toggle& toggle = object.Add<Toggle>();
    object.Add<ToggleColorController>();
    toggle.SetOn(true);
    EXPECT_EQ(toggle.Colors().normal, (Color{0.5f, 0.5f, 0.5f, 1}));
    toggle.SetOn(false);
    EXPECT_EQ(toggle.Colors().highlighted, kWhite);
}

TEST_F(EditorScreen, ASavedLevelBecomesABuiltInOneAndNoOtherChanges) {
    const Tests::TestServer server;
    setenv("LEXMOOR_CONFIG_MANAGER_URL", server.HttpUrl().c_str(), 1);
    setenv("LEXMOOR_EDITOR_TOKEN", Tests::TestServer::EditorToken, 1);
    unsetenv("LEXMOOR_DEVELOPMENT_SERVER_URL"); // a designer may have it
    Open();
    // However the two words cross, one of these three cells has a letter.
    Play("tap letters\ntype cat\ntap find_words\ntap act\ntap generate\ntap cell_2_2\ntap cell_0_1\ntap cell_1_0\n"
         "tap bomb\ntap tries\nkey End\nkey Backspace\ntype 7\ntap level_id\ntype 30\ntap update");
    ASSERT_TRUE(LogComesToSay("Updated board 30")) << TextIn("log");
    Play("tap save");
    ASSERT_TRUE(LogComesToSay("All Levels Saved!")) << TextIn("log");

    Network::ImmediateWebRequestHttpClient client;
    LXBuildUtils::LocalConfigUpdater{client, ServiceSettings::FromEnvironment(), Folder.Path(),
                                     Application::Current().version}
        .UpdateConfig();
    const std::string file = "levels/language_english_v3_levels_bundle_data.json";
    const LevelData edited = SectionData::FromRows(Read(file)).Level(30);
    EXPECT_THAT(edited.Data->Board.GetWordsFromBoard(), testing::UnorderedElementsAre(U"cat", U"act"));
    EXPECT_THAT(edited.Collectibles, testing::ContainsRegex(R"(bomb.*"tries":7)"));

    // The expected file is the built-in one with level 30 replaced, so comparing the whole text
    // also catches a change to another level or to the formatting.
    SectionData expected = SectionData::FromRows(ReadTextFile("assets/" + file));
    expected.Level(30) = edited;
    EXPECT_TRUE(Read(file) == expected.ToRows());
    EXPECT_EQ(Read("levels/language_english_v3_levels_bundle_hash.txt"), CryptographyUtils::SHA256(Read(file)))
        << "else the build changes it, and every player gets from the server what the game has";
}

} // namespace
} // namespace Lexmoor::LevelEditor
