/*
 * Installs the event system through a container, in the four combinations of overridden input and
 * a template of its own. The world must then hold an event system whose single input module is the
 * one that the container hands out.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/ui/input/BRStandaloneInputModule.h"
#include "framework/ui/input/EventSystemsInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/input/EventSystem.h"

#include <gtest/gtest.h>

using namespace Brindle::EventSystems;
using namespace Engine;

TEST(EventSystemsInstallerTest, MakesOneEventSystemForAllScenes) {
    RegisterUi(Registry::Current());
    for (const bool isOverridden : {false, true}) {
        for (const bool hasTemplate : {false, true}) {
            // World and container are new on each pass, so that nothing made for one combination
            // is found by the next.
            World world;
            Brindle::Dependency::DependencyContainer container;
            const auto installer = std::make_shared<EventSystemsInstaller>();
            installer->Settings().OverrideStandaloneInput = isOverridden;
            if (hasTemplate)
                installer->Settings().EventSystemTemplate =
                    std::make_shared<Template>("events", "object made {\n EventSystem {\n dragThreshold: 20\n }\n}\n");
            container.Install(installer);
            installer->Initialize(container);

            EventSystem* system = EventSystem::Current();
            ASSERT_TRUE(system);
            // The template calls its object "made", so the installer has to give it this name.
            EXPECT_EQ(system->Name(), "EventSystem");
            EXPECT_EQ(system->Object().GetScene(), world.Scenes().front());
            EXPECT_EQ(system->DragThreshold(), hasTemplate ? 20 : 10);
            auto* module =
                isOverridden ? container.Resolve<BRStandaloneInputModule>() : container.Resolve<InputModule>();
            // Comparing the whole list also catches a second module left beside the right one.
            EXPECT_EQ(system->Object().GetAll<InputModule>(), std::vector<InputModule*>{module});
            EXPECT_EQ(As<BRStandaloneInputModule>(module) != nullptr, isOverridden);
        }
    }
}
