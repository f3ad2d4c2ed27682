/*
 * Keeps what is known of a user and decides when two records mean the same person. Names and photo
 * paths are short lists searched by provider, and their order settles which text is shown when no
 * provider is asked for. The photo is read from its path on demand and cached until another path
 * is added. The player's own record is filled from the login's messages on top of the same base,
 * so both kinds can be compared and combined.
 */
#include "framework/login/User.h"

#include "framework/core/utils/Format.h"
#include "framework/core/utils/RandomUtils.h"

#include "engine/base/Files.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <algorithm>

namespace Brindle::Login {
namespace {

// Overwriting keeps the entry's place, so a provider that is updated later doesn't lose its rank
// in `First`. With A "x" and B "y", setting A to "z" gives A "z", B "y".
void Set(User::TextsByProvider& texts, LinkProvider provider, std::string text) {
    const auto found = std::ranges::find(texts, provider, &User::TextsByProvider::value_type::first);
    if (found == texts.end())
        texts.emplace_back(provider, std::move(text));
    else
        found->second = std::move(text);
}

// An unknown provider and a stored empty text give the same result.
std::string Get(const User::TextsByProvider& texts, LinkProvider provider) {
    const auto found = std::ranges::find(texts, provider, &User::TextsByProvider::value_type::first);
    return found == texts.end() ? "" : found->second;
}

// Skips empty texts: with A "" and B "Ann" it returns "Ann".
std::string First(const User::TextsByProvider& texts) {
    const auto found = std::ranges::find_if(texts, [](const auto& entry) { return !entry.second.empty(); });
    return found == texts.end() ? "" : found->second;
}

} // namespace

// Each user built here gets a fresh `TempId`, even for an id that is already known; only copying a
// user carries the old one over.
User::User(std::uint64_t id, std::vector<Account> links, std::shared_ptr<const LinkInfo> info)
    : Id(id), TempId(RandomUtils::GetUuid()), Links(std::move(links)), _info(std::move(info)) {}

// Without info this is protobuf's shared default message, so callers needn't check for null.
// Otherwise the reference lives only as long as the message: don't keep it across `Combine`, which
// may release it.
const LinkInfo& User::Info() const { return _info ? *_info : LinkInfo::default_instance(); }

// Provider and external id must both match, as the same id may belong to different people at two
// providers.
bool User::HasLink(LinkProvider provider, const std::string& externalId) const {
    return std::ranges::find(Links, Account{provider, externalId}) != Links.end();
}

// The check comes before the move, which empties the account.
bool User::AddLink(Account account) {
    if (HasLink(account.Provider, account.ExternalId))
        return false;
    Links.push_back(std::move(account));
    return true;
}

// When the user has several accounts at the provider, this is the one that was linked first;
// `GetExternalIds` returns them all.
std::string User::GetExternalId(LinkProvider provider) const {
    const auto found = std::ranges::find(Links, provider, &Account::Provider);
    return found == Links.end() ? "" : found->ExternalId;
}

std::vector<std::string> User::GetExternalIds(LinkProvider provider) const {
    std::vector<std::string> ids;
    for (const Account& account : Links)
        if (account.Provider == provider)
            ids.push_back(account.ExternalId);
    return ids;
}

void User::AddName(LinkProvider provider, std::string name) { Set(Names, provider, std::move(name)); }
std::string User::GetName(LinkProvider provider) const { return Get(Names, provider); }
std::string User::Name() const { return First(Names); }

// The new path may be the one that `PhotoPath` returns, so the cached texture is dropped. Writing
// to `PhotoPaths` directly would leave the old texture in use.
void User::AddPhotoPath(LinkProvider provider, std::string path) {
    Set(PhotoPaths, provider, std::move(path));
    _photoTexture = nullptr;
}
std::string User::GetPhotoPath(LinkProvider provider) const { return Get(PhotoPaths, provider); }
std::string User::PhotoPath() const { return First(PhotoPaths); }

// The file is read only while there is no texture. A failed read caches nothing, so the next call
// tries again.
std::shared_ptr<Texture> User::PhotoTexture() const {
    if (const std::string path = PhotoPath(); !_photoTexture && !path.empty())
        if (const auto bytes = ReadWholeFile(path))
            _photoTexture = Texture::FromFile(*bytes);
    return _photoTexture;
}

// Replaces rather than merges: links, names, `TempId` and the cached texture all become the
// other's. The qualified call assigns only the `User` part, so a `LocalUser` keeps its session and
// its flags.
bool User::Combine(const User& other) {
    if (&other == this)
        return false;
    User::operator=(other);
    return true;
}

// Id 0 stands for no id and never matches: two users with id 0 are the same only through a common
// account. Such an account also makes ids 7 and 9 equal, so equality can't be replaced by
// comparing ids.
bool User::operator==(const User& other) const {
    return (Id != 0 && Id == other.Id) || std::ranges::any_of(Links, [&](const Account& account) {
               return other.HasLink(account.Provider, account.ExternalId);
           });
}

std::string User::ToString() const {
    std::string links;
    for (const Account& account : Links)
        links += (links.empty() ? "" : " ") + User_Link_Provider_Name(account.Provider) + ":" + account.ExternalId;
    return Format("[User: Id={0}, Names={1}, PhotoPaths={2}, Links={3}, Info={4}, TempId={5}]", std::to_string(Id),
                  Name(), PhotoPath(), links, Info().ShortDebugString(), TempId);
}

// The base gets only the id; the links follow in the body, while names, photos and `Info` start
// out empty. Of the registration time only whole seconds are taken.
LocalUser::LocalUser(const UserData& data, const TermsData& terms)
    : User(data.user_id()), SessionId(data.session_id()),
      RegistrationTime(DateTime::FromUnixSeconds(data.registration_ts().seconds())), IsNewUser(data.is_ngu()),
      UserImportance(data.user_importance()), IsCheater(data.is_cheater()), AdsCategory(data.ads_category()) {
    // Taken over as the backend lists them, without the check for duplicates that `AddLink` makes.
    for (const auto& account : data.linked_accounts())
        Links.push_back({account.provider(), account.external_id()});
    ApplyTerms(terms);
}

void LocalUser::ApplyTerms(const TermsData& terms) {
    IsAnonymous = terms.is_anonymous();
    IsFacebookEnabled = terms.facebook_enabled();
    IsUnderAgeOfConsent = terms.is_under_age_of_consent();
}

std::string LocalUser::ToString() const {
    return Format("{0} // [LocalUser: SessionId={1} RegistrationTime={2}]", User::ToString(), std::to_string(SessionId),
                  RegistrationTime.ToString("%m/%d/%Y %H:%M:%S"));
}

} // namespace Brindle::Login
