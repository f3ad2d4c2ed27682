#pragma once

// Power-ups cost less for an hour or so. A popup offers it at certain moments, for nothing or for a video. The table
// "feature_happy_hour".

#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/features/PowerUpDiscount.h"
#include "game/contracts/store/Offers.h"
#include "game/features/core/Feature.h"
#include "game/features/core/StartHistory.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/offers/OfferRules.h"

#include "framework/runtime/scheduler/IUpdateable.h"

#include <map>
#include <set>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}
namespace Brindle::Scheduler {
class IUpdateScheduler;
}

namespace Lexmoor {

class TrackingManager;

enum class HappyHourStartType { FREE, VIDEO };
ENUM_TEXTS(HappyHourStartType, (FREE, "free"), (VIDEO, "video"))

struct HappyHourSpot {
    /// By their names.
    using Items = std::set<std::string>;

    HappyHourSpot() = default;
    explicit HappyHourSpot(const AttrDic& row);

    int Id = 0;
    // In seconds.
    std::int64_t Duration = 0;
    /// After a run, before the same spot may start again.
    std::int64_t Cooldown = 0;
    int DiscountPercent = 0;
    std::string TrackDescription;
    // Keys of texts.
    std::string TitleTid;
    std::string DescriptionTid;
    Items ItemNames;
};

struct HappyHourNotificationMessage : GameNotificationMessage {
    explicit HappyHourNotificationMessage(HappyHourSpot spot) : Spot(std::move(spot)) {}
    MessageType Type() const override { return MessageType::HappyHour; }
    /// One that had to wait until after the end isn't shown any more.
    std::optional<bool> IsWaiting() const override;

    HappyHourSpot Spot;
};

class HappyHourFeature : public Feature,
                         public FeatureStorageManager,
                         public IPopupSpotProvider,
                         public IPowerUpDiscount,
                         public IConfigGlobalsModifier,
                         public AppEvents::IAfterGameWasLoadedListener,
                         public AppEvents::IGameWillRestartListener,
                         public Scheduler::IUpdateable {
public:
    /// None while none is on.
    const HappyHourSpot* RunningSpot() const;
    std::int64_t RemainingRunningTime() const;

    const std::string& PopupBackgroundName() const { return _popupBackground; }
    std::string GetIconName(const HappyHourSpot& spot) const;

    bool TryShowPopup(ScreenCallback onCreated, OfferPopupSpotType type, bool onlyCheck) override;

    int DiscountOf(ResourceType powerUp) const override;
    std::optional<std::int64_t> LastSeconds() const override;

    bool Active() const override { return RunningSpot(); }
    ConfigGlobalsCategory Category() const override { return ConfigGlobalsCategory::Booster; }
    bool TryGetGlobal(std::string_view name, const Attr& defaultValue, Attr& modifiedValue) const override;

    std::string ConfigTableName() const override { return "feature_happy_hour"; }
    void InjectMembers(Dependency::Injector& injector) override;
    int AfterGameWasLoadedPriority() const override { return 1; }
    Routine AfterGameWasLoaded() override;
    int GameWillRestartPriority() const override { return 0; }
    void OnGameWillRestart() override;
    void Update() override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;

    std::string StorageKey() const override { return "happy_hour"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    struct SpotConfig {
        HappyHourSpot Spot;
        OfferPopupSpotType SpotType;
        HappyHourStartType StartType;
        int Priority;
        RuleList Rules;
    };

    const HappyHourSpot* LastStartedSpot() const;
    bool CanStart(const SpotConfig& config) const;
    void Start(const HappyHourSpot& spot);
    void DescribeRun(AttrDic& fields, const HappyHourSpot* spot) const;
    void TrackRun(const std::string& event, const HappyHourSpot* spot) const;
    /// To what analytics hear of payments.
    void AddRunTo(AttrDic& event);

    AssetBundlesClient::AssetBundleManager* _assets = nullptr;
    Scheduler::IUpdateScheduler* _scheduler = nullptr;
    RuleListParser* _rules = nullptr;

    /// By priority.
    std::vector<SpotConfig> _spots;
    std::string _popupBackground;
    std::string _defaultIcon;
    std::map<HappyHourSpot::Items, std::string> _icons;
    bool _boosterCountdownActive = false;
    std::int64_t _boosterCountdownTime = 0;
    bool _endMessageActive = false;
    std::int64_t _endMessageTime = 0;

    StartHistory _starts{"spot_id"};
    /// The spot of a document that was prepared to try one out; saved as it was read.
    std::optional<AttrDic> _testSpotData;
    HappyHourSpot _testSpot;
    bool _wasRunning = false;
    bool _sentEndMessage = false;
};

} // namespace Lexmoor
