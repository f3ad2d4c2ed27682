/*
 * Keeps the configured announcements together with the times they were last shown, and declares
 * the popup that shows one. The feature asks IsActive about the row itself and IsDue about the
 * player's history, then hands a copy to the controller. The controller keeps just what its
 * buttons need later: the redirection and whether it may be closed.
 */
#pragma once

// News: a popup that leads somewhere. The table "feature_announcement_popup".

#include "game/contracts/features/Features.h"
#include "game/features/core/Feature.h"
#include "game/features/popups/ConfiguredPopup.h"
#include "game/ui/BackButtonManager.h"

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

// Measured from the last showing; a row that was never shown is due whatever it has here.
enum class AnnouncementPopupFrequency { OncePerDay, OncePerSession, OnlyOnce };
ENUM_TEXTS(AnnouncementPopupFrequency, (OncePerDay, "once_per_day"), (OncePerSession, "once_per_session"),
           (OnlyOnce, "only_once"))

/// Where the popup's button leads.
enum class AnnouncementPopupRedirection { None, Shop, Vanity, Events, Social, PlayLevel, WordRow };
ENUM_TEXTS(AnnouncementPopupRedirection, (None, "none"), (Shop, "shop"), (Vanity, "vanity"), (Events, "events"),
           (Social, "social"), (PlayLevel, "play_level"), (WordRow, "wordrow"))

struct AnnouncementPopupSpotData {
    // The saved times go by this. Rows that share an id share their limit, and a changed id is due
    // again.
    std::string Id;
    bool Enabled = false;
    std::string MinimumVersion;
    // In seconds; the start belongs to it, the end doesn't.
    TimeWindow Window;
    /// Whether the times are those of the device's clock.
    bool LocalTime = false;
    ConfiguredPopup::Texts Texts;
    std::string ButtonTid;
    bool ShowClose = false;
    bool ShowTimer = false;
    PopupDisplayData DisplayData;
    AnnouncementPopupFrequency Frequency = AnnouncementPopupFrequency::OncePerDay;
    AnnouncementPopupRedirection Redirection = AnnouncementPopupRedirection::None;
    // Allows it at a level's end in addition to the other moments, not instead of them.
    bool ShowEndLevel = false;

    // What is compared with Window must come from here, because LocalTime picks the clock.
    std::int64_t Now() const;
    // Leaves out the frequency, which needs the saved times.
    bool IsActive() const;
};

class AnnouncementPopupFeature : public Feature, public FeatureStorageManager, public IAnnouncementPopupFeature {
public:
    std::string ConfigTableName() const override { return "feature_announcement_popup"; }
    /// The first row that may show now.
    bool TryShowAnnouncementPopup(ScreenCallback onCreated, bool endLevel) override;
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) override;
    std::string StorageKey() const override { return "announcement_popup"; }
    void CustomParseData(const AttrDic& data) override;
    void CustomSerializeData(AttrDic& data) const override;

private:
    bool IsDue(const AnnouncementPopupSpotData& row) const;

    AssetBundlesClient::AssetBundleManager* _assets = nullptr;
    std::vector<AnnouncementPopupSpotData> _announcements;
    /// In server seconds, by their ids.
    std::map<std::string, std::int64_t> _lastShown;
    // In server seconds, set whenever the saved data is read.
    std::int64_t _sessionStart = 0;
};

class AnnouncementPopupController : public ConfiguredPopup, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "AnnouncementPopup";

    void Init(const AnnouncementPopupSpotData& announcement);
    void OnActionButtonPressed();

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _buttonText;
    Ref<UiAssetController> _closeButton;

    AnnouncementPopupRedirection _redirection = AnnouncementPopupRedirection::None;
    // While false, CloseScreen does nothing.
    bool _showClose = false;
};

} // namespace Lexmoor
