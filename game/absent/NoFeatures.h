#pragma once

#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/features/Features.h"

namespace Lexmoor {

class NoEngagement : public Object, public IInGameNotificationManager, public IGameAppRaterHelper {
public:
    void AddMessage(std::shared_ptr<GameNotificationMessage>) override {}
    void CheckShowMessage() override {}
    void PauseVisualNotifications() override {}
    void OnLevelCompleted(bool) override {}
};

class NoPiggyBank : public Object, public IPiggyBank {
public:
    bool Active() const override { return false; }
    bool IsScheduleRunning() const override { return false; }
    int64_t LevelBankFillAmount() const override { return 0; }
};

class NoSpinningWheel : public Object, public IFreeSpinningWheelTicketsManager {
public:
    void GiveTicket() override {}
};

class NoGacha : public Object, public IGachaFeature {
public:
    void PrepareResourcePool(ResourcePool&) override {}
};

class NoHintBubble : public Object, public IHintBubbleSpawnController {
public:
    bool TryPreload() override { return false; }
    bool TrySpawnBubble(BoardSceneController&) override { return false; }
};

class NoAnnouncements : public Object, public IAnnouncementPopupFeature, public IRewardPopupSpotFeature {
public:
    bool TryShowAnnouncementPopup(ScreenCallback, bool) override { return false; }
    bool TryShowRewardPopup(ScreenCallback, OfferPopupSpotType, bool) override { return false; }
};

} // namespace Lexmoor
