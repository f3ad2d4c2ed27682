// The wrappers of outside services as the game ships them.

#include "tests/game/OnlineTest.h"

#include "framework/integrations/links/DeepLinkPlugins.h"
#include "framework/integrations/promotion/CrossPromotionManager.h"
#include "framework/ui/tutorials/ITutorialManagerModel.h"
#include "framework/ui/tutorials/TutorialConfig.h"

#include "engine/base/MainThread.h"
#include "platform/services/CrashHandler.h"

#include <gmock/gmock.h>

namespace Lexmoor {
namespace {

class OutsideServicesTest : public Tests::OnlineTest {
protected:
    // Keeps each link as its text, so one comparison covers the action, the parameters and the
    // number of calls.
    struct Handler : Object, Deeplink::IDeepLinkHandler {
        void HandleDeepLink(const Deeplink::DeepLinkData& data) override { Links.push_back(data.ToString()); }
        std::vector<std::string> Links;
    };

    std::string CountCrashes() const {
        return server.Value("SELECT count(*) FROM events WHERE type = 'errors.mobile_crash_triggered'");
    }

    // A member of this class is destroyed before the destructor of the base runs. The game holds a
    // pointer to it once it is bound, so such a test has to quit the game itself.
    Handler handler;
};

TEST_F(OutsideServicesTest, TheLaunchLinkReachesItsHandlersOnce) {
    BindToo([this](auto& container) { container.template Bind<Deeplink::IDeepLinkHandler>().ToInstance(&handler); });
    Application::Current().launchUrl = "lexmoor://reward?spot-id=1";
    Launch(Network::Offline);
    // The part before the question mark becomes the action, and the query becomes the parameters.
    EXPECT_THAT(handler.Links, testing::ElementsAre("[DeepLinkData Action=reward spot-id=1 Type=raw]"));

    handler.Links.clear();
    // The inner link is percent-encoded: invite%3Fsender-id%3D12 reads invite?sender-id=12, which
    // gives the action and its parameter. The campaign and the referrer come from the outer query.
    Application::Current().launchUrl = "lexmoor://af?deep_link_value=invite%3Fsender-id%3D12&campaign=invite"
                                       "&af_referrer_customer_id=12";
    Launch(Network::Offline);
    PlayUntil([this] { return !handler.Links.empty(); });
    EXPECT_THAT(handler.Links, testing::ElementsAre("[DeepLinkData Action=invite sender-id=12 Type=appsflyer "
                                                    "Referer=[DeepLinkReferrerData Id=12] Campaign=invite]"));
    Quit(); // before the handler goes
}

TEST_F(OutsideServicesTest, AGiftLinkPaysOnce) {
    SwitchOn("feature_reward_popup_spot");
    Launch(Network::Offline);
    WinLevels(70);
    const auto gold = [] { return Player().Resources().Get(ResourceType::GOLD); };
    // Taken after the levels are won, so whatever they paid is not counted as the gift.
    const auto before = gold();
    Application::Current().launchUrl = "lexmoor://reward?spot-id=link";
    Launch(Network::Offline);
    PlayUntil([] { return IsShown("RewardPopup"); });
    Play("frames 60\ntap RewardPopup/collect\nframes 300");
    EXPECT_EQ(gold(), before + 100);

    Application::Current().launchUrl = "lexmoor://reward?spot-id=link"; // the same link, opened again
    Launch(Network::Offline);
    PlayFor(5);
    EXPECT_FALSE(IsShown("RewardPopup"));
    EXPECT_EQ(gold(), before + 100);
}

TEST_F(OutsideServicesTest, TheServerHearsOfACrashOnce) {
    Launch();
    // Killed, and with the note that only a fatal signal leaves.
    const std::string preferences = *ReadWholeFile(Folder() + "/preferences.json");
    Quit();
    WriteWholeFile(Folder() + "/preferences.json", preferences);
    // The copy in memory still holds what Quit left, so the file has to be read again.
    Preferences::Reload();
    WriteWholeFile(CrashHandler::LastNote(), "SIGSEGV\n");
    Launch();
    PlayUntil([this] { return CountCrashes() == "1"; });
    // The crash was reported at the start before. Another start must not find it again.
    Launch();
    PlayFor(2);
    EXPECT_EQ(CountCrashes(), "1");
}

TEST_F(OutsideServicesTest, PlayersWhoAreFarSeeOtherGamesOnTheBareMap) {
    GivePlayerAtLevel(151);
    SaveGivenPlayer();
    Launch();
    // Marks each tutorial as completed, so none of them covers the map or holds back the
    // promotion.
    for (const auto& lesson :
         Service<Tutorial::ITutorialManagerConfigSource>().TutorialManagerConfig()->Tutorials.Configs)
        Service<Tutorial::ITutorialManagerModelSource>().TutorialManagerModel()->AddCompletedTutorial(lesson->Name);
    Sync();
    // Closes one popup after another with Escape until the wanted part shows. Ten rounds are the
    // limit, so a part that never comes fails the expectation instead of looping for ever.
    const auto closePopupsUntil = [this](const char* isThere) {
        for (int popups = 0; popups < 10 && !IsShown(isThere); ++popups)
            Play("frames 90\nkey Escape\nframes 90");
        EXPECT_TRUE(IsShown(isThere));
    };
    Launch();
    const Vector2 window = Screen::Current().Size();
    // The promotion opens in a wide window, which is then made small again. Its close button must
    // move along: a place kept from the wide layout could lie beyond the right edge.
    Screen::Current().Resize({2400, 1350});
    closePopupsUntil("promotion");
    EXPECT_EQ(UI::Screens().StackSize(), 1);
    Screen::Current().Resize(window);
    Play("frames 2");
    EXPECT_LT(CentreOf(*FindByPath("promotion/close").at(0)).x, window.x);
    Play("expect \"" + Localized("promotion.demo") + "\"\ntap promotion/close\ngone promotion");
    Launch();
    closePopupsUntil("other_games/promotion_button");
    PlayFor(2);
    EXPECT_FALSE(IsShown("promotion")) << "not again so soon";

    // Posted, so the popup is raised from the main loop, as an event of the running game would be.
    MainThread::Post([] { Service<CrossPromotion::CrossPromotionManager>().CreatePopup.Raise(); });
    Play("wait promotion\nframes 5");
    // Pressed only a few frames after the promotion came, and it must not close it. Something
    // still covers the close button then, and the later tap gets through.
    PressBackKeyBlindly();
    Play("frames 5");
    EXPECT_NE(ObstacleTo(*FindByPath("promotion/close").at(0)), "") << "it came by itself, under the finger";
    Play("tap promotion/close\ngone promotion");
}

} // namespace
} // namespace Lexmoor
