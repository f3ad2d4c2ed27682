/*
 * Installs an Apple login link over a phone that the test controls and follows one account from no
 * user, through login, to a dropped and restored connection. The fixture owns both the phone and
 * the installer: the phone is bound as IAppleSignIn, and the container gets its link from the
 * installer. A second test calls the empty service directly and needs no installation.
 */
#include "tests/framework/integrations/IntegrationTest.h"
#include "tests/support/ApplePhone.h"

#include "framework/integrations/providers/ProviderInstallers.h"
#include "framework/integrations/providers/apple/AppleSignIn.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

using namespace Brindle;
using testing::ElementsAre;

namespace {

class AppleTest : public Tests::IntegrationTest {
protected:
    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<AppleSignIn::IAppleSignIn>().ToInstance(&phone);
        container.Bind<Login::ILink>().ToMethod([this] { return installer.CreateLink(); });
    }

    Tests::ApplePhone phone;
    AppleSignInInstaller installer;
};

TEST_F(AppleTest, TheLinkTellsWhoHasSignedIn) {
    // Set before Install, since the container builds the link through CreateLink of this same
    // installer.
    installer.Settings.LoginWithUi = true;
    Install({});
    auto& link = Service<Login::ILink>();
    std::vector<Login::LinkState> states;
    link.AddStateChangeDelegate([&](Login::LinkState state) { states.push_back(state); });
    Login::LocalUser user;
    link.UpdateLocalUser(user);
    EXPECT_TRUE(user.Links.empty());

    link.Login([](const ErrorPtr& error) { EXPECT_FALSE(error); });
    link.UpdateLocalUser(user);
    EXPECT_EQ(user.GetExternalId(link.Provider()), "7");
    EXPECT_EQ(user.Name(), "Ada");
    Login::LinkRequest request;
    link.AddLinkData(request);
    EXPECT_EQ(request.apple().external_id() + " " + request.apple().auth_code(), "7 code");

    AppleSignIn::AppleSignInController().SwitchConnection();
    // The login gives Connected and the first switch Disconnected. The check stands before the
    // second switch, which brings the connection back.
    EXPECT_THAT(states, ElementsAre(Login::LinkState::Connected, Login::LinkState::Disconnected));
    AppleSignIn::AppleSignInController().SwitchConnection();
    EXPECT_TRUE(phone.isConnected);
    int code = 0;
    // The error is dereferenced unchecked, so the callback must get one; code would stay 0 if it
    // did not run before the next line.
    link.UpdateUserPhoto(nullptr, 100, [&](const ErrorPtr& error) { code = error->Code; });
    EXPECT_EQ(code, AppleSignIn::AppleSignInErrorCode::kUnavailable);
}

TEST_F(AppleTest, WithoutAServiceNobodySignsIn) {
    AppleSignIn::EmptyAppleSignIn service;
    std::string outcome;
    service.Login([&](const ErrorPtr& error) { outcome = error->Msg; }, true);
    EXPECT_EQ(outcome, "Empty AppleSignIn implementation");
}

} // namespace
