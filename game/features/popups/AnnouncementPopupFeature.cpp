/*
 * Reads announcements from the configuration, picks the first that may show now and opens it as a
 * popup whose button leads elsewhere in the game. Showing one is what counts against its
 * frequency: the time is noted when its screen is created and goes into the feature's saved data.
 * The popup works on a copy of its row, so it doesn't depend on the list that SetConfig rebuilds.
 */
#include "game/features/popups/AnnouncementPopupFeature.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/MapNeighbours.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"
#include "game/model/dates/SavedTimestamp.h"
#include "game/model/utils/Documents.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

namespace Lexmoor {
namespace {

constexpr std::int64_t kDay = 24 * 60 * 60;

// Asked while a row is chosen, so that an announcement of an event that is over or has no levels
// left is passed over in favour of a later row.
bool CanRedirect(AnnouncementPopupRedirection redirection) {
    if (redirection != AnnouncementPopupRedirection::WordRow)
        return true;
    const auto* wordRow = FindService<IWordRowFeature>();
    return wordRow && wordRow->IsEventActive() && wordRow->AmountLevelsAvailable() > 0;
}

/// None where no page is named.
ItemIdentifier PageOf(AnnouncementPopupRedirection redirection) {
    using enum AnnouncementPopupRedirection;
    switch (redirection) {
    case Shop:
        return ItemIdentifier::Shop;
    case Vanity:
        return ItemIdentifier::VanityShop;
    case Events:
        return ItemIdentifier::Events;
    case Social:
        return ItemIdentifier::Social;
    // The word row and the next level aren't pages; the button's handler deals with them itself.
    default:
        return ItemIdentifier::None;
    }
}

} // namespace

// The window and the countdown must both use this clock. With two different ones the countdown
// would end earlier or later than the window does.
std::int64_t AnnouncementPopupSpotData::Now() const {
    return LocalTime ? DateUtils::NowLocalTimestamp() : DateUtils::NowServerTimestamp();
}

bool AnnouncementPopupSpotData::IsActive() const {
    return Enabled && Window.Contains(Now()) && VersionUtils::IsAppWithin(MinimumVersion);
}

void AnnouncementPopupFeature::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_assets);
    Feature::InjectMembers(injector);
}

void AnnouncementPopupFeature::SetConfig(const AttrDic& featureConfig, const AttrDic&) {
    LogMissingKeys(ConfigTableName(), featureConfig, {"popup_visuals", "announcements"});
    const auto displays = PopupDisplayData::ReadAll(featureConfig);
    _announcements.clear();
    ForEachRow(ConfigTableName(), featureConfig["announcements"], [&](const AttrDic& row) {
        const auto text = [&row](const char* key) { return row.GetValue(key).ToString(); };
        const auto display = displays.find(text("popup_visual"));
        // Such a row is dropped with a log entry, and the others are still read.
        if (display == displays.end()) {
            Log::e("Announcement " + text("id") + " has an unknown popup_visual: " + text("popup_visual"));
            return;
        }
        // Asked for ahead of time, even for rows that are disabled or out of their window, since
        // whether a row is active is decided only when a popup is wanted.
        _assets->DownloadPngAsyncRequestAndForget(display->second.Background);
        _announcements.push_back(
            {.Id = text("id"),
             .Enabled = row.GetValue("enabled").ToBool(),
             .MinimumVersion = text("minimum_version"),
             .Window = TimeWindow(row),
             .LocalTime = row.GetValue("local_time").ToBool(),
             .Texts = {text("title_tid"), text("header_tid"), text("description_tid")},
             .ButtonTid = text("button_tid"),
             .ShowClose = row.GetValue("show_close").ToBool(),
             .ShowTimer = row.GetValue("show_timer").ToBool(),
             .DisplayData = display->second,
             .Frequency = EnumUtils::FromDescription<AnnouncementPopupFrequency>(text("frequency")),
             .Redirection = EnumUtils::FromDescription<AnnouncementPopupRedirection>(text("redirection")),
             .ShowEndLevel = row.GetValue("show_end_level").ToBool()});
    });
}

void AnnouncementPopupFeature::CustomParseData(const AttrDic& data) {
    // Reading the saved data begins a session, so the times saved before it count as shown in an
    // earlier one.
    _sessionStart = DateUtils::NowServerTimestamp();
    _lastShown.clear();
    for (const AttrDic shown = data["last_shown"].AsDic(); const auto& [id, time] : shown)
        _lastShown[id] = SavedServerTimestamp(shown, id);
}

// Ids that the configuration no longer has are written as well, so a row that is taken out and
// comes back keeps its limit.
void AnnouncementPopupFeature::CustomSerializeData(AttrDic& data) const {
    AttrDic shown;
    for (const auto& [id, time] : _lastShown)
        shown.SetValue(id, time);
    data.Set("last_shown", shown);
}

bool AnnouncementPopupFeature::IsDue(const AnnouncementPopupSpotData& row) const {
    const auto last = _lastShown.find(row.Id);
    if (last == _lastShown.end())
        return true;
    switch (row.Frequency) {
    case AnnouncementPopupFrequency::OncePerDay:
        // A day is 24 hours from the last showing, not a calendar day. One shown at 1000 is due
        // again from 87401, as 1000 + 86400 must be less than now.
        return last->second + kDay < DateUtils::NowServerTimestamp();
    case AnnouncementPopupFrequency::OncePerSession:
        // One shown in the very second the session began counts as shown in this session.
        return last->second < _sessionStart;
    case AnnouncementPopupFrequency::OnlyOnce:
        return false;
    }
    // Only a value outside the enum gets here, and it is held back once it has been shown.
    return false;
}

bool AnnouncementPopupFeature::TryShowAnnouncementPopup(ScreenCallback onCreated, bool endLevel) {
    if (!IsUnlocked())
        return false;
    // The order of the rows is their priority. At a level's end only rows marked for it count;
    // elsewhere the mark makes no difference.
    const auto row = std::ranges::find_if(_announcements, [&](const AnnouncementPopupSpotData& each) {
        return each.IsActive() && IsDue(each) && CanRedirect(each.Redirection) && (!endLevel || each.ShowEndLevel);
    });
    if (row == _announcements.end())
        return false;
    // The row is copied because the list may be rebuilt before the screen exists. The time is
    // noted in here, so a popup whose screen is never created doesn't use up its turn.
    PushPopup(AnnouncementPopupController::kTemplate, [this, announcement = *row, onCreated](UIScreen& screen) {
        _lastShown[announcement.Id] = DateUtils::NowServerTimestamp();
        screen.Get<AnnouncementPopupController>()->Init(announcement);
        onCreated(screen);
    });
    return true;
}

// --- The popup -------------------------------------------------------------------------------------------------------

void AnnouncementPopupController::Init(const AnnouncementPopupSpotData& announcement) {
    _redirection = announcement.Redirection;
    _showClose = announcement.ShowClose;
    // An end of 0 means the window is open, so there is nothing to count down to even if the row
    // wants a timer.
    const bool hasTimer = announcement.ShowTimer && announcement.Window.End;
    InitLook(announcement.DisplayData, announcement.Texts,
             hasTimer ? std::optional(announcement.Window.End - announcement.Now()) : std::nullopt);
    _buttonText->SetTextKey(announcement.ButtonTid);
    _closeButton->Init(_showClose ? announcement.DisplayData.CloseButton : std::nullopt);
}

void AnnouncementPopupController::OnActionButtonPressed() {
    using enum AnnouncementPopupRedirection;
    // Null when no board is on the stack. The popup can lie over a board as well as over the map,
    // and the steps below depend on which.
    auto* board = UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
    if (auto* menu = PortraitMenuControl::Find()) {
        if (_redirection == PlayLevel)
            return board ? Close() : SagaMapPage::PlayNextLevel(); // from a level's end the next one is played anyway
        if (_redirection == WordRow) {
            menu->GetSagaMap().OpenWordRow("announcement_popup");
            return Close();
        }
        if (const ItemIdentifier page = PageOf(_redirection); page != ItemIdentifier::None) {
            // If the event map can't be left, the popup stays open and the button can be pressed
            // again.
            if (!menu->LeaveEventMap())
                return;
            menu->GoToImmediateAllowSame(page);
        }
    }
    // Pages get here after the menu has switched to them, so that leaving the board reveals the
    // right one. Without a menu each redirection ends up here and merely leaves the board.
    if (board) {
        // The board waits until nothing lies above it.
        for (UIScreen* above : UI::Screens().ScreenStack()) {
            if (above == &board->UiScreen())
                break;
            // This popup is spared here, as Close below takes it away last.
            if (above != Get<UIScreen>())
                UI::Screens().Hide(above, true, true);
        }
        board->GoToNodeMap();
    }
    Close();
}

// Without a close button the popup is left through its action button or when the countdown ends,
// which calls Close directly.
void AnnouncementPopupController::CloseScreen() {
    if (_showClose)
        Close();
}

void AnnouncementPopupController::VisitFields(FieldVisitor& fields) {
    ConfiguredPopup::VisitFields(fields);
    fields.Required("buttonText", _buttonText);
    fields.Required("closeButton", _closeButton);
    fields.Operation<&AnnouncementPopupController::OnActionButtonPressed>("OnActionButtonPressed", this);
    fields.Operation<&AnnouncementPopupController::CloseScreen>("Close", this);
}

} // namespace Lexmoor
