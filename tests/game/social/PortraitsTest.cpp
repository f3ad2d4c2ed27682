#include "game/contracts/social/Social.h"
#include "game/social/friends/FriendsManager.h"
#include "tests/game/LoadedGameTest.h"

#include "engine/graphics/Texture.h"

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
    const auto ada = std::make_shared<SocialData>();
    ada->Id = "7";
    ada->MaxLevel = 12;
    ada->PortraitTexture = Texture::FromPixels(1, 1, {{}});
    Service<FriendsManager>().AddNewCustomFriend(ada);
    EXPECT_EQ(shown, 0);
}

} // namespace
} // namespace Tests
