/*
 * Plays the part of a sign-in provider with data from IEngineLinkDataProvider. Login and Logout
 * only switch the state and tell the listeners, while the other methods copy the provider's user
 * and friends into users, accounts and link requests. Match is the shared lookup that ties a game
 * user to one of the provider's entries.
 */
#include "framework/login/services/linking/EngineLink.h"

#include "framework/core/io/PathsManager.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

namespace Brindle::Login {
namespace {

constexpr LinkProvider kProvider = br::rpc::cindral::User::Link::ENGINE;
constexpr Pixel kMagenta{255, 0, 255, 255};

} // namespace

void EngineLink::InjectMembers(Dependency::Injector& injector) { injector.Required(_data); }

LinkProvider EngineLink::Provider() const { return kProvider; }

// Stores the state before raising the event, so listeners that ask for it see the new one. It
// raises even when the state is unchanged, for example on a second Login.
void EngineLink::ForceStateChange(LinkState state) {
    _state = state;
    _stateChanged.Raise(state);
}

// Completes before it returns: the state listeners run first, then the callback with no error.
void EngineLink::Login(ErrorDelegate callback) {
    ForceStateChange(LinkState::Connected);
    if (callback)
        callback(nullptr);
}

void EngineLink::UpdateUser(User& user) {
    if (const EngineUser* known = Match(user))
        user.AddName(kProvider, known->Name);
}

// Adds nothing until the link is connected, so a signed-out link leaves the user's accounts as
// they are.
void EngineLink::UpdateLocalUser(LocalUser& user) {
    if (_state != LinkState::Connected)
        return;
    user.AddLink({kProvider, _data->User().UserId});
    user.AddName(kProvider, _data->User().Name);
}

void EngineLink::AddLinkData(LinkRequest& request) {
    const EngineUser& user = _data->User();
    auto& engine = *request.mutable_engine();
    engine.set_external_id(user.UserId);
    engine.set_user_name(user.Name);
    engine.set_access_token(user.AccessToken);
    // The request carries the wanted response inside it, with the access token doubling as the
    // confirm token.
    auto& response = *engine.mutable_response();
    response.set_type(_data->LinkType());
    response.set_confirm_link_token(user.AccessToken);
    *response.mutable_info() = user.Info ? *user.Info : LinkInfo();
}

void EngineLink::GetFriendsData(std::vector<Account>& accounts) {
    for (const EngineUser& user : _data->Friends())
        accounts.push_back({kProvider, user.UserId});
}

void EngineLink::UpdateUserPhoto(UserPtr user, std::uint32_t photoSize, ErrorDelegate callback) {
    ErrorPtr error;
    try {
        // A user without an account at this link isn't an error; the callback then gets null and
        // no photo is added.
        if (!user->GetExternalId(kProvider).empty())
            SavePhoto(*user, static_cast<int>(photoSize));
    } catch (const Exception&) {
        error = Error::FromException(std::current_exception());
    }
    if (callback)
        callback(error);
}

void EngineLink::SavePhoto(User& user, int size) const {
    // Without a default photo a single magenta pixel is stretched to the requested size.
    const auto photo = _data->DefaultPhoto() ? _data->DefaultPhoto() : Texture::FromPixels(1, 1, {kMagenta});
    // The size is part of the name, so user 42 at 128 gets 42_128.png and keeps a separate file
    // for 256.
    const std::string path =
        PathsManager::Combine(PathsManager::TemporaryDataPath(),
                              Format("EngineLinkPhotosCacheFolder/{0}_{1}.png", std::to_string(user.Id), size));
    WriteWholeFile(path, photo->Resized(size, size)->ToPng());
    // Comes after the write, so a failed write that throws leaves no path to a missing file.
    user.AddPhotoPath(kProvider, path);
}

// Looks at the player first and then at the friends. The result points into the provider's data
// and is null for a stranger.
const EngineUser* EngineLink::Match(const User& user) const {
    if (user.HasLink(kProvider, _data->User().UserId))
        return &_data->User();
    for (const EngineUser& known : _data->Friends())
        if (user.HasLink(kProvider, known.UserId))
            return &known;
    return nullptr;
}

} // namespace Brindle::Login
