/*
 * Answers the profile service's calls by hand and watches when it asks the backend and when it
 * uses a profile it remembers. A request stays open until the test takes the call by its method
 * name and answers or fails it, so a task that is over at once shows that no call was needed. The
 * installer is kept by the fixture, which lets a test end the services, change a setting and
 * install them again. A last test reads portraits from a JSON configuration and needs no backend.
 */
#include "tests/framework/backend/BackendTest.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/integrations/profile/PortraitConfig.h"
#include "framework/integrations/profile/UserProfileService.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/UserProfile/user_profile_service.pb.h"

namespace {

using namespace Brindle;
using namespace Brindle::UserProfile;
namespace Wire = br::rpc::userprofile;

class UserProfileServiceTest : public Tests::BackendTest {
protected:
    UserProfileServiceTest() : installer(std::make_shared<UserProfileInstaller>()) { Install(); }
    // The offset is static and would otherwise move the clock of the tests that follow.
    ~UserProfileServiceTest() override { TimeUtils::SetOffset({}); }

    void BindMore(Dependency::IBindingContainer& container) override { container.Install(installer); }

    static Task<ProfilePtr> Retrieve(std::uint64_t id) {
        return Service<IUserProfileService>().RetrieveProfile(id, {});
    }
    static Wire::RetrieveProfileResponse Profile(std::uint64_t id, const std::string& name) {
        Wire::RetrieveProfileResponse response;
        response.mutable_user_profile()->set_user_id(id);
        response.mutable_user_profile()->set_user_name(name);
        return response;
    }

    std::shared_ptr<UserProfileInstaller> installer;
};

TEST_F(UserProfileServiceTest, AProfileIsAskedForOnceInAWhile) {
    const auto first = Retrieve(5);
    const auto call = backend->Take("RetrieveProfile");
    EXPECT_EQ(call->RequestAs<Wire::RetrieveProfileRequest>().user_id(), 5);
    call->Answer(Profile(5, "Eve"));
    EXPECT_EQ(first.Result()->user_name(), "Eve");
    // No call is taken here: the name comes from the profile remembered a moment ago.
    EXPECT_EQ(Service<IUserProfileService>().GetUserName(5, {}).Result(), "Eve");
    // After 301 seconds the remembered profile is too old, so the next request reaches the backend
    // again.
    TimeUtils::SetOffset(std::chrono::seconds(301));
    const auto second = Retrieve(5);
    // An answer without a name counts as no profile. The result is null, although the id is set
    // and "Eve" was known before.
    backend->Take("RetrieveProfile")->Answer(Profile(5, ""));
    EXPECT_EQ(second.Result(), nullptr);
}

TEST_F(UserProfileServiceTest, AProfileMayBeRememberedForEver) {
    End();
    // The largest value must mean for ever; simply added to the current time it would overflow.
    installer->CacheTimeout = std::numeric_limits<std::int64_t>::max();
    Install();
    Retrieve(5);
    backend->Take("RetrieveProfile")->Answer(Profile(5, "Eve"));
    EXPECT_TRUE(Retrieve(5).IsOver());
}

TEST_F(UserProfileServiceTest, OnlyWhatTheBackendHasIsRemembered) {
    const auto profile = std::make_shared<ProfileMessage>(Profile(1, "Ada").user_profile());
    const auto cancelled = Service<IUserProfileService>().UpdateProfile(profile, {});
    // A cancelled update gives false, while any other failure, such as the one below, is thrown by
    // Result.
    backend->Take("UpdateProfile")->Fail(GRPC::StatusCode::Cancelled);
    EXPECT_FALSE(cancelled.Result());
    // The profile of the cancelled update wasn't remembered, so this request has to wait for the
    // backend. It is never answered.
    EXPECT_FALSE(Retrieve(1).IsOver());
    const auto failed = Service<IUserProfileService>().UpdateProfile(profile, {});
    backend->Take("UpdateProfile")->Fail(GRPC::StatusCode::Unavailable);
    EXPECT_THROW(failed.Result(), GRPC::RpcErrorException);

    Service<IUserProfileService>().UpdateProfile(profile, {});
    // The answer holds no profile, so "Ada" below can only come from the profile that was sent.
    backend->Take("UpdateProfile")->Answer();
    EXPECT_EQ(Retrieve(1).Result()->user_name(), "Ada");
}

TEST_F(UserProfileServiceTest, WhoseNameIsUnknownHasNone) {
    const auto name = [] { return Service<IUserProfileService>().GetUserName(5, {}); };
    const auto found = name();
    backend->Take("RetrieveProfile")->Answer(Profile(5, "Eve"));
    EXPECT_EQ(found.Result(), "Eve");
    // GetUserName doesn't remember what it fetched: the second request needs a call of its own,
    // and its failure gives an empty name instead of "Eve". The error is logged, not thrown.
    const auto failed = name();
    const Tests::ExpectedLog log("as the test says");
    backend->Take("RetrieveProfile")->Fail(GRPC::StatusCode::Unavailable);
    EXPECT_EQ(failed.Result(), "");
}

TEST_F(UserProfileServiceTest, WithoutABackendEverybodyHasAnEmptyProfile) {
    End();
    installer->UseEmpty = true;
    Install();
    // The empty service returns a real profile without a name, not null, so callers can read it.
    EXPECT_EQ(Retrieve(5).Result()->user_name(), "");
    EXPECT_EQ(backend->Count("RetrieveProfile"), 0);
}

TEST(PortraitConfig, FindsPortraitsByTheirIds) {
    PortraitConfig config;
    Json::JsonSerializer().Populate(
        Json::ParseToken(
            R"({"portraitItems": [{"id": "cat", "portrait": "first"}, {"id": "cat", "portrait": "second"}]})"),
        config);
    ASSERT_TRUE(config.GetPortrait("cat"));
    // Two items share the id "cat", and the first one wins. The assertion before keeps a missing
    // portrait from being dereferenced.
    EXPECT_EQ(config.GetPortrait("cat")->RuntimeKey(), "first");
    const Tests::ExpectedLog log(R"(portrait:"fox" doesn't exist in PortraitConfig)");
    EXPECT_EQ(config.GetPortrait("fox"), nullptr);
}

} // namespace
