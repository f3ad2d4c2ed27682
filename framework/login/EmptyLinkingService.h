/*
 * Stands in for the linking service where no accounts can be joined: links and rules are dropped
 * without being kept, and whatever takes a callback ends in an error at once.
 */
#pragma once

#include "framework/login/ILinkingService.h"

#include "engine/base/Object.h"

namespace Brindle::Login {

/// For builds without a backend.
class EmptyLinkingService : public Object, public ILinkingService {
public:
    void AddLink(ILink*) override {}
    void AddLinkingRule(ILinkingRule*) override {}
    void LoginLinks(ErrorDelegate callback) override;
    // The link is ignored, so one link gets the same refusal as all of them.
    void LoginLink(ILink*, ErrorDelegate callback) override { LoginLinks(std::move(callback)); }
    void GetUsersById(std::vector<std::uint64_t>, UsersDelegate callback) override { Refuse(callback); }
    void GetUsersPhotos(UserList, std::uint32_t, UsersDelegate callback) override { Refuse(callback); }
    void GetUsersPhotosById(std::vector<std::uint64_t>, std::uint32_t, UsersDelegate callback) override {
        Refuse(callback);
    }

private:
    static void Refuse(const UsersDelegate& callback);
};

} // namespace Brindle::Login
