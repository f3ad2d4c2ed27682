/*
 * Checks the text form of a layout: one indented line for each object with its left, bottom, width
 * and height, measured from the root's own corner.
 */
#include "engine/scene/LayoutDump.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

using namespace Engine;

TEST(LayoutDump, TellsWhereThingsStandWhateverTheRootsOwnPlaceIs) {
    World world;
    SceneObject& root = SceneObject::Create("screen");
    root.GetTransform().SetSizeDelta({1080, 1920});
    root.GetTransform().SetPosition({3, 7});
    root.GetTransform().SetLocalScale(10.0f / 1920);
    SceneObject& title = SceneObject::Create("title", &root);
    title.GetTransform().SetSizeDelta({800, 120});
    SceneObject& badge = SceneObject::Create("badge", &title);
    badge.GetTransform().SetAnchors({1, 1}, {1, 1});
    badge.GetTransform().SetLocalAngle(90);
    badge.GetTransform().SetSizeDelta({60, 20.25f});
    badge.SetActive(false);
    // The title is centred: (1080 - 800) / 2 = 140 and (1920 - 120) / 2 = 900. The badge is
    // centred on the title's corner at 940, 1020, and its quarter turn swaps its sides, so its
    // left is 940 - 20.25 / 2 = 929.875.
    EXPECT_EQ(DumpLayout(root), "screen 0 0 1080 1920\n"
                                "    title 140 900 800 120\n"
                                "        badge (off) 929.9 990 20.3 60\n");
}
