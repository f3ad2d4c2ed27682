#pragma once

// The social network's client on the phone. On the desktop the game plays it; see `IFacebookClient`'s bindings.

#include "engine/base/Task.h"

#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

class IFacebookClient {
public:
    struct Answer {
        std::string error = {}; // empty for a success
        bool isCancelled = false;
        std::string text = {};    // what was asked for: JSON, or the id of what was made
        std::string picture = {}; // a picture's file
    };
    struct AccessToken {
        std::string text;
        std::vector<std::string> permissions;
    };
    /// People whom the player can choose at once.
    struct FilterGroup {
        std::string name;
        std::vector<std::string> userIds;
    };
    struct AppRequest {
        std::string message;
        std::vector<std::string> to;
        std::vector<std::string> filters;
        std::vector<FilterGroup> filterGroups;
        std::vector<std::string> excludedIds;
        std::string data;
        std::string title;
    };
    struct FeedPost {
        std::string to;
        std::string link;
        std::string linkName;
        std::string linkCaption;
        std::string linkDescription;
        std::string picture;
    };

    virtual ~IFacebookClient() = default;

    virtual Task<> Initialize() = 0;
    virtual bool IsInitialized() const = 0;
    /// Only after `Initialize` in this run, which also takes up an earlier login.
    virtual bool IsLoggedIn() const = 0;
    virtual std::string AppId() const = 0;
    /// None while nobody is logged in.
    virtual std::optional<AccessToken> CurrentAccessToken() const = 0;

    /// Shows the network's own dialog.
    virtual Task<Answer> LogIn(std::vector<std::string> permissions) = 0;
    /// With the login that the device has stored.
    virtual Task<Answer> RetrieveLoginStatus() = 0;
    virtual void LogOut() = 0;

    /// `method` is GET, POST or DELETE.
    virtual Task<Answer> AskGraph(std::string path, std::string method, std::map<std::string, std::string> fields) = 0;
    virtual Task<Answer> ShowAppRequest(AppRequest request) = 0;
    virtual Task<Answer> ShowFeedPost(FeedPost post) = 0;
};

} // namespace Engine
