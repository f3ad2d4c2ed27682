/*
 * Checks that sprites and atlases load by path once the graphics types are registered. The fixture
 * points the application's packaged folder at a temporary one; tests write drawings, PNGs and
 * asset texts there and load them through Resources. Paths are given without their file endings. A
 * sprite takes its borders and pivot from attributes of the drawing's root element, and an atlas
 * lists its sprites by path.
 */
#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/base/Application.h"
#include "engine/base/Files.h"
#include "engine/graphics/Register.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/SpriteAtlas.h"

#include <gtest/gtest.h>

#include <unistd.h>
#include <utility>

namespace Tests {
namespace {

using namespace Engine;

class RegisterGraphicsTest : public testing::Test {
protected:
    RegisterGraphicsTest() { RegisterGraphics(Registry::Current()); }
    ~RegisterGraphicsTest() override {
        // The application outlives the test, so its folder is put back before the temporary one is
        // deleted.
        Application::Current().packagedFolder = _previousFolder;
        std::filesystem::remove_all(folder);
    }
    void WriteSvg(const std::string& file, const std::string& attributes) const {
        // The root element follows an XML declaration and spreads over two lines, so its
        // attributes have to be found beyond the first line.
        WriteWholeFile(folder / file,
                       "<?xml version=\"1.0\"?>\n<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"64\"\n"
                       "  height=\"32\" " +
                           attributes + "><rect width=\"64\" height=\"32\"/></svg>");
    }

    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("graphics-" + std::to_string(getpid()));

private:
    // Must stay below folder: members are set up in the order they are declared, and the exchange
    // needs the new path. It puts that path in place and returns the old one to keep.
    const std::filesystem::path _previousFolder = std::exchange(Application::Current().packagedFolder, folder);
};

TEST_F(RegisterGraphicsTest, SpritesReadTheirBordersAndPivotFromTheDrawing) {
    WriteSvg("panels/plain.svg", "");
    WriteSvg("panels/even.svg", "data-borders=\"12\"");
    WriteSvg("panels/uneven.svg", "data-pivot=\"0.5 0\" data-borders=\"1 2 3 4.5\"");
    const auto plain = Resources::Load<Sprite>("panels/plain");
    ASSERT_TRUE(plain);
    EXPECT_EQ(plain->Name(), "plain");
    EXPECT_EQ(plain->Size(), (Vector2{64, 32}));
    // Without attributes a sprite has no borders and its pivot lies in the middle.
    EXPECT_TRUE(plain->GetBorders().IsEmpty());
    EXPECT_EQ(plain->Pivot(), (Vector2{0.5f, 0.5f}));
    EXPECT_EQ(plain->GetTexture(), Resources::Load<Texture>("panels/plain"));
    // One number stands for all four sides; four numbers are taken in the order they are written.
    EXPECT_EQ(Resources::Load<Sprite>("panels/even")->GetBorders(), (Borders{12, 12, 12, 12}));
    const auto uneven = Resources::Load<Sprite>("panels/uneven");
    EXPECT_EQ(uneven->GetBorders(), (Borders{1, 2, 3, 4.5f}));
    EXPECT_EQ(uneven->Pivot(), (Vector2{0.5f, 0}));
    EXPECT_FALSE(Resources::Load<Sprite>("panels/none"));
    // This drawing has no size or shapes of its own. It names another picture, and its sprite has
    // to share that picture's texture.
    WriteWholeFile(folder / "panels/alias.svg", "<svg data-picture=\"panels/plain\"/>");
    EXPECT_EQ(Resources::Load<Sprite>("panels/alias")->GetTexture(), plain->GetTexture());
}

TEST_F(RegisterGraphicsTest, AtlasesFindTheirSpritesByName) {
    WriteSvg("wheel/gold.svg", "");
    WriteWholeFile(folder / "wheel/red.png", Texture::FromPixels(1, 1, {{255, 0, 0, 255}})->ToPng());
    WriteWholeFile(folder / "wheel/atlas.asset", "SpriteAtlas { sprites: [\"wheel/gold\", \"wheel/red\"] }");
    const auto atlas = Resources::Load<SpriteAtlas>("wheel/atlas");
    ASSERT_TRUE(atlas);
    // An atlas knows a sprite by the last part of its path: wheel/gold is found as gold. The
    // sprite is the same one that a direct load gives.
    EXPECT_EQ(atlas->Find("gold"), Resources::Load<Sprite>("wheel/gold"));
    EXPECT_EQ(atlas->Find("red")->Size(), (Vector2{1, 1}));
    EXPECT_FALSE(atlas->Find("blue"));
}

} // namespace
} // namespace Tests
