/*
 * Fails if the descriptor refuses a table of the sample's config.
 */
#include "samples/pairs/Levels.h"

#include "framework/config/tabular/Descriptors.h"

#include <gmock/gmock.h>

TEST(PairsContent, HasTablesThatCanBeRead) {
    Pairs::PairsConfig config;
    EXPECT_THAT(Brindle::TabularData::ConfigDescriptor(config).Refused(), testing::IsEmpty());
}
