/*
 * Builds the list of friends' ids and implements the empty Facebook service. That service calls
 * each callback before the method returns, with a null error, which stands for success. Callers
 * must therefore be ready for an answer that arrives while they are still inside their own call.
 */
#include "framework/integrations/providers/facebook/BaseFacebook.h"

namespace Brindle::Facebook {
namespace {

// The argument types are deduced from the callback alone. Without type_identity_t, a bare nullptr
// or {} would take part in the deduction and the calls below would not compile.
template <class... Args>
void Reply(const std::function<void(Args...)>& callback, std::type_identity_t<Args>... args) {
    if (callback)
        callback(args...);
}

} // namespace

std::string BaseFacebook::GetFriendsIds(const FacebookFriendFilterDelegate& includeFriend) const {
    // A null filter lets every friend through. The comma goes in only once there is text: friends
    // 1, 2 and 3 with 2 filtered out give "1,3".
    std::string ids;
    for (const FacebookUser& each : _friends)
        if (!includeFriend || includeFriend(each))
            ids.append(ids.empty() ? "" : ",").append(each.UserId);
    return ids;
}

void EmptyFacebook::SetConnected(bool isConnected, const ErrorDelegate& cbk) {
    // The flag is set first, so that both the callback and the listeners, who come after it, see
    // the new state.
    _isConnected = isConnected;
    Reply(cbk, nullptr);
    _stateChange();
}

void EmptyFacebook::Login(ErrorDelegate cbk, bool) { SetConnected(true, cbk); }
void EmptyFacebook::Logout(ErrorDelegate cbk) { SetConnected(false, cbk); }
void EmptyFacebook::RefreshFriends(ErrorDelegate cbk) { Reply(cbk, nullptr); }
void EmptyFacebook::AskForPermissions(const std::vector<std::string>&, FacebookPermissionsDelegate cbk) {
    // No error, yet the list of granted permissions is empty.
    Reply(cbk, {}, nullptr);
}
// Photo and error are both null, so a null error alone does not promise a picture.
void EmptyFacebook::LoadPhoto(const std::string&, FacebookPhotoDelegate cbk) { Reply(cbk, nullptr, nullptr); }
void EmptyFacebook::SendAppRequest(std::shared_ptr<FacebookAppRequest> req,
                                   FacebookRequestDelegate<FacebookAppRequest> cbk) {
    Reply(cbk, std::move(req), nullptr);
}
void EmptyFacebook::PostOnWallWithDialog(std::shared_ptr<FacebookWallPost> pub,
                                         FacebookRequestDelegate<FacebookWallPost> cbk) {
    Reply(cbk, std::move(pub), nullptr);
}
void EmptyFacebook::QueryGraph(std::shared_ptr<FacebookGraphQuery> req,
                               FacebookRequestDelegate<FacebookGraphQuery> cbk) {
    Reply(cbk, std::move(req), nullptr);
}

} // namespace Brindle::Facebook
