/*
 * Keeps one profile per user, a name and a message stored as bytes. UpdateProfile accepts just the
 * caller's own user id and replaces the row, while RetrieveProfile reads the row of whichever user
 * the request names. The row goes when its user is deleted.
 */
#include "server/services/Services.h"

#include "BR/Rpc/UserProfile/user_profile_service.pb.h"

namespace Server {
namespace {

namespace profiles = br::rpc::userprofile;

constexpr size_t kLargestData = 4096;

profiles::UpdateProfileResponse UpdateProfile(Backend& backend, const Caller& caller,
                                              const profiles::UpdateProfileRequest& request) {
    const auto& profile = request.user_profile();
    if (profile.user_id() != caller.UserId)
        throw Refusal::AccessRestricted();
    const std::string data = profile.data().SerializeAsString();
    Require(data.size() <= kLargestData, "The profile is too large.");
    backend.Store.Query("REPLACE INTO profiles VALUES (?, ?, ?)", caller.UserId, CutName(profile.user_name()),
                        Blob{data});
    return {};
}

profiles::RetrieveProfileResponse RetrieveProfile(Backend& backend, const Caller&,
                                                  const profiles::RetrieveProfileRequest& request) {
    profiles::RetrieveProfileResponse response;
    // Made before the lookup, so a user without a profile is answered with an empty one, whose
    // user id is unset, and not with a refusal.
    auto& profile = *response.mutable_user_profile();
    if (const auto row = backend.Store.Find("SELECT name, data FROM profiles WHERE user_id = ?", request.user_id())) {
        profile.set_user_id(request.user_id());
        profile.set_user_name(row->Text(0));
        // A message without content serializes to no bytes; the data field then stays unset when
        // it is read back.
        if (const std::string data = row->Text(1); !data.empty())
            profile.mutable_data()->ParseFromString(data);
    }
    return response;
}

} // namespace

void AddUserProfileService(Router& router, Database& store) {
    store.Define(R"(CREATE TABLE IF NOT EXISTS profiles (
        user_id INTEGER PRIMARY KEY REFERENCES users ON DELETE CASCADE, name TEXT NOT NULL, data BLOB NOT NULL))");
    router.Add("/br.rpc.userprofile.UserProfileService/UpdateProfile", UpdateProfile);
    router.Add("/br.rpc.userprofile.UserProfileService/RetrieveProfile", RetrieveProfile, Access::AboutOthers);
}

} // namespace Server
