#pragma once

#include "framework/core/utils/DateTime.h"
#include "framework/login/Messages.h"

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Engine {
class Texture;
}

namespace Brindle::Login {

/// Who somebody is at one provider.
struct Account {
    LinkProvider Provider{};
    std::string ExternalId;

    bool operator==(const Account&) const = default;
};

/// A user of the platform: the player or anybody else. Texts that aren't known are empty.
class User {
public:
    /// In the order in which they were added.
    using TextsByProvider = std::vector<std::pair<LinkProvider, std::string>>;

    explicit User(std::uint64_t id = 0, std::vector<Account> links = {}, std::shared_ptr<const LinkInfo> info = {});
    virtual ~User() = default;
    User(const User&) = default;
    User& operator=(const User&) = default;

    /// 0 for somebody who doesn't play the game.
    std::uint64_t Id = 0;
    /// Finds the user again while there is no id.
    std::string TempId;
    std::vector<Account> Links;
    TextsByProvider Names;
    TextsByProvider PhotoPaths;

    /// What the game's backend tells about the user.
    const LinkInfo& Info() const;
    bool AppInstalled() const { return Id != 0; }

    bool HasLink(LinkProvider provider, const std::string& externalId) const;
    /// False when the user has it already.
    bool AddLink(Account account);
    std::string GetExternalId(LinkProvider provider) const;
    std::vector<std::string> GetExternalIds(LinkProvider provider) const;

    void AddName(LinkProvider provider, std::string name);
    std::string GetName(LinkProvider provider) const;
    /// The first that any provider knows.
    std::string Name() const;

    void AddPhotoPath(LinkProvider provider, std::string path);
    std::string GetPhotoPath(LinkProvider provider) const;
    std::string PhotoPath() const;
    /// Read when first asked for; none without a photo.
    std::shared_ptr<Texture> PhotoTexture() const;

    /// Takes all that the other knows; false when that is this very object.
    bool Combine(const User& other);
    /// The same person: both have one id, or an account in common.
    bool operator==(const User& other) const;
    virtual std::string ToString() const;

private:
    std::shared_ptr<const LinkInfo> _info;
    mutable std::shared_ptr<Texture> _photoTexture;
};

using UserPtr = std::shared_ptr<User>;
using UserList = std::vector<UserPtr>;

/// The player, as the last login told.
class LocalUser : public User {
public:
    LocalUser() = default;
    LocalUser(const UserData& data, const TermsData& terms);

    std::uint64_t SessionId = 0;
    DateTime RegistrationTime;
    bool IsNewUser = false;
    Importance UserImportance{};
    bool IsCheater = false;
    std::string AdsCategory;

    bool IsAnonymous = false;
    bool IsFacebookEnabled = false;
    bool IsUnderAgeOfConsent = false;

    bool IsPayer() const { return UserImportance != Importance{}; }
    /// Takes the three legal flags.
    void ApplyTerms(const TermsData& terms);
    std::string ToString() const override;
};

} // namespace Brindle::Login
