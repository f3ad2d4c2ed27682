#include "engine/base/MainThread.h"
#include "tests/support/Warnings.h"

#include <gtest/gtest.h>

/// Fontconfig keeps distances in place of pointers, so the leak check takes what it holds for lost.
extern "C" const char* __lsan_default_suppressions() { return "leak:libfontconfig"; }

int main(int argc, char** argv) {
    Engine::MainThread::Claim();
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Tests::WarningGuard);
    return RUN_ALL_TESTS();
}
