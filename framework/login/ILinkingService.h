#pragma once

#include "framework/login/ILink.h"

namespace Brindle::Login {

/// A link is logged in only when all bound rules agree.
class ILinkingRule {
public:
    virtual ~ILinkingRule() = default;
    virtual bool ValidateLink(ILink& link) = 0;
};

/// With an error come the users that were found before it.
using UsersDelegate = std::function<void(const UserList& users, const ErrorPtr& error)>;

/// Joins the player's account with those at other providers. Callbacks may be none.
class ILinkingService {
public:
    virtual ~ILinkingService() = default;

    virtual void AddLink(ILink* link) = 0;
    virtual void AddLinkingRule(ILinkingRule* rule) = 0;

    /// Logs the links in, one after the other. Their failures go to the `ILinkingErrorListener`s.
    virtual void LoginLinks(ErrorDelegate callback) = 0;
    /// This link and those added after it.
    virtual void LoginLink(ILink* link, ErrorDelegate callback) = 0;

    // What these are asked for ends with the run: after a restart, ask anew.
    virtual void GetUsersById(std::vector<std::uint64_t> userIds, UsersDelegate callback) = 0;
    virtual void GetUsersPhotos(UserList users, std::uint32_t photoSize, UsersDelegate callback) = 0;
    virtual void GetUsersPhotosById(std::vector<std::uint64_t> userIds, std::uint32_t photoSize,
                                    UsersDelegate callback) = 0;
};

class ILinkingStateListener {
public:
    virtual ~ILinkingStateListener() = default;
    /// `automatic`: the player had nothing to decide.
    virtual void OnLinkCompleted(ILink& link, bool automatic) = 0;
};

enum class LinkErrorType { Login, Link, LinkConfirm, LinkMapping };
ENUM_NAMES(LinkErrorType, Login, Link, LinkConfirm, LinkMapping)

class ILinkingErrorListener {
public:
    virtual ~ILinkingErrorListener() = default;
    virtual void OnLinkError(LinkErrorType type, const ErrorPtr& error) = 0;
};

} // namespace Brindle::Login
