/*
 * Checks that the folders can't be asked for before installation, and that installing takes the
 * path from the application and runs waiting callbacks in order. The state is static, so nothing
 * in the same process may initialise it earlier.
 */
#include "framework/core/io/IOInstaller.h"
#include "framework/core/io/PathsManager.h"
#include "framework/dependency/DependencyContainer.h"

#include "engine/base/Application.h"
#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;

TEST(PathsManager, KnowsTheFoldersOnceInstalled) {
    std::string calls;
    EXPECT_THROW(PathsManager::TemporaryDataPath(), InvalidOperationException);
    PathsManager::CallOnLoaded([&] { calls += "a"; });
    PathsManager::CallOnLoaded([&] { calls += "b"; });
    Application::Current().persistentFolder = "/tmp/player";
    Dependency::DependencyContainer container;
    container.Install<IO::IOInstaller>();
    EXPECT_EQ(calls, "ab");
    EXPECT_EQ(PathsManager::TemporaryDataPath(), "/tmp/player");
    PathsManager::CallOnLoaded([&] { calls += "c"; });
    // Initialising again must not repeat callbacks that have already run, or "a" and "b" would
    // appear twice.
    PathsManager::Init();
    EXPECT_EQ(calls, "abc");
}
