/*
 * Fetches and stores public player profiles over gRPC, with a cache in front. UserProfileService
 * does the calls and turns a cancellation into an empty result and other failures into exceptions.
 * CachingUserProfileService wraps it, answers from memory while an entry is fresh and passes the
 * rest on. The installer binds the two as one IUserProfileService, or binds
 * EmptyUserProfileService instead when UseEmpty is set, so callers need not know which they have.
 */
#include "framework/integrations/profile/UserProfileService.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/grpc/BindGrpcClient.h"
#include "framework/backend/grpc/ServiceClient.h"
#include "framework/core/logging/Log.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Fields.h"

#include "BR/Rpc/Cindral/basic_request_context.pb.h"
#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/UserProfile/user_profile_service.pb.h"

namespace Brindle::UserProfile {

namespace Wire = br::rpc::userprofile;

// The strings are the service and method names that go to the server, so they must match the
// protocol's definition and not the C++ names.
class UserProfileServiceClient : public GRPC::ServiceClient {
public:
    explicit UserProfileServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.userprofile.UserProfileService";

    Unary<Wire::UpdateProfileRequest, Wire::UpdateProfileResponse> UpdateProfileAsync{this, "UpdateProfile"};
    Unary<Wire::RetrieveProfileRequest, Wire::RetrieveProfileResponse> RetrieveProfileAsync{this, "RetrieveProfile"};
};

namespace {

// Tells a missing profile from a real one by its content: it counts as missing when both the name
// and the data are empty, whatever its user id. A profile with a name and no data is kept.
bool IsNull(const ProfileMessage& profile) { return profile.user_name().empty() && profile.data().value().empty(); }

/// A cancellation is no failure.
void ThrowException(const GRPC::RpcException& failure, const char* rpcName) {
    // Logged before the test, so cancellations reach the log as well.
    GRPC::RpcExceptionExtensions::Log(failure, rpcName);
    if (!GRPC::RpcExceptionExtensions::GetError(failure).has_cancelled_error())
        GRPC::RpcExceptionExtensions::ThrowErrorException(failure, rpcName);
}

} // namespace

void UserProfileService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_basicRequestContext);
    injector.Required(_grpcService);
}

Task<bool> UserProfileService::UpdateProfile(ProfilePtr userProfile, CancellationToken cancellation) {
    Wire::UpdateProfileRequest request;
    *request.mutable_request_context() = _basicRequestContext->CreateContext();
    *request.mutable_user_profile() = *userProfile;
    try {
        co_await _grpcService->UpdateProfileAsync(request, {.Timeout = Timeout, .Cancellation = cancellation});
        co_return true;
    } catch (const GRPC::RpcException& failure) {
        // Returns normally only for a cancellation, which then falls through to the false below.
        ThrowException(failure, "UpdateProfile");
    }
    co_return false;
}

Task<ProfilePtr> UserProfileService::RetrieveProfile(std::uint64_t userId, CancellationToken cancellation) {
    Wire::RetrieveProfileRequest request;
    *request.mutable_request_context() = _basicRequestContext->CreateContext();
    request.set_user_id(userId);
    try {
        const auto response =
            co_await _grpcService->RetrieveProfileAsync(request, {.Timeout = Timeout, .Cancellation = cancellation});
        // An empty profile and a cancelled call both end in the nullptr below; a caller can't tell
        // them apart.
        if (!IsNull(response.user_profile()))
            co_return std::make_shared<ProfileMessage>(response.user_profile());
    } catch (const GRPC::RpcException& failure) {
        ThrowException(failure, "RetrieveProfile");
    }
    co_return nullptr;
}

// A name is for display, so a failed call is logged here and yields an empty string where
// RetrieveProfile would throw.
Task<std::string> UserProfileService::GetUserName(std::uint64_t userId, CancellationToken cancellation) {
    try {
        const ProfilePtr profile = co_await RetrieveProfile(userId, cancellation);
        co_return profile ? profile->user_name() : std::string();
    } catch (const GRPC::RpcErrorException& error) {
        Logging::Log::e(error.what());
    }
    co_return std::string();
}

// --- The cache -------------------------------------------------------------------------------------------------------

ProfilePtr CachingUserProfileService::RetrieveProfileFromCache(std::uint64_t userId) const {
    const auto found = _userProfileCache.find(userId);
    // An entry is fresh while its age is below the timeout. With 300 seconds, one stored at 1000
    // serves until 1299 and is outdated at 1300. Outdated entries stay in the map until a newer
    // profile overwrites them.
    const bool isFresh =
        found != _userProfileCache.end() && TimeUtils::Timestamp() - found->second.Timestamp < _cacheTimeout;
    return isFresh ? found->second.UserProfile : nullptr;
}

void CachingUserProfileService::AddProfileToCache(const ProfilePtr& userProfile) {
    // Replaces an older entry and restarts its time. The cache shares the object with the caller,
    // so later changes to the profile show up in the cache too.
    _userProfileCache[userProfile->user_id()] = {userProfile, TimeUtils::Timestamp()};
}

Task<bool> CachingUserProfileService::UpdateProfile(ProfilePtr userProfile, CancellationToken cancellation) {
    const bool isStored = co_await _userProfileService.UpdateProfile(userProfile, cancellation);
    // A cancelled update must not enter the cache, and a failed one throws before it gets here.
    // The entry is filed under the user id inside the profile.
    if (isStored)
        AddProfileToCache(userProfile);
    co_return isStored;
}

Task<ProfilePtr> CachingUserProfileService::RetrieveProfile(std::uint64_t userId, CancellationToken cancellation) {
    if (ProfilePtr known = RetrieveProfileFromCache(userId))
        co_return known;
    const ProfilePtr profile = co_await _userProfileService.RetrieveProfile(userId, cancellation);
    // A missing profile isn't remembered, so asking for such a player goes to the backend each
    // time.
    if (profile)
        AddProfileToCache(profile);
    co_return profile;
}

Task<std::string> CachingUserProfileService::GetUserName(std::uint64_t userId, CancellationToken cancellation) {
    if (const ProfilePtr known = RetrieveProfileFromCache(userId))
        co_return known->user_name();
    // The wrapped service returns just the name, so this path has no profile to put into the
    // cache.
    co_return co_await _userProfileService.GetUserName(userId, cancellation);
}

// One profile object is made here and shared by all callers of RetrieveProfile.
EmptyUserProfileService::EmptyUserProfileService() : _default(std::make_shared<ProfileMessage>()) {}

// --- The installer ---------------------------------------------------------------------------------------------------

void UserProfileInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    if (UseEmpty) {
        container.Bind<IUserProfileService>().ToSingle<EmptyUserProfileService>();
        // Without the gRPC client there is nothing to cache, so the bindings below are left out.
        return;
    }
    GRPC::BindGrpcClient<UserProfileServiceClient>(container);
    container.Bind<IUserProfileService>().ToSingle<UserProfileService>();
    // Wraps the bound service, so whoever asks for IUserProfileService gets the cache.
    // CacheTimeout is read when the wrapper is made, not here.
    container.Decorate<IUserProfileService>().WithMethod([this](IUserProfileService* service) {
        return std::make_unique<CachingUserProfileService>(*service, CacheTimeout);
    });
}

void UserProfileInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The result is dropped on purpose: resolving creates the service now and not at its first
    // use.
    container.Resolve<IUserProfileService>();
}

void UserProfileInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("useEmpty", UseEmpty);
    fields.Field("cacheTimeout", CacheTimeout);
    Installer::VisitFields(fields);
}

} // namespace Brindle::UserProfile
