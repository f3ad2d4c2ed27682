#pragma once

// What can be asked of the social network; each request takes its outcome.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/logging/Error.h"

#include "engine/base/Enum.h"

#include <map>

namespace Brindle::Facebook {

struct FacebookRequest {
    AttrDic AdditionalData;

    std::string AdditionalDataJson() const;
};

/// An invitation or a gift to friends.
struct FacebookAppRequest : FacebookRequest {
    enum class FilterType { Everybody, AppUsers, AppNonUsers };
    struct FilterGroup {
        std::string Name;
        std::vector<std::string> UserIds;
    };

    FacebookAppRequest() = default;
    explicit FacebookAppRequest(std::string message) : Message(std::move(message)) {}

    std::string StringTo() const;
    /// Replaces the recipients by all parts of the text.
    void SetStringTo(const std::string& ids);
    /// Adds those that are new; false when there are none.
    bool AddTo(const std::string& ids);
    void SetSendObject(std::string objectId);
    void SetAskForObject(std::string objectId);
    /// The dialog's result. Recipients are only added.
    void SetResult(const AttrDic& result);
    void SetResultText(const std::string& json);
    std::string ToString() const;

    std::string RequestId;
    bool RequestCancelled = false;
    std::vector<std::string> To;
    std::string Message;
    std::string Title;
    AttrDic ResultParams;
    bool FrictionLess = false;
    /// "send" or "askfor"
    std::string ActionType;
    std::string ObjectId;
    std::vector<std::string> ExcludeIds;
    FilterType Filter = FilterType::Everybody;
    std::vector<FilterGroup> FilterGroups;
    std::vector<std::string> Filters;
};
ENUM_NAMES(FacebookAppRequest::FilterType, Everybody, AppUsers, AppNonUsers)

struct FacebookWallPost : FacebookRequest {
    struct Action {
        std::string Name;
        std::string Link;
    };

    FacebookWallPost(std::string name, std::string message) : Name(std::move(name)), Message(std::move(message)) {}

    void AddAction(std::string name, std::string link) { Actions.push_back({std::move(name), std::move(link)}); }
    /// Empty without actions.
    std::string GetActionsJson() const;
    std::string ToString() const;

    /// Empty or "me" for the player's own feed.
    std::string To;
    std::string Picture;
    std::string Link;
    std::string Name;
    std::string Caption;
    std::string Message;
    std::string Description;
    std::string PostId;
    std::vector<Action> Actions;
};

struct FacebookGraphQuery : FacebookRequest {
    enum class MethodType { GET, POST, DELETE };

    explicit FacebookGraphQuery(std::string path = {}, MethodType method = MethodType::GET)
        : Path(std::move(path)), Method(method) {}

    void AddParam(std::string_view key, const std::string& value) { Params.SetValue(key, value); }
    bool HasResponse() const { return Response.Count() > 0; }
    std::map<std::string, std::string> FlatParams() const;
    std::string ToString() const;

    std::string Path;
    MethodType Method;
    AttrDic Response;
    AttrDic Params;
};
ENUM_NAMES(FacebookGraphQuery::MethodType, GET, POST, DELETE)

} // namespace Brindle::Facebook
