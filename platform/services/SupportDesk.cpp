/*
 * Answers requests for help by opening the game's own pages, whatever the options say. The unread
 * count is "0", posted to the main thread so that the callback does not run inside the request.
 */
#include "platform/services/SupportDesk.h"

#include "engine/base/MainThread.h"
#include "platform/OpenUrl.h"

namespace Engine {

void LocalSupportDesk::ShowFaqs(const Brindle::Json::JsonToken&) { OpenUrl("/pages/support"); }

void LocalSupportDesk::ShowFaqSection(const std::string& section, const Brindle::Json::JsonToken&) {
    OpenUrl("/pages/support/" + section);
}

void LocalSupportDesk::ShowConversation(const Brindle::Json::JsonToken&) { OpenUrl("/pages/contact"); }

void LocalSupportDesk::RequestUnreadMessageCount(std::function<void(const std::string& count)> answer) {
    MainThread::Post([answer = std::move(answer)] { answer("0"); });
}

} // namespace Engine
