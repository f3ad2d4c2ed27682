/*
 * Checks small helpers around the engine that do not depend on each other: easing curves, layers,
 * picture files, mail addresses, scene objects, touches and stored preferences. Each test calls
 * static functions and compares the result with numbers or texts worked out by hand. Where a
 * helper reads the clock or reaches outside the program, the test puts a manual clock or a
 * function of its own in place.
 */
#include "tests/support/Warnings.h"

#include "framework/extensions/DevicePrefsExtensions.h"
#include "framework/extensions/Easing.h"
#include "framework/extensions/EmailUtils.h"
#include "framework/extensions/EngineLayer.h"
#include "framework/extensions/EngineObjectExtensions.h"
#include "framework/extensions/ImageUtils.h"
#include "framework/extensions/TouchExtension.h"

#include "engine/graphics/Texture.h"
#include "engine/scene/World.h"
#include "platform/OpenUrl.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <unistd.h>

using namespace Brindle;
using namespace Brindle::EngineExtensions;
using namespace Brindle::Utils;

TEST(Easing, GoesFromStartToEnd) {
    // The arguments are time, start, change and duration. A quarter of the way gives 4 * 0.25^3 =
    // 0.0625 of the change, so the result is 3.625.
    EXPECT_FLOAT_EQ(Easing::CubicEaseInOut(1, 3, 10, 4), 3 + 10 * 0.0625f);
    EXPECT_NEAR(Easing::ElasticEaseIn(0.5f, 0, 1, 1), -0.015625f, 1e-6f);
    // The curve shoots past its end value of 1 on the way.
    EXPECT_FLOAT_EQ(Easing::OutVarenBounce(0.5f, 0, 1, 1), 1.5f);
    // The plain formula gives about 2^-10 of the change here, or roughly 3.01. Expecting exactly 3
    // means that a time this close to zero counts as the start.
    EXPECT_EQ(Easing::ExpoEaseIn(0.00005f, 3, 10, 1), 3);
    // Goes through the 32 numbers from 0 to 31. Whatever a curve does in between, it has to begin
    // at 3 and end at 3 + 10 = 13.
    for (int type = 0; type < 32; ++type) {
        const Easing::Function curve = Easing::ToFunction(static_cast<EaseType>(type));
        EXPECT_NEAR(curve(0, 3, 10, 2), 3, 1e-5f) << type;
        EXPECT_NEAR(curve(2, 3, 10, 2), 13, 1e-5f) << type;
    }
    EXPECT_EQ(Easing::ToFunction(EaseType::InOutBounce), Easing::BounceEaseInOut);
    EXPECT_EQ(Easing::ToFunction(EaseType::OutVarenBounce), Easing::OutVarenBounce);
    // A number past the last curve gives null, so a caller has to check before calling.
    EXPECT_EQ(Easing::ToFunction(static_cast<EaseType>(32)), nullptr);
}

TEST(Easing, FollowsPointsAndTheirReverse) {
    std::vector<Easing::EasePoint> points{{0, 0}, {1, 10}};
    // Time 1 of 4 is 0.25 and gives 2.5. Before the start the line is carried on, -0.5 giving -5;
    // after the end the last value of 10 is held.
    EXPECT_FLOAT_EQ(Easing::Custom(1, 4, points), 2.5f);
    EXPECT_FLOAT_EQ(Easing::Custom(-2, 4, points), -5);
    EXPECT_FLOAT_EQ(Easing::Custom(8, 4, points), 10);
    points = {{0, 0}, {0.25f, 0.5f}, {1, 1}};
    // Mirrors both coordinates and turns the order round, so that x still rises: (0.25, 0.5)
    // becomes (0.75, 0.5).
    Easing::InvertCustom(points);
    EXPECT_EQ(points, (std::vector<Easing::EasePoint>{{0, 0}, {0.75f, 0.5f}, {1, 1}}));
}

TEST(EngineLayer, IgnoresNumbersOfNoLayer) {
    EngineLayer layer(32);
    EXPECT_EQ(layer, 0);
    layer.Set(5);
    layer.Set(0);
    // Setting 0 has changed nothing, so layer 5 is still set and its mask is 1 << 5 = 32.
    EXPECT_EQ(layer.Mask(), 32);
}

TEST(ImageUtils, TellsWhyAPictureCouldNotBeWritten) {
    const auto texture = Texture::FromPixels(1, 1, {Pixel{}});
    // The process number keeps test runs that happen at the same time from using one file.
    const std::string path =
        std::filesystem::temp_directory_path() / ("one-pixel-" + std::to_string(getpid()) + ".png");
    // Null stands for success; a failure comes back as an object with a message, not as an
    // exception.
    EXPECT_EQ(IO::ImageUtils::SaveTextureToFile(*texture, path), nullptr);
    EXPECT_TRUE(std::filesystem::remove(path));
    const auto error = IO::ImageUtils::SaveTextureToFile(*texture, "http://x/y.png");
    EXPECT_TRUE(error->Msg.starts_with("Could not write the file. IoException: Path needs to be writable.\n"));
}

TEST(EmailUtils, OpensAMessageThatSaysWhatWasGiven) {
    std::string opened;
    // Takes the place of the real viewer, so no mail program opens. It refers to a local variable
    // and is therefore removed again right after the call.
    SetAddressViewer([&](std::string_view url) {
        opened = url;
        return true;
    });
    EmailUtils::SendEmail("help@example.org", "Coins & more", "1 + 1?");
    SetAddressViewer(nullptr);
    // Spaces become %20, and "&", "+" and "?" are encoded too, since a bare "&" would start a new
    // field of the address.
    EXPECT_EQ(opened, "mailto:help@example.org?subject=Coins%20%26%20more&body=1%20%2B%201%3F");
}

TEST(EngineObjectExtensions, ReportWhatIsMissingAndMakeNamedCopies) {
    const ManualClock clock;
    const World world;
    SceneObject& chest = SceneObject::Create("chest");
    {
        const Tests::ExpectedLog missing(
            "[ERROR] [0] object [Engine.Component] is null --> chest requires a component of type Component");
        EXPECT_FALSE(EngineObjectExtensions::GetComponentBreakIfNull<Component>(chest));
    }
    EXPECT_EQ(EngineObjectExtensions::BreakIfNull(&chest), &chest);
    EXPECT_EQ(EngineObjectExtensions::Copy(chest).Name(), "chest");
    EXPECT_EQ(EngineObjectExtensions::InstantiateWithName(chest, "box").Name(), "box");

    SceneObject& room = SceneObject::Create("room");
    room.GetTransform().SetPosition({100, 0, 0});
    chest.GetTransform().SetPosition({1, 2, 0});
    // The chest's position is kept as an offset from its new parent: (100, 0, 0) + (1, 2, 0) =
    // (101, 2, 0).
    EngineObjectExtensions::AddAsChildRelative(room, chest);
    EXPECT_EQ(chest.GetTransform().Position(), Vector3(101, 2, 0));
}

TEST(TouchExtension, CountsTheWayOfOneFrame) {
    ManualClock clock;
    clock.Advance(0.1);
    Touch touch;
    touch.delta = {10, 0};
    EXPECT_EQ(TouchExtension::NormalizedDeltaPosition(touch), Vector2(10, 0));
    // The movement took 0.2 seconds but the frame 0.1, so half of it counts: 10 * 0.1 / 0.2 = 5.
    touch.deltaTime = 0.2f;
    EXPECT_EQ(TouchExtension::NormalizedDeltaPosition(touch), Vector2(5, 0));
}

TEST(DevicePrefsExtensions, AnyPositiveNumberIsTrue) {
    DevicePrefsExtensions::SetBool("sound", false);
    // The fallback is the opposite of what is stored, so a stored value that was not read would
    // show.
    EXPECT_FALSE(DevicePrefsExtensions::GetBool("sound", true));
    Preferences::SetInteger("sound", 2);
    EXPECT_TRUE(DevicePrefsExtensions::GetBool("sound", false));
    Preferences::Delete("sound");
    EXPECT_TRUE(DevicePrefsExtensions::GetBool("sound", true));
}
