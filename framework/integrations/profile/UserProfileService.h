#pragma once

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/integrations/IUserProfile.h"

#include "engine/base/Task.h"

#include <cstdint>
#include <map>
#include <memory>
#include <string>

namespace Brindle::GRPC {
class IGRPCBasicRequestContext;
class RpcException;
} // namespace Brindle::GRPC

namespace Brindle::UserProfile {

class UserProfileServiceClient;

/// The public profiles that the backend keeps. A cancelled call ends without a result; others fail with an
/// `RpcErrorException`.
class IUserProfileService {
public:
    virtual ~IUserProfileService() = default;

    /// False when it was cancelled.
    virtual Task<bool> UpdateProfile(ProfilePtr userProfile, CancellationToken cancellation) = 0;
    /// None when the player has no profile.
    virtual Task<ProfilePtr> RetrieveProfile(std::uint64_t userId, CancellationToken cancellation) = 0;
    /// Empty when there is no profile, or no answer.
    virtual Task<std::string> GetUserName(std::uint64_t userId, CancellationToken cancellation) = 0;
};

class UserProfileService : public Object, public IUserProfileService, public Dependency::IInjectable {
public:
    /// For an answer.
    static constexpr double Timeout = 60;

    void InjectMembers(Dependency::Injector& injector) override;

    Task<bool> UpdateProfile(ProfilePtr userProfile, CancellationToken cancellation) override;
    Task<ProfilePtr> RetrieveProfile(std::uint64_t userId, CancellationToken cancellation) override;
    Task<std::string> GetUserName(std::uint64_t userId, CancellationToken cancellation) override;

private:
    GRPC::IGRPCBasicRequestContext* _basicRequestContext = nullptr;
    UserProfileServiceClient* _grpcService = nullptr;
};

/// Remembers for a while what another profile service has answered.
class CachingUserProfileService : public Object, public IUserProfileService {
public:
    /// `cacheTimeout` is in seconds.
    CachingUserProfileService(IUserProfileService& service, std::int64_t cacheTimeout)
        : _userProfileService(service), _cacheTimeout(cacheTimeout) {}

    Task<bool> UpdateProfile(ProfilePtr userProfile, CancellationToken cancellation) override;
    Task<ProfilePtr> RetrieveProfile(std::uint64_t userId, CancellationToken cancellation) override;
    Task<std::string> GetUserName(std::uint64_t userId, CancellationToken cancellation) override;

private:
    struct UserProfileEntry {
        ProfilePtr UserProfile;
        std::int64_t Timestamp;
    };

    ProfilePtr RetrieveProfileFromCache(std::uint64_t userId) const;
    void AddProfileToCache(const ProfilePtr& userProfile);

    IUserProfileService& _userProfileService;
    std::int64_t _cacheTimeout;
    std::map<std::uint64_t, UserProfileEntry> _userProfileCache;
};

/// Without a backend everybody has the same empty profile.
class EmptyUserProfileService : public Object, public IUserProfileService {
public:
    EmptyUserProfileService();

    Task<bool> UpdateProfile(ProfilePtr, CancellationToken) override { return Task<bool>::FromResult(true); }
    Task<ProfilePtr> RetrieveProfile(std::uint64_t, CancellationToken) override {
        return Task<ProfilePtr>::FromResult(_default);
    }
    Task<std::string> GetUserName(std::uint64_t, CancellationToken) override {
        return Task<std::string>::FromResult({});
    }

private:
    ProfilePtr _default;
};

class UserProfileInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;

    bool UseEmpty = false;
    /// Seconds after which cached profiles count as outdated.
    std::int64_t CacheTimeout = 300;
};

} // namespace Brindle::UserProfile
