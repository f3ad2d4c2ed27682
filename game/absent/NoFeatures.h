#pragma once

#include "game/contracts/features/Features.h"

namespace Lexmoor {

class NoGacha : public Object, public IGachaFeature {
public:
    void PrepareResourcePool(ResourcePool&) override {}
    void ShowEntries(const ResourcePool&) override {}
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
