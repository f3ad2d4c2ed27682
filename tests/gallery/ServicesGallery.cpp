// What stands in for a publisher's pages and for outside services.

#include "tests/gallery/Gallery.h"
#include "tests/game/map/MapTest.h"

#include "framework/core/utils/CryptographyUtils.h"
#include "framework/integrations/promotion/CrossPromotionManager.h"

#include "platform/OpenUrl.h"
#include "platform/services/ConsentClient.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <google/protobuf/util/json_util.h>
#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

// Each test opens the map first and then sets off one outside service from code, as the game
// itself would. What appears is handed to Look under a name, and Play scripts do the taps and
// waits in between.
class OutsideServices : public Gallery<MapTest> {};

TEST_F(OutsideServices, Pages) {
    OpenMapAt(7);
    // The loop variable is a std::string because "/pages/" + page would not compile with two
    // character pointers.
    for (const std::string page : {"privacy", "tos", "ccpa", "adpartners", "support", "contact", "news"}) {
        OpenUrl("/pages/" + page);
        Look(page);
        // The page has to be gone before the next address is opened, or the next picture could
        // still show the old one.
        Play("key Escape\ngone page");
    }
    OpenUrl("market://details?id=any");
    Look("no-store");
}

TEST_F(OutsideServices, Consent) {
    OpenMapAt(7);
    Service<IConsentClient>().ShowFirstLayer({});
    Look("consent");
    Play("tap choose\nwait consent_settings");
    Look("choices");
}

TEST_F(OutsideServices, OtherGames) {
    OpenMapAt(150);
    const auto content = nlohmann::json::parse(*ReadWholeFile("assets/promotion/campaign.json"));
    Login::GenericData login;
    // The campaign is one part of a larger file, so it is turned back into text for protobuf,
    // which fills the cross promotion inside login in place.
    const auto status =
        google::protobuf::util::JsonStringToMessage(content["campaign"].dump(), login.mutable_cross_promotion());
    ASSERT_TRUE(status.ok()) << status.ToString();
    for (const auto& file : std::filesystem::directory_iterator("assets/promotion")) {
        const std::string address = "/promotion/" + file.path().filename().string();
        // A file is stored under the hash of its address, not under its own name: "icon.png" would
        // be hashed as "/promotion/icon.png". This comes before OnNewGenericData, so the files are
        // in place once the campaign is known.
        WriteWholeFile(Folder() + "/promotion/" + CryptographyUtils::SHA256(address), *ReadWholeFile(file.path()));
    }
    auto& promotion = Service<CrossPromotion::CrossPromotionManager>();
    promotion.OnNewGenericData(login);
    promotion.CreateIcon.Raise();
    Play("frames 2");
    Look("button");
    Play("tap other_games/promotion_button\nwait promotion");
    Look("other-games");
    Play("key Escape\ngone promotion");
}

} // namespace
} // namespace Lexmoor
