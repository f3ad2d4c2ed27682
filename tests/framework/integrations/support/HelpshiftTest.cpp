/*
 * Checks what the support service passes on to the desk: the user, the push token, the options of
 * each page and the metadata that goes with them. Desk notes the pages it is asked to show and
 * keeps the latest options, so a test reads them after the call. The services are built by Start,
 * which tests call after setting up the installer or the desk. A desk that fails to install must
 * leave services that can still be called and show nothing.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/integrations/push/IPushNotificationsServices.h"
#include "framework/integrations/support/Helpshift.h"
#include "framework/locale/EmptyLocalizationManager.h"
#include "framework/locale/LanguagesMapping.h"

#include "platform/services/SupportDesk.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::Helpshift;
using Json::JsonToken;
using testing::ElementsAre;
using testing::IsEmpty;

class HelpshiftTest : public Tests::IntegrationTest {
protected:
    struct Desk : Object, ISupportDesk {
        void Install(const std::string&, const std::string&, const std::string&, const JsonToken&) override {
            if (isBroken)
                throw InvalidOperationException("The desk is closed");
        }
        void Login(const std::string& userId) override { user = userId; }
        void SetLanguage(const std::string&) override {}
        void ShowFaqs(const JsonToken& options) override { Note("faqs", options); }
        void ShowFaqSection(const std::string& section, const JsonToken& options) override { Note(section, options); }
        void ShowConversation(const JsonToken& options) override { Note("conversation", options); }
        // Notes no options, which overwrites lastOptions, so a test has to look at the options of
        // a page before it sends a push.
        void HandlePush(const JsonToken& data) override { Note("push " + data.dump(), {}); }
        void RegisterPushToken(const std::string& received) override { token = received; }
        // Answers within the call, so the count is known when PendingNotificationsCount returns.
        void RequestUnreadMessageCount(std::function<void(const std::string&)> answer) override { answer(unread); }

        void Note(const std::string& what, const JsonToken& options) {
            shown.push_back(what);
            lastOptions = options;
        }
        bool isBroken = false;
        std::string user, token, unread = "3";
        std::vector<std::string> shown;
        JsonToken lastOptions;
    };
    struct Push : Object, PushNotifications::IPushNotificationsServices {
        // The token arrives during registration, so the desk holds it as soon as Start is done.
        void RegisterForRemoteToken(TokenCallback callback) override { callback("token"); }
    };

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<ISupportDesk>().ToInstance(&desk);
        container.Bind<PushNotifications::IPushNotificationsServices>().ToSingle<Push>();
        container.Bind<Locale::LanguagesMapping>().ToMethod(
            [] { return Locale::LanguagesMapping({Locale::LanguageCode::EnglishIdentifier}, {}); });
        container.Bind<Locale::ILocalizationManager>().ToSingle<Locale::EmptyLocalizationManager>();
    }

    void Start() {
        End();
        Install({installer});
    }

    Desk desk;
    std::shared_ptr<HelpshiftInstaller> installer = std::make_shared<HelpshiftInstaller>();
};

TEST_F(HelpshiftTest, TheDeskKnowsWhoAsks) {
    installer->APISettings.EnableContactUs = static_cast<ContactMode>(9);
    installer->APISettings.RequireEmail = true;
    Start();
    EXPECT_EQ(desk.token, "token");
    Service<GameLoading::ICustomerSupportService>().ShowFAQ();
    EXPECT_EQ(desk.lastOptions["enableContactUs"], "always");
    EXPECT_EQ(desk.lastOptions["requireEmail"], "yes");
    EXPECT_FALSE(desk.lastOptions.contains("hs-custom-metadata")) << "before a login";

    Login::GenericData data;
    data.mutable_user()->set_user_id(42);
    data.mutable_user()->set_user_importance(static_cast<Login::Importance>(5));
    Service<Login::ILoginDataListener>().OnNewGenericData(data);
    auto& helpshift = Service<IHelpshift>();
    // The tags and metadata are changed after the login, and the next page must carry them. The
    // test adds one tag only, so "killerwhale" is the services' own and comes first.
    helpshift.UserData()->CustomerTags.push_back("newgameuser");
    (*helpshift.UserData()->CustomMetaData)["level"] = 12;
    helpshift.ShowFAQ("play");
    EXPECT_EQ(desk.user, "42");
    EXPECT_EQ(desk.lastOptions["hs-custom-metadata"]["hs-tags"].dump(), R"(["killerwhale","newgameuser"])");
    EXPECT_EQ(desk.lastOptions["hs-custom-metadata"]["level"], 12);
    helpshift.AddFlows({{"type", "faqs"}});
    helpshift.ShowConversation();
    EXPECT_EQ(desk.lastOptions["customContactUsFlows"]["type"], "faqs");
    helpshift.OpenFromPush({{"a", 1}});
    EXPECT_THAT(desk.shown, ElementsAre("faqs", "play", "conversation", R"(push {"a":1})"));
}

TEST_F(HelpshiftTest, UnreadAnswersAreCounted) {
    Start();
    EXPECT_EQ(Service<IHelpshift>().PendingNotificationsCount(), 3);
    // Text that merely begins with a number counts as 0, not as 3.
    desk.unread = "3 or 4";
    EXPECT_EQ(Service<IHelpshift>().PendingNotificationsCount(), 0);
}

TEST_F(HelpshiftTest, AClosedDeskDoesNothing) {
    {
        // The block ends the expected message with the start it belongs to.
        const Tests::ExpectedLog log("The desk is closed");
        desk.isBroken = true;
        Start();
    }
    EXPECT_FALSE(Service<IHelpshift>().IsEnabled());
    EXPECT_FALSE(Service<GameLoading::ICustomerSupportService>().CanHelp());
    // Must neither throw nor reach the desk: the empty list at the end covers this call too.
    Service<IHelpshift>().ShowConversation();
    // The other way to services without a desk: here the installer itself is told to use empty
    // ones.
    installer->UseEmpty = true;
    Start();
    Service<IHelpshift>().ShowFAQ();
    EXPECT_EQ(Service<IHelpshift>().UserData()->UserId, "0");
    EXPECT_THAT(desk.shown, IsEmpty());
}

} // namespace
