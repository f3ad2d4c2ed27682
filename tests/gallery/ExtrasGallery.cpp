// The wheels and the piggy bank.

#include "game/board/level/BaseBoardController.h"
#include "game/extras/piggy/PiggyBankPopupController.h"
#include "game/extras/wheel/SpinningWheelPopupController.h"
#include "game/model/levels/LevelModel.h"
#include "game/rewards/wheel/SpinningWheelController.h"
#include "game/ui/popups/Popups.h"
#include "tests/gallery/Gallery.h"
#include "tests/game/store/StoreTest.h"

namespace Lexmoor {
namespace {

// Fixture for the wheel and piggy bank screens. The date is fixed in the constructor, before a
// test loads the game, so that each run sees the same day. A test first gives player data and
// config, then loads or opens the map, and after that alternates Play steps with Look.
class Extras : public Gallery<StoreTest> {
protected:
    Extras() { SetDate("2027-03-02T10:00"); }
    ~Extras() override { End(); }

    /// The slot that the next spin lands on.
    static void Draw(WheelSection section, int slot) { Service<SpinningWheelPlayerModel>().DrawnSlot(section) = slot; }
    // Counts the rewards that stand before the first one whose Special() equals isSpecial. If the
    // first three are ordinary and the fourth is special, SlotOf(true) is 3 and SlotOf(false) is
    // 0. When no reward matches, the result is the length of the list, which is no valid slot.
    static int SlotOf(bool isSpecial) {
        int slot = 0;
        for (const auto& each : Service<SpinningWheelManager>().GetRewardList()) {
            if (each.Value->Special() == isSpecial)
                break;
            ++slot;
        }
        return slot;
    }
    // Plays level 24, which lies above the minimum level of 20 given here, until no word remains.
    // The switch and the config have to come before the map opens. It returns right after the last
    // swipe, so the caller has to wait for whatever follows the win.
    void WinALevelWithAPiggy() {
        SwitchOn("piggy_bank");
        GiveConfig(R"({"piggy_bank": {"globals": {"minimum_level": 20}}})");
        OpenMapAt(24);
        Play("tap play");
        WaitForWheel();
        // The first open word is looked up afresh on each turn, because every swipe changes the
        // list. The loop ends only if the swipes bring RemainingWords() down to 0.
        while (Scene().Board().RemainingWords() > 0)
            Play(Tests::SwipeStep(Scene().Board().OpenWords().front()->Word) + "\nframes 40");
    }
};

TEST_F(Extras, Wheels) {
    // The introductions are marked as finished so that they don't lie over the wheel. The single
    // ticket is spent on the free spin, which leads to the "nothing-left" picture.
    GivePlayer(R"({"resources": {"ticket": 1, "vip_wheel_ticket": 2}, "tutorial": {"finished_tutorials":
        ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial", "free_wheel_intro_tutorial",
        "premium_wheel_intro_tutorial"]}})");
    GivePlayerAtLevel(90);
    Load();
    Play("wait SpinningWheelPopup");
    Look("free", 1);
    Play("tap help\nwait SpinningWheelInfoPopup");
    Look("help");
    Play("tap SpinningWheelInfoPopup/ok\ngone SpinningWheelInfoPopup\ntap chances\nwait SpinningWheelRewardListPopup");
    Look("chances");
    Play("key Escape\ngone SpinningWheelRewardListPopup");

    // The slot has to be set before the tap on spin, since it decides the next spin.
    Draw(WheelSection::Free, SlotOf(false));
    Play("tap spin\nframes 60");
    // Zero seconds adds no frames after Settle(), so the wheel is still caught on its way.
    Look("spinning", 0);
    Play("wait prize/buttons/collect\nframes 30");
    Look("won");
    Play("tap collect\ngone prize");
    Look("nothing-left");

    Play("tap premium_tab\nwait premium_spin\nframes 30");
    Look("premium", 1);
    Draw(WheelSection::Premium, SlotOf(true));
    Play("tap premium_spin\nframes 20\ntap skip\nframes 15");
    Look("great-prize", 0);
    Play("tap collect\ngone prize\ntap close\ngone SpinningWheelPopup");
    // This popup comes up once the wheel is closed and would cover the button on the map.
    Play("wait LinkConnectionPopup\nframes 20\nkey Escape\ngone LinkConnectionPopup");
    Look("button-on-map", 1);
}

TEST_F(Extras, PiggyBank) {
    SwitchOn("piggy_bank");
    GiveConfig(R"({"piggy_bank": {"globals": {"minimum_level": 20}}})"); // before offers open by themselves
    GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 240}, "last_banks_emptied_amount": 2}})");
    OpenMapAt(24);
    Look("piggy-on-map", 1);
    Play("tap piggy_button\nwait PopupTutorialPiggyBankVariant");
    Look("piggy-explained");
    Play("tap PopupTutorialPiggyBankVariant/ok\nwait PiggyBankPopup");
    Look("piggy-filling", 1);
    Play("tap PiggyBankPopup/buy\nframes 30");
    Look("piggy-not-yet", 0);
    Play("tap PiggyBankPopup/panel/frame/close\ngone PiggyBankPopup");

    FakePurchases::ReportProducts(); // offline there is no price
    auto& bank = Service<PiggyBankManager>();
    // Parse puts new contents into the running bank. The popup was closed before and is opened
    // again afterwards, so that it starts from the new amount.
    bank.Parse(Json(R"({"piggy_bank": {"current_resources": {"gold": 800}, "last_banks_emptied_amount": 2}})"));
    PiggyBankPopupController::Open(TrackingOpenSource::PiggyBankPopup_ButtonSagaMap);
    Play("wait PiggyBankPopup");
    Look("piggy-ready", 1);
    Play("tap PiggyBankPopup/buy\nframes 70");
    Look("piggy-opens", 0);
    Play("frames 200\ntap PiggyBankPopup/panel/frame/close\ngone PiggyBankPopup");

    bank.Parse(Json(R"({"piggy_bank": {"current_resources": {"gold": 1200}, "last_banks_emptied_amount": 3}})"));
    PiggyBankPopupController::Open(TrackingOpenSource::PiggyBankPopup_ButtonSagaMap);
    Play("wait PiggyBankPopup");
    Look("piggy-full-and-free", 1);
}

TEST_F(Extras, Tutorials) {
    GiveGlobals(R"({"wheel_tutorial_level": 20})", "tutorials");
    GivePlayer(R"({"resources": {"ticket": 1}})");
    GivePlayerAtLevel(21);
    Load();
    Play("wait GUITutorial/arrow");
    Look("wheel-tutorial", 1);
    Play("tap wheel_button\nwait GUITutorial/spin");
    Look("wheel-tutorial-spin", 1);
    Play("tap spin\nframes 20");
}

TEST_F(Extras, PiggyTutorial) {
    SwitchOn("piggy_bank");
    // The list leaves out the piggy bank's own tutorial, so that one can still start.
    GivePlayer(R"({"tutorial": {"finished_tutorials": ["saga_map_tutorial", "shop_tutorial", "event_screen_tutorial",
        "vanity_tutorial", "collections_tutorial", "multiplayer_tutorial", "social_screen_tutorial"]}})");
    GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 12}}})");
    // No minimum level is configured in this test, so the player's level has to satisfy the config
    // in force.
    GivePlayerAtLevel(37);
    Load();
    Play("wait GUITutorial/arrow");
    Look("piggy-tutorial", 1);
    Play("tap piggy_button\nwait PopupTutorialPiggyBankVariant\nframes 20");
}

TEST_F(Extras, AfterALevel) {
    GivePlayer(R"({"resources": {"ticket": 1}, "piggy_bank": {"current_resources": {"gold": 590}}})");
    WinALevelWithAPiggy();
    Play("wait contribution\nframes 24");
    Look("coins-for-the-piggy", 0);
    Play("wait next_button");
    Look("piggy-and-wheel", 1.5);
}

TEST_F(Extras, AfterALevelWithAFullPiggy) {
    // Without a ticket, unlike the test above, the picture is about the piggy alone.
    GivePlayer(R"({"piggy_bank": {"current_resources": {"gold": 1200}}})");
    WinALevelWithAPiggy();
    Play("wait next_button");
    Look("full", 1.5);
}

} // namespace
} // namespace Lexmoor
