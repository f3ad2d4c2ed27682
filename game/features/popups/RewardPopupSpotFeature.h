/*
 * Holds gifts that can be shown at given spots of the game and declares the popup that presents
 * one. A caller names a spot and either asks for the popup or just asks whether a gift is there; a
 * deep link is another way in. Rows of the table become a list of rewards, while the times of
 * giving are keyed by reward id. The popup works in two steps: Init hands it a reward, and OnOpen
 * follows when the player taps the box.
 */
#pragma once

// Gifts at certain moments of the game. The table "feature_reward_popup_spot".

#include "game/contracts/features/Features.h"
#include "game/features/core/Feature.h"
#include "game/features/popups/ConfiguredPopup.h"
#include "game/rewards/granting/RewardsAnimationConfig.h"

#include "framework/integrations/links/DeepLinkPlugins.h"

#include <set>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

class IRewardBoxAnimation;

enum class RewardPopupSpotLimitType { OncePerSession, OnlyOnce };
ENUM_TEXTS(RewardPopupSpotLimitType, (OncePerSession, "once_per_session"), (OnlyOnce, "only_once"))

struct RewardPopupSpotData {
    std::string Id;
    // A row is off, tied to no spot and limited to one gift a session unless its data says
    // otherwise.
    bool Enabled = false;
    TimeWindow Window;
    ConfiguredPopup::Texts Texts;
    OfferPopupSpotType SpotType = OfferPopupSpotType::None;
    RewardPopupSpotLimitType LimitType = RewardPopupSpotLimitType::OncePerSession;
    PopupDisplayData DisplayData;
    std::string RewardVisualId;
    ResourcePool Reward;
    bool ShowTimer = false;

    bool IsActive() const;
};

class RewardPopupSpotFeature : public Feature,
                               public FeatureStorageManager,
                               public IRewardPopupSpotFeature,
                               public Deeplink::IDeepLinkHandler {
public:
    std::string ConfigTableName() const override { return "feature_reward_popup_spot"; }
    /// With `onlyCheck` it shows nothing.
    bool TryShowRewardPopup(ScreenCallback onCreated, OfferPopupSpotType spot, bool onlyCheck) override;
    bool HasReward(OfferPopupSpotType spot) const override;
    /// "lexmoor://reward?spot-id=link" switches the reward "link" on, until it is given or the game ends.
    void HandleDeepLink(const Deeplink::DeepLinkData& data) override;
    void OnGiven(const std::string& rewardId);
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    std::string StorageKey() const override { return "reward_popup_spot"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    bool CheckRewardLimit(const RewardPopupSpotData& reward) const;

    AssetBundlesClient::AssetBundleManager* _assets = nullptr;
    std::vector<RewardPopupSpotData> _rewards;
    std::set<std::string> _enabledByLink;
    /// In server seconds, by their ids.
    std::map<std::string, std::int64_t> _lastGiven;
    // Kept in the same integer type as the times above, so a gift's last time can be compared with
    // it directly.
    std::int64_t _sessionStart = 0;
};

class RewardPopupController : public ConfiguredPopup {
public:
    static constexpr const char* kTemplate = "RewardPopup";

    void Init(const RewardPopupSpotData& reward);
    /// The player taps the box.
    void OnOpen();

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowBox();

    Ref<IRewardBoxAnimation> _box;
    std::string _rewardId;
    // Empty until a reward has supplied one, so it must be checked before use.
    std::optional<RewardsAnimationConfig> _config;
    bool _isOpened = false;
};

} // namespace Lexmoor
