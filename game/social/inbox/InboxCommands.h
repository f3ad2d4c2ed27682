/*
 * Commands that add a message to the server's inbox or delete one by its id; the constructors do
 * all the work.
 */
#pragma once

#include "game/social/inbox/InboxHistoryData.h"

#include "framework/backend/sync/Command.h"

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
