#pragma once

// The whole game as it ships, stepped by a test instead of a window:
//
//     Start();
//     Play("tap accept_terms\nswipe wheel/C A T");
//     PlayUntil([] { return TextOf("tile_0_0") == "C"; });
//
// For the tests of modules that are listed with PLAYS.

#include "game/bootstrap/RegisterGame.h"
#include "tests/game/SwipeStep.h"
#include "tests/support/TemporaryFolder.h"

#include "framework/dependency/Installer.h"
#include "framework/dependency/Service.h"
#include "framework/dependency/ServicesConfigurer.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizeTextKey.h"

#include "engine/assets/SceneLoader.h"
#include "engine/base/Application.h"
#include "engine/base/BackgroundWork.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Preferences.h"
#include "engine/graphics/Renderer.h"
#include "engine/graphics/Texture.h"
#include "engine/host/GameLoop.h"
#include "engine/host/ObjectPath.h"
#include "engine/host/PlayScript.h"
#include "engine/ui/UiSystem.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/Text.h"
#include "platform/services/LocalConsent.h"

#include <gtest/gtest.h>

#include <chrono>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <functional>
#include <optional>
#include <string>
#include <thread>

namespace Tests {

/// Installs what a test says.
struct LambdaInstaller : Brindle::Dependency::Installer {
    using Bindings = std::function<void(Brindle::Dependency::IBindingContainer&)>;

    explicit LambdaInstaller(Bindings bind = [](auto&) {}) : Bind(std::move(bind)) {}
    void InstallBindings(Brindle::Dependency::IBindingContainer& container) override { Bind(container); }

    Bindings Bind;
};

class GameTest : public testing::Test {
protected:
    GameTest() {
        Engine::Application::Current().persistentFolder = _folder.Path();
        Engine::Screen::Current().Resize({1080, 1920});
        Engine::Preferences::Reload();
        Engine::LocalConsent::Answer({});   // nobody is asked any more
        setenv("LC_ALL", "en_US.UTF-8", 1); // the device speaks English
    }
    ~GameTest() override { End(); }

    /// As the player does. A game that runs ends first.
    void Start() {
        End();
        _loop.emplace();
        Lexmoor::RegisterGame();
        Engine::SceneLoader::Load(0);
    }
    void End() {
        if (!_loop)
            return;
        const Engine::ProgramEnd end;
        // A cleared container keeps its listeners, and the next game's would hear of everything twice.
        using namespace Brindle::Dependency;
        ServicesConfigurer::Create(InitializerMode::Override).Configure();
        Services::Instance()->Clear();
        _loop->EndFrame(); // their objects go
        _loop.reset();
    }

    /// The steps of a play-through (PlayScript.h).
    void Play(const std::string& steps) {
        Engine::PlayScript script(
            steps, {.takeScreenshot = &Screenshot, .sendToBackground = [this](double it) { SendToBackground(it); }});
        while (!script.IsOver())
            Frame(script.Next());
    }
    void PlayUntil(const std::function<bool()>& isSo) {
        // Five minutes by the game's clock, which a busy machine makes no shorter.
        for (int frames = 5 * 60 * 60; !isSo() && frames > 0; --frames)
            Frame({});
        EXPECT_TRUE(isSo()) << "it never came to that";
    }

    /// Without a look at what is there.
    void PressBackKeyBlindly() {
        Engine::InputFrame input;
        input.keys.push_back({Engine::Key::Escape});
        Frame(input);
    }

    void PlayFor(double seconds) { Play("frames " + std::to_string(std::lround(seconds * 60))); }
    /// Such as "2027-03-02T10:00", for the game and a server beside it (`OnlineTest`). The time zone is UTC.
    void SetDate(const std::string& date) { _clock.SetUtcTicks(Engine::Clock::ParseUtcTicks(date)); }
    /// While the game is in the background.
    void LetDaysPass(int days) { SendToBackground(days * 86'400.0); }
    /// Up to the lifting of the finger.
    void SwipeOnly(const std::string& word) { Play(SwipeStep(word)); }

    void Speak(const std::string& language) {
        using namespace Brindle;
        const auto selected = Service<Locale::ILocalizationManager>().SelectLanguage(language);
        PlayUntil([&] { return selected.IsOver(); });
    }

    /// What the player sees now, as a PNG of the screen's size.
    static void Screenshot(const std::filesystem::path& file) {
        const auto& screen = Engine::Screen::Current();
        const auto renderer = Engine::Renderer::CreateHeadless(screen.Width(), screen.Height());
        renderer->Draw(Engine::UiSystem::Draw(), {0, 0, 0, 1});
        Engine::WriteWholeFile(file, renderer->Capture()->ToPng());
    }

    /// What the text of a key says, whatever its words are.
    static std::string Localized(const std::string& key, const auto&... values) {
        Brindle::Locale::LocalizeTextKey text(key);
        (text.AddParamValue(values), ...);
        return text.Localize();
    }
    static bool IsShown(const std::string& path) { return !Engine::FindByPath(path).empty(); }
    /// The step that taps there, whatever lies there by then.
    static std::string TapStep(Engine::Vector2 point) {
        return "tap " + std::to_string(point.x) + " " + std::to_string(point.y) + "\n";
    }
    /// What an object says; empty while it isn't there.
    static std::string TextOf(const std::string& name) {
        const auto objects = Engine::FindByPath(name);
        const auto* text = objects.empty() ? nullptr : objects[0]->GetInChildren<Engine::Text>();
        return text ? text->GetText() : "";
    }

    const std::string& Folder() const { return _folder.Path(); }

    void Frame(const Engine::InputFrame& input) {
        WaitForOthers();
        _loop->Update(1.0 / 60, input);
        _loop->EndFrame();
        std::this_thread::sleep_for(std::chrono::microseconds(100)); // others work, too
    }

    /// Before each frame.
    virtual void WaitForOthers() { Engine::GameLoop::WaitForOthers(1.0 / 60); }

private:
    void SendToBackground(double seconds) {
        Engine::Application::Current().paused.Raise(true);
        _clock.PassOutsideFrames(seconds);
        Engine::BackgroundWork::Run();
        Engine::Application::Current().paused.Raise(false);
    }

    const TemporaryFolder _folder;
    Engine::ManualClock _clock;
    std::optional<Engine::GameLoop> _loop;
};

} // namespace Tests
