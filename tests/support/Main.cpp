#include "engine/base/MainThread.h"
#include "tests/support/Warnings.h"

#include <gtest/gtest.h>

#include <cstdlib>

int main(int argc, char** argv) {
    setenv("TZ", "UTC", 1); // days begin and end at the same time everywhere
    Engine::MainThread::Claim();
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Tests::WarningGuard);
    return RUN_ALL_TESTS();
}
