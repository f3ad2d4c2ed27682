#pragma once

// The loaded game with an empty screen in place of its own, to put the kit's popups and widgets on.

#include "game/ui/Forward.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"

namespace Lexmoor {

class KitTest : public Tests::LoadedGameTest {
protected:
    KitTest() { GivePlayer(R"({"resources": {"gold": 100}})"); }

    void SetUp() override { Open(); }
    void Open() {
        Load();
        Settle();
        UI::Screens().PopAll();
        UI::Screens().PushAndShow(std::make_shared<Template>(
            "stage", "object stage {\nanchor: stretch\nUIScreen\nImage { color: $cream }\n}"));
        Settle();
    }

    /// Until the stack of screens stands still.
    void Settle() {
        PlayUntil([] { return !UI::Screens().UpdatingStack() && !UI::Screens().AnyScreenTransitioning(); });
    }
    void Pass(double seconds) { Play("frames " + std::to_string(std::lround(seconds * 60))); }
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
