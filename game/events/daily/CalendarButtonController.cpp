/*
 * Decides from today's record whether the calendar needs an alert, and takes a tap to whichever
 * screen can open the daily puzzle. The button and the icon read the record through one helper, so
 * they agree on what counts as a win. The icon redraws when it is enabled, when its screen has
 * been shown and when the day changes, and each redraw also brings the player's alert flag up to
 * date.
 */
#include "game/events/daily/CalendarButtonController.h"

#include "game/events/daily/PlayerDailyPuzzleModel.h"
#include "game/map/main_menu/MainMenuController.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/map/page/SagaMapPage.h"
#include "game/model/dates/WallClock.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

// A record that exists but isn't Finished gives null too, so a mere attempt still leaves the alert
// on.
const FinishedDailyPuzzleModel* TodaysWin() {
    const auto* record =
        Service<PlayerDailyPuzzleModel>().GetFinishedDailyPuzzleModel(DateUtils::DateId(DateUtils::NowLocal()));
    return record && record->Finished ? record : nullptr;
}

} // namespace

bool CalendarButtonController::IsGameTypeUnlocked() const { return Service<IDailyPuzzle>().IsDailyPuzzleUnlocked(); }

bool CalendarButtonController::MustDisplayAlertIcon() const { return !TodaysWin(); }

void CalendarButtonController::OnClickImpl() {
    // The portrait menu is tried first; the title screen is looked for only when there is none.
    if (const PortraitMenuControl* menu = PortraitMenuControl::Find()) {
        Audio::Play("btn_main");
        return menu->GetSagaMap().LoadDailyPuzzle(false);
    }
    if (auto* title = UI::UIScreenManagerExtension::GetStackedComponent<MainMenuController>(&UI::Screens()))
        return title->OpenDailyPuzzle();
    std::string names;
    for (const UI::UIScreen* screen : UI::Screens().ScreenStack())
        names += screen->Object().Name() + "->";
    Log::e("CalendarButton expected to be in MapViewController or MainMenuController. But the current stack is: " +
           names);
}

void CalendarIconController::OnCreate() {
    // Without a screen above it, the icon relies on OnEnable and the new day alone.
    if (auto* screen = Object().GetInParents<UI::UIScreen>())
        screen->Shown.Add(Bind(this, [this](UI::UIScreen&) { UpdateIcon(); }));
    Service<WallClock>().OnNewDay.Add(Bind<&CalendarIconController::UpdateIcon>(this));
}

void CalendarIconController::UpdateIcon() {
    const FinishedDailyPuzzleModel* win = TodaysWin();
    const int best = static_cast<int>(_results.size()) - 1;
    // With four sprites best is 3, so 2 rewards pick sprite 2 and 5 rewards are held to sprite 3.
    _icon->SetSprite(win ? _results.at(std::clamp(win->AchievedRewards, 0, best)) : _alert);
    Service<PlayerModel>().ShowedDailyPuzzleAlert = !win;
}

void CalendarIconController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Required("alert", _alert);
    fields.Required("results", _results);
}

std::shared_ptr<Template> CalendarButtonSource::MapWidget() const {
    return Resources::Require<Template>("DailyPuzzles/CalendarButton");
}

} // namespace Lexmoor
