/*
 * Covers the loading screen: its fading text, the intro that may delay the game, and the refusal
 * of a device with too little memory. The text is tested alone by advancing its time; the others
 * run in the game, with a changed template or a replaced memory service.
 */
#include "game/loading/GameLoadingController.h"
#include "tests/game/map/MapTest.h"

#include "framework/runtime/device/IMemoryInfo.h"

#include "engine/assets/Template.h"
#include "engine/audio/AudioDevice.h"

namespace Lexmoor {

TEST(LoadingText, FadesInCharacterByCharacterAndSkipsBlanks) {
    LoadingTextAnimation text("a é");
    EXPECT_EQ(text.Advance(1.9f), "a é");
    // Stops just short of 2 seconds, where the text starts over; the next step lands about 0.05
    // seconds into the new round.
    text.Advance(0.0999f);
    // The "a" is at hex 96, or 150 of 255, and the rest is invisible. In the next step "é" has
    // already begun, so the blank took no time of its own, and its two bytes stay together in one
    // tag.
    EXPECT_EQ(text.Advance(0.05f), "<color=#ffffff96>a</color><color=#ffffff00> é</color>");
    EXPECT_EQ(text.Advance(0.05f), "a <color=#ffffff2c>é</color><color=#ffffff00></color>");
    EXPECT_EQ(text.Advance(0.1f), "a é");
    EXPECT_EQ(text.Advance(1), "a é");
}

TEST_F(MapTest, AnIntroLastsAsLongAsItsSound) {
    OpenMapAt(12);
    Template screen("intro", R"(object intro { LMIntroSceneController { sound: "btn_close" } })");
    auto& intro = *screen.Instantiate().Get<LMIntroSceneController>();
    bool isOver = false;
    intro.Init([&] { isOver = true; });
    // The end must not be reported from within Init, not even for a sound that takes no time.
    EXPECT_TRUE(intro.IntroRunning());
    PlayUntil([&] { return isOver; });
    EXPECT_FALSE(intro.IntroRunning());
}

TEST_F(MapTest, TheGameWaitsForTheEndOfTheIntro) {
    // Has to be set before the device is created; SDL's dummy driver plays without any sound
    // hardware.
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    const AudioDevice device; // without one a sound takes no time
    const auto shipped = Resources::Require<Template>("loading/loading");
    std::string screen = ReadWholeFile("assets/loading/loading.template").value();
    const std::string controller = "GameLoadingController {", end = "    object loading_text {";
    screen.insert(screen.find(end), "    object intro { LMIntroSceneController { sound: \"ambience_wind\" } }\n\n");
    // Searched only after the first insertion, which has moved the text. If a marker of the first
    // insertion were not there, insert would throw.
    screen.insert(screen.find(controller) + controller.size(), "\nintro: intro\nshowIntroAnimation: true\n");
    Resources::Override("loading/loading", std::make_shared<Template>("loading/loading", screen));
    Start();
    PlayUntil([] { return IsShown("loading/intro"); });
    PlayUntil([] {
        EXPECT_EQ(UI::Screens().StackSize(), 1u);
        return !IsShown("loading/intro");
    });
    PlayUntil([] { return !IsShown("loading"); });
    // The override outlives this test, so the shipped screen has to be put back for those that
    // follow.
    Resources::Override("loading/loading", shipped);
}

/// Little, and still enough until the test takes the last byte.
struct LittleMemory : Object, Hardware::IMemoryInfo {
    // Reads the field at each call, so lowering Total by one byte in the running game is seen by
    // the next check.
    std::uint64_t TotalMemory() override { return Total; }
    std::uint64_t FreeMemory() override { return Total; }
    std::uint64_t UsedMemory() override { return 0; }
    Hardware::MemoryStatus MemoryStatus() override { return Hardware::MemoryStatus::Normal; }

    std::uint64_t Total = 650'932'736;
};

TEST_F(MapTest, APhoneWithTooLittleMemoryIsToldSo) {
    LittleMemory memory;
    GiveService<Hardware::IMemoryInfo>(memory);
    OpenMapAt(12);
    EXPECT_TRUE(GameLoadingController::IsDeviceValid());
    --memory.Total;
    UI::OpenScreen("loading/loading");
    Play("expect \"" + Localized("alert_invalid_device_title") + "\"");
    // The memory object is a local, so the game ends before it is destroyed.
    End();
}

} // namespace Lexmoor
