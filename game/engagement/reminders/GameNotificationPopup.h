#pragma once

// Asks the player whether the game may remind, once in a while until they say yes.

#include "game/contracts/engagement/INotificationServices.h"
#include "game/model/Sections.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/popups/ConfirmationVariants.h"

#include "framework/dependency/IInjectable.h"

namespace Engine {
class LayoutElement;
}

namespace Lexmoor {

class ConfigModel;
class SimpleResourceWidgetContainer;

class GameNotificationConfirmationPopupController : public ConfirmationImagePopupController {
public:
    static constexpr const char* kTemplate = "ConfirmationImagePopup_NotificationsVariant";

    void Init(const ResourcePool& reward, bool displayReward, Callback<> onAccept, Callback<> onCancel);
    void VisitFields(FieldVisitor& fields) override;

private:
    /// Holds the picture and the rewards.
    Ref<LayoutElement> _art;
    Ref<SimpleResourceWidgetContainer> _rewards;
};

/// What the player has answered.
class GameNotificationPopupManager : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    bool CheckAppearNotificationPopup() const;
    void SpawnPopup(ScreenCallback onCreated, Callback<> onFlowFinish);

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    /// The first yes is rewarded, where the table has something for it.
    ResourcePool RewardForYes() const;
    void Accept(UI::UIScreen& popup, const Callback<>& onFlowFinish);
    void Cancel();
    /// When who says no now is asked again.
    std::int64_t NextTime() const;

    ConfigModel* _config = nullptr;
    PlayerModel* _player = nullptr;
    Notifications::INotificationServices* _services = nullptr;

    bool _rewarded = false;
    /// Not before this moment, in server seconds, nor before this level.
    std::int64_t _timestampToAppear = 0;
    int _levelToAppear = 0;
};

class GameNotificationPopups : public Object, public IPopupInserterSource {
public:
    std::shared_ptr<PopupInserter> CreateInserter(AutoPopup kind, bool fastPlay) override;
};

} // namespace Lexmoor
