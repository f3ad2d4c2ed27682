#pragma once

#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/duels/match/MatchInfo.h"
#include "game/ui/Forward.h"

namespace Lexmoor {

/// Somebody wants to play.
struct FriendlyMatchGameNotificationMessage : GameNotificationMessage {
    explicit FriendlyMatchGameNotificationMessage(MatchInfoPtr match) : Match(std::move(match)) {}

    MatchInfoPtr Match;

    MessageType Type() const override { return MessageType::FriendlyMatch; }
    /// One challenge at a time.
    bool CanAppear() const override;
    std::optional<bool> IsWaiting() const override;
};

/// A tap leads to the challenge, out of a level only when the player agrees.
class FriendlyMatchGameNotificationMessageController : public GameNotificationMessageController {
public:
    GameNotificationMessage::MessageType Type() const override {
        return GameNotificationMessage::MessageType::FriendlyMatch;
    }
    void Init(const GameNotificationMessage& message) override;
    void OnPress();

    void VisitFields(FieldVisitor& fields) override;

private:
    void GoToMatch(const MatchInfoPtr& match);

    Ref<LocalizedTextBase> _description;
    MatchInfoPtr _match;
};

} // namespace Lexmoor
