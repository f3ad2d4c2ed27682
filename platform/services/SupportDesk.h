#pragma once

#include "framework/core/json/JsonToken.h"

#include "engine/base/Object.h"

#include <functional>
#include <string>

namespace Engine {

/// The customer support: questions with their answers, and a conversation. Options are JSON objects.
class ISupportDesk {
public:
    virtual ~ISupportDesk() = default;

    virtual void Install(const std::string& apiKey, const std::string& domain, const std::string& appId,
                         const Brindle::Json::JsonToken& options) = 0;
    virtual void Login(const std::string& userId) = 0;
    virtual void SetLanguage(const std::string& language) = 0;

    virtual void ShowFaqs(const Brindle::Json::JsonToken& options) = 0;
    virtual void ShowFaqSection(const std::string& section, const Brindle::Json::JsonToken& options) = 0;
    virtual void ShowConversation(const Brindle::Json::JsonToken& options) = 0;

    virtual void HandlePush(const Brindle::Json::JsonToken& data) = 0;
    virtual void RegisterPushToken(const std::string& token) = 0;
    /// The number comes as text, in a later frame.
    virtual void RequestUnreadMessageCount(std::function<void(const std::string& count)> answer) = 0;
};

/// Shows the game's own pages. Nobody reads messages, so none can be written.
class LocalSupportDesk : public Object, public ISupportDesk {
public:
    void Install(const std::string&, const std::string&, const std::string&, const Brindle::Json::JsonToken&) override {
    }
    void Login(const std::string&) override {}
    void SetLanguage(const std::string&) override {}

    void ShowFaqs(const Brindle::Json::JsonToken& options) override;
    void ShowFaqSection(const std::string& section, const Brindle::Json::JsonToken& options) override;
    void ShowConversation(const Brindle::Json::JsonToken& options) override;

    void HandlePush(const Brindle::Json::JsonToken&) override {}
    void RegisterPushToken(const std::string&) override {}
    void RequestUnreadMessageCount(std::function<void(const std::string& count)> answer) override;
};

} // namespace Engine
