/*
 * Writes and reads player profiles as two logged-in players, to check who may write, how names are
 * cut and what is refused. The helpers make one call each, and the test compares what is stored
 * before and after.
 */
#include "tests/server/ServerTest.h"

#include "BR/Rpc/Cindral/json.pb.h"
#include "BR/Rpc/UserProfile/user_profile_service.pb.h"

namespace Tests {
namespace {

namespace profiles = br::rpc::userprofile;

class UserProfileTest : public ServerTest {
protected:
    // The caller and the owner of the profile are given apart, so that one player can try to write
    // another's. `size` is the length of the payload in bytes.
    std::string Update(const Device& device, std::uint64_t userId, const std::string& name, size_t size = 2) {
        profiles::UpdateProfileRequest request;
        *request.mutable_request_context() = device.BasicContext();
        request.mutable_user_profile()->set_user_id(userId);
        request.mutable_user_profile()->set_user_name(name);
        br::rpc::cindral::Json json;
        json.set_payload(std::string(size, ' '));
        request.mutable_user_profile()->mutable_data()->PackFrom(json);
        return Call<profiles::UpdateProfileResponse>(device, "userprofile.UserProfileService/UpdateProfile", request)
            .Outcome;
    }
    profiles::UserProfile Retrieve(const Device& device, std::uint64_t userId) {
        profiles::RetrieveProfileRequest request;
        *request.mutable_request_context() = device.BasicContext();
        request.set_user_id(userId);
        const auto answer =
            Call<profiles::RetrieveProfileResponse>(device, "userprofile.UserProfileService/RetrieveProfile", request);
        EXPECT_EQ(answer.Outcome, "ok");
        return answer->user_profile();
    }

    Device ada = NewPlayer(1);
    Device ben = NewPlayer(2);
};

TEST_F(UserProfileTest, EverybodyReadsAProfileThatOnlyItsOwnerWrites) {
    EXPECT_EQ(Update(ada, 1, "Adalbert Größenwahn"), "ok");
    const auto profile = Retrieve(ben, 1);
    // Cut to 15 characters, not bytes: in UTF-8 these take 17, as ö and ß need two each.
    EXPECT_EQ(profile.user_name(), "Adalbert Größen");
    EXPECT_TRUE(profile.data().Is<br::rpc::cindral::Json>());

    EXPECT_EQ(Update(ben, 1, "Ben"), "access_restricted_error");
    EXPECT_EQ(Update(ada, 1, "Ada", 5000), "rpc_error");
    // Neither refused update has changed the name.
    EXPECT_EQ(Retrieve(ada, 1).user_name(), profile.user_name());
    // An unknown player is no error but an empty profile.
    EXPECT_EQ(Retrieve(ada, 99).ByteSizeLong(), 0);
}

} // namespace
} // namespace Tests
