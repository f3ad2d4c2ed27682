#pragma once

// The loaded game with an empty screen in place of its own, to put the kit's popups and widgets on.

#include "game/ui/Forward.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/dependency/ServicesConfigurer.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"

namespace Lexmoor {

class KitTest : public Tests::LoadedGameTest {
protected:
    KitTest() { GivePlayer(R"({"resources": {"gold": 100}})"); }

    void SetUp() override { Open(); }
    void Open() {
        Load();
        ReplaceScreens(std::make_shared<Template>(
            "stage", "object stage {\nanchor: stretch\nUIScreen\nImage { color: $cream }\n}"));
    }

    /// Bindings of the priority `kFirst` take the place of the game's, for whoever asks from now on.
    static constexpr int kFirst = 9;
    static void Rebind(Tests::LambdaInstaller::Bindings bind) {
        const auto fakes = std::make_shared<Tests::LambdaInstaller>(std::move(bind));
        Dependency::ServicesConfigurer::Create(Dependency::InitializerMode::Append).WithLocal({fakes}).Configure();
    }

    static size_t Popups() { return UI::Screens().StackSize() - 1; }

    /// The root of a template's text, on the empty screen.
    static SceneObject& Put(const std::string& text) {
        return Template("test", text).Instantiate(&UI::Screens().ScreenStack().back()->Object(), CopyName::Same);
    }
    template <class T>
    static T& Widget(const std::string& name, const std::string& lines = {}) {
        return *Put("use widget \"widgets/" + name + "\" {\n" + lines + "\n}").GetInChildren<T>();
    }
};

} // namespace Lexmoor
