#include "samples/pairs/Levels.h"
#include "samples/pairs/Register.h"

#include "framework/config/tabular/Descriptors.h"

#include "engine/assets/ContentCheck.h"
#include "engine/base/Application.h"

#include <gmock/gmock.h>

TEST(PairsContent, IsSoundWithWhatTheFrameworkBrings) {
    Engine::Application::Current().packagedFolder = "samples/pairs/assets";
    Pairs::RegisterPairs();
    EXPECT_THAT(Engine::CheckContent(), testing::IsEmpty());
    Pairs::PairsConfig config;
    EXPECT_THAT(Brindle::TabularData::ConfigDescriptor(config).Refused(), testing::IsEmpty());
}
