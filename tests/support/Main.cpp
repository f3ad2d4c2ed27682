#include "engine/base/MainThread.h"
#include "tests/support/Warnings.h"

#include <gtest/gtest.h>

int main(int argc, char** argv) {
    Engine::MainThread::Claim();
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Tests::WarningGuard);
    return RUN_ALL_TESTS();
}
