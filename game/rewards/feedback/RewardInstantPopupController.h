#pragma once

// Shows what was received as lines that rise and fade, then closes by itself. It grants nothing.

#include "game/model/Forward.h"
#include "game/ui/BackButtonManager.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class RewardPopupResourceWidget : public Component {
public:
    void Init(ResourceType type, const std::string& resourceName, std::int64_t amount);
    CanvasGroup* Group() const { return _group; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _icon;
    Ref<LocalizedTextBase> _text;
    Ref<CanvasGroup> _group;
};

class RewardInstantPopupController : public Component {
public:
    static void SpawnPopup(Callback<RewardInstantPopupController&> onCreated);

    /// `onClose` runs when the screen is removed.
    void Init(const ResourcePool& reward, Callback<> onClose = {});
    /// An item that the store lacks closes the popup.
    void Init(int storeItemId, Callback<> onClose);

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Animate(RewardPopupResourceWidget& line, int index);

    Ref<RewardPopupResourceWidget> _rewardTemplate;

    int _linesLeft = 0;
    Callback<> _onClose;
    BackButtonLock _backKey;
};

} // namespace Lexmoor
