/*
 * Checks whose portrait reaches the screen when a friend shares the player's level or carries an
 * avatar id. Friends are made by hand with a one-pixel texture and handed to FriendsManager, so a
 * photo can be told apart by its texture or sprite pointer. In the first two tests the player's
 * own avatar id is cleared after the load and before an image is asked for, so that a friend's
 * picture has a gap to slip into.
 */
#include "game/contracts/social/Social.h"
#include "game/cosmetics/VanityManager.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/social/friends/FriendsManager.h"
#include "tests/game/LoadedGameTest.h"

#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"

namespace Tests {
namespace {

using namespace Lexmoor;

class PortraitsTest : public LoadedGameTest {};

TEST_F(PortraitsTest, AFriendOnThePlayersLevelIsNotShownAsThem) {
    GivePlayerAtLevel(12);
    Load();
    Player().AvatarId.clear(); // a photo, which is still on its way
    int shown = 0;
    Service<IGameSocialUserManager>().LoadUserImage(12, "en", [&](const auto&) { ++shown; });
    for (const int level : {12, 0}) { // a record may be without one
        const auto ada = std::make_shared<SocialData>();
        // The ids become "19" and "7", so the second friend is a new one and not a repeat of the
        // first.
        ada->Id = std::to_string(7 + level);
        ada->MaxLevel = level;
        ada->PortraitTexture = Texture::FromPixels(1, 1, {{}});
        Service<FriendsManager>().AddNewCustomFriend(ada);
        EXPECT_EQ(shown, 0) << level;
    }
}

TEST_F(PortraitsTest, AFriendOnALevelThatThePlayerHasLeftIsNotShownAsThem) {
    GivePlayerAtLevel(12);
    Load();
    Player().AvatarId.clear(); // a photo, whose account is signed out
    Image& image = SceneObject::Create("own").Add<Image>();
    AvatarHelper::LoadPlayerAvatar(image);
    const auto nobody = image.GetSprite();
    // The image was asked for at level 12, where the friend then turns up; the player is at 13 by
    // that time.
    Player().SetHighestLevelNotCompleted(13);
    const auto ada = std::make_shared<SocialData>();
    ada->Id = "7";
    ada->MaxLevel = 12;
    ada->PortraitTexture = Texture::FromPixels(1, 1, {{}});
    Service<FriendsManager>().AddNewCustomFriend(ada);
    EXPECT_EQ(image.GetSprite(), nobody);
}

TEST_F(PortraitsTest, AnAvatarOfALaterVersionLeavesTheAccountsPhoto) {
    Load();
    const auto ada = std::make_shared<SocialData>();
    ada->Id = "7";
    ada->AvatarId = "avatar_of_next_year";
    ada->PortraitTexture = Texture::FromPixels(1, 1, {{}});
    Service<FriendsManager>().AddNewCustomFriend(ada);
    Image& image = SceneObject::Create("portrait").Add<Image>();
    EXPECT_TRUE(AvatarHelper::LoadRankingAvatar(image, *ada));
    EXPECT_EQ(image.Get<AvatarHelper>()->Texture, ada->PortraitTexture);

    ada->AvatarId = Service<VanityManager>().Config.Avatars.begin()[0]->Id;
    EXPECT_TRUE(AvatarHelper::LoadRankingAvatar(image, *ada));
    // A known avatar may take some frames to load, so the change is awaited instead of checked at
    // once.
    PlayUntil([&] { return image.Get<AvatarHelper>()->Texture != ada->PortraitTexture; });
}

} // namespace
} // namespace Tests
