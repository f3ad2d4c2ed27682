/*
 * Tests how resources are found by path, kept while somebody holds them and loaded in the
 * background. Files are written into the fixture's folder and asked for without their extension.
 * Background loads end only when the main thread runs its posted work, which Await does in a loop.
 */
#include "tests/engine/assets/Content.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Application.h"
#include "engine/base/MainThread.h"

#include <chrono>
#include <thread>

namespace Tests {
namespace {

class Picture : public Asset {};

class ResourcesTest : public Content {
protected:
    template <class T>
    std::shared_ptr<T> Await(const Task<std::shared_ptr<T>>& task) {
        // Runs the posted work itself, since the tests have no main loop. Merely sleeping until
        // the task is over would never end.
        while (!task.IsOver()) {
            MainThread::RunPosted();
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return task.Result();
    }
};

TEST_F(ResourcesTest, GivesTheSameObjectWhileItIsHeld) {
    // The length of 3 keeps the zero byte; without it the string would end behind "a".
    Write("words/en.list.txt", std::string("a\0b", 3));
    auto text = Resources::Load<TextAsset>("words/en.list");
    ASSERT_TRUE(text);
    EXPECT_EQ(text->Text(), std::string("a\0b", 3));
    // Only the last extension is left out, so the dot inside the name stays.
    EXPECT_EQ(text->Name(), "en.list");
    Write("words/en.list.txt", "new");
    Resources::FreeUnused();
    // The file has changed, but the object is still held by text, so neither FreeUnused nor a new
    // load replaces it.
    EXPECT_EQ(Resources::Load<TextAsset>("words/en.list"), text);
    // With the last holder gone FreeUnused lets the object go, and the next load reads the file
    // anew.
    text.reset();
    Resources::FreeUnused();
    EXPECT_EQ(Resources::Load<TextAsset>("words/en.list")->Text(), "new");
}

TEST_F(ResourcesTest, APathNeverLeavesTheFolder) {
    Write("in/side.txt", "inside");
    Write("secret.txt", "outside");
    // Narrows the folder, so that secret.txt exists but lies outside.
    Application::Current().packagedFolder = folder / "in";
    EXPECT_TRUE(Resources::Load<TextAsset>("side"));
    // Covers climbing out directly, climbing out behind a folder name, an absolute path to an
    // existing file, an empty path, a missing file and a bare slash.
    for (const std::string& path :
         {std::string("../secret"), std::string("x/../../secret"), (folder / "secret").string(), std::string(),
          std::string("nothing"), std::string("/")})
        EXPECT_FALSE(Resources::Load<TextAsset>(path)) << path;
}

TEST_F(ResourcesTest, LoadsInTheBackgroundAndFinishesOnTheMainThread) {
    // Static, so that the loader can set it without a capture and it stays valid even if the
    // registered kind outlasts this test.
    static bool isOnMainThread = false;
    Resources::AddKind<Picture>({".png", ".svg"}, [](const std::string&, std::string bytes) {
        isOnMainThread = MainThread::IsCurrent();
        return bytes == "good" ? std::make_shared<Picture>() : nullptr;
    });
    Write("coin.svg", "good");
    Write("broken.png", "bad");
    const auto first = Resources::LoadAsync<Picture>("coin");
    const auto second = Resources::LoadAsync<Picture>("coin");
    // Holds however fast the file is read, because nothing has run the posted work yet.
    EXPECT_FALSE(first.IsOver());
    const auto coin = Await(first);
    EXPECT_TRUE(coin && isOnMainThread);
    // The second request came before the first had finished, and still both yield one object.
    EXPECT_EQ(Await(second), coin);
    // coin is held, so this task is over from the start.
    EXPECT_TRUE(Resources::LoadAsync<Picture>("coin").IsOver());
    EXPECT_FALSE(Await(Resources::LoadAsync<Picture>("nothing")));
    const ExpectedLog log("broken.png");
    // A loader that returns null makes the result null, and the log names the file.
    EXPECT_FALSE(Await(Resources::LoadAsync<Picture>("broken")));
}

TEST_F(ResourcesTest, OverridesStandInFrontOfFiles) {
    Write("a.txt", "file");
    const auto made = std::make_shared<TextAsset>("made");
    Resources::Override("a", made);
    Resources::FreeUnused();
    EXPECT_EQ(Resources::Load<TextAsset>("a"), made);
}

} // namespace
} // namespace Tests
