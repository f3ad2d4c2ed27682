// The whole game in a window, under a real mouse.

#include "tests/game/map/MapTest.h"
#include "tests/support/TestWindow.h"

namespace Lexmoor {

class RealWindowTest : public MapTest {
protected:
    ~RealWindowTest() override {
        // Named, so that it lives until the end of this body, over both the clearing and the last
        // frame.
        const ProgramEnd end;
        Dependency::Services::Instance()->Clear();
        _window->Play(); // their objects go
    }

    void OpenWindowAtLevel(int level) {
        // The player is saved to the folder before the window is made on that same folder.
        GivePlayerAtLevel(level);
        SaveGivenPlayer();
        LaunchOptions options;
        options.data = Folder();
        _window.emplace(options);
        RegisterGame();
        SceneLoader::Load(0);
    }
    void PlayUntil(const std::function<bool()>& isSo) {
        // Gives up after 6000 frames without failing, which is why the test expects the wheel once
        // more after waiting for it.
        for (int frame = 0; frame < 6000 && !isSo(); ++frame)
            _window->Play();
    }
    void Click(const std::string& path, Vector2 tremble) {
        // Waits until nothing covers the target, then lets go a little beside the point of the
        // press.
        PlayUntil([&] { return IsShown(path) && ObstacleTo(*FindByPath(path).at(0)).empty(); });
        const Vector2 point = CentreOf(*FindByPath(path).at(0));
        _window->Press(point);
        _window->MoveTo(point + tremble);
        _window->Release(point + tremble);
    }

private:
    std::optional<Tests::TestWindow> _window;
};

TEST_F(RealWindowTest, AClickThatTremblesStartsALevelOnTheMap) {
    OpenWindowAtLevel(12);
    Click("level_12/PlayerNode", {2, 1});
    PlayUntil([] { return IsShown("wheel"); });
    EXPECT_TRUE(IsShown("wheel"));
}

} // namespace Lexmoor
