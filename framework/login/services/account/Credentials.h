#pragma once

// What a device makes up to be somebody, and where it keeps the secret half.

#include "framework/Forward.h"

#include "engine/base/Object.h"

#include <cstdint>
#include <optional>
#include <string>

namespace Brindle::Login {

class CredentialsUtils {
public:
    /// The time in seconds, then 31 random bits.
    static std::uint64_t GenerateUserId();
    static std::string GenerateSecurityToken();
};

class IUserIdGenerator {
public:
    virtual ~IUserIdGenerator() = default;
    virtual std::uint64_t GenerateNewUserId() = 0;
};

class DefaultUserIdGenerator : public Object, public IUserIdGenerator {
public:
    std::uint64_t GenerateNewUserId() override { return CredentialsUtils::GenerateUserId(); }
};

class ISecurityTokenGenerator {
public:
    virtual ~ISecurityTokenGenerator() = default;
    virtual std::string GenerateNewSecurityToken() = 0;
};

class DefaultSecurityTokenGenerator : public Object, public ISecurityTokenGenerator {
public:
    std::string GenerateNewSecurityToken() override { return CredentialsUtils::GenerateSecurityToken(); }
};

/// Secrets among the player's files, a file for each, encrypted (AES-GCM) with a key that is made of this device's
/// identity: a copy of the files is of no use elsewhere. Failures raise an `IoException`.
class CredentialStore {
public:
    /// None when there is no such secret. A file that can't be decrypted is moved aside, and counts as missing. One
    /// that can't be read is a failure, and stays.
    static std::optional<std::string> Load(const std::string& name);
    static void Save(const std::string& name, const std::string& secret);
    static void Remove(const std::string& name);
};

} // namespace Brindle::Login
