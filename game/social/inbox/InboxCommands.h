#pragma once

#include "framework/backend/sync/Command.h"
#include "game/social/inbox/InboxHistoryData.h"

namespace Lexmoor {

class InboxAddMessageCommand : public ServerSync::CustomCommand {
public:
    explicit InboxAddMessageCommand(const InboxHistoryData::Outgoing& message);
};

class InboxDeleteMessageCommand : public ServerSync::CustomCommand {
public:
    explicit InboxDeleteMessageCommand(const std::string& messageId);
};

} // namespace Lexmoor
