/*
 * Shows the player's name, avatar and statistics in a popup, and a button that opens it. The popup
 * fills its rows from the player model when it is shown, and reads just the name and avatar again
 * when it is uncovered. Each row is a label with a run of dots and a number, set first and then
 * laid out, since the layout depends on the number's width. The button keeps itself current
 * through subscriptions to avatar and language changes, and also refreshes when the popup is
 * hidden.
 */
#include "game/profile/ProfilePopupController.h"

#include "game/contracts/events/Events.h"
#include "game/cosmetics/avatars/AvatarHelper.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/UserNameUtils.h"
#include "game/profile/EditProfilePopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

// --- A row -----------------------------------------------------------------------------------------------------------

void StatController::SetValue(const std::string& key, std::int64_t value) {
    // The number of dots is the same for every row, whatever its width; UpdateGeometry() sets how
    // much of the label has room.
    constexpr size_t kDots = 116;
    if (_localizedText)
        _localizedText->SetLocalizedTextKey(LocalizeTextKey(key).AddParamText(std::string(kDots, '.')));
    if (_amountText)
        _amountText->SetText(std::to_string(value));
}

// Call it after SetValue(), as it measures the number that is shown now. In a row 600 wide with a
// number of 48, the gap makes that 60 and the label gets 540.
void StatController::UpdateGeometry() {
    constexpr float kGap = 12;
    if (!_localizedText)
        return;
    // The label starts at the edge where reading begins and the number sits at the opposite one,
    // so a right-to-left text swaps both.
    const bool isFromRight = _localizedText->Get<Text>()->Style().isRightToLeft;
    const float numberWidth = _amountText ? _amountText->PreferredWidth() + kGap : 0;
    _localizedText->GetTransform().SetInset(isFromRight ? Transform::Edge::Right : Transform::Edge::Left, 0,
                                            GetTransform().Width() - numberWidth);
    if (_amountText)
        _amountText->SetAlignment(isFromRight ? HorizontalAlignment::Left : HorizontalAlignment::Right);
}

void StatController::VisitFields(FieldVisitor& fields) {
    fields.Field("localizedText", _localizedText);
    fields.Field("amountText", _amountText);
}

// --- The popup -------------------------------------------------------------------------------------------------------

void ProfilePopupController::OnCreate() {
    Get<UIScreen>()->Show.Add(Bind(this, [this](UIScreen&) {
        ShowPlayer();
        ShowStatistics();
    }));
    // The edit popup may have changed the name or the avatar while it lay on top. The statistics
    // are not read again here; they keep the values from the last Show.
    Get<UIScreen>()->Uncovered.Add(Bind(this, [this](UIScreen&) { ShowPlayer(); }));
}

void ProfilePopupController::ShowPlayer() {
    ShowPlayerName(*_playerName);
    AvatarHelper::LoadPlayerAvatar(*_profileImage);
}

void ProfilePopupController::ShowStatistics() {
    // The value goes in before the geometry, or the label would be cut for the previous number.
    const auto show = [](StatController* row, const char* key, std::int64_t value) {
        row->SetValue(key, value);
        row->UpdateGeometry();
    };
    const PlayerModel& player = Service<PlayerModel>();
    const PlayerStatistics& statistics = player.PlayerStatistics;
    show(_score, "tid_profile_wisdom", statistics.Score());
    show(_actualLevel, "tid_profile_max_level", player.LanguagesProgressionData.MaxLevelShown());
    show(_wordsFound, "tid_profile_total_words_found", statistics.TotalWordsFound());
    show(_bonusWordsFound, "tid_profile_bonus_words_found", statistics.TotalBonusWordsFound());
    show(_comboStreaks, "tid_profile_combo_streak", statistics.ComboStreaks);
    // The booster rows are given their counts without UpdateGeometry(), so nothing here changes
    // their layout.
    _booster1->SetValue({}, statistics.UseHintPowerUp);
    _booster2->SetValue({}, statistics.UseSelectPowerUp);
    _booster3->SetValue({}, statistics.UseSuperHintPowerUp);
    _booster4->SetValue({}, statistics.UseFireflyPowerUp);
    show(_dailyPuzzleCompleted, "tid_profile_puzzle_completed", statistics.DailyPuzzlesCompleted());
    show(_starsReached, "tid_profile_stars_reached", statistics.DailyStarsReached());
    show(_amountStickers, "tid_profile_amount_stickers", statistics.AmountStickersUnlocked());
    // The lock is on for as long as the daily puzzle is not unlocked.
    _dailyPuzzleLock->SetActive(!Service<IDailyPuzzle>().IsDailyPuzzleUnlocked());
}

void ProfilePopupController::OnEditProfileClick() {
    // The source is set while the popup is being created, so that it is known by the time a name
    // is saved. It also ends up in the tracking data.
    PushPopup<EditProfilePopupController>(EditProfilePopupController::kTemplate, [](EditProfilePopupController& popup) {
        popup.Init(PlayerNameEditionSource::FromPlayerProfile);
    });
}

void ProfilePopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void ProfilePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("profileImage", _profileImage);
    fields.Required("playerName", _playerName);
    fields.Required("score", _score);
    fields.Required("actualLevel", _actualLevel);
    fields.Required("wordsFound", _wordsFound);
    fields.Required("bonusWordsFound", _bonusWordsFound);
    fields.Required("comboStreaks", _comboStreaks);
    fields.Required("booster1", _booster1);
    fields.Required("booster2", _booster2);
    fields.Required("booster3", _booster3);
    fields.Required("booster4", _booster4);
    fields.Required("dailyPuzzleCompleted", _dailyPuzzleCompleted);
    fields.Required("starsReached", _starsReached);
    fields.Required("amountStickers", _amountStickers);
    fields.Required("dailyPuzzleLock", _dailyPuzzleLock);
    fields.Operation<&ProfilePopupController::OnEditProfileClick>("OnEditProfileClick", this);
    fields.Operation<&ProfilePopupController::Close>("Close", this);
}

// --- The profile's button --------------------------------------------------------------------------------------------

void ProfileButtonController::OnStart() {
    _playerImageChanged = AvatarHelper::OnPlayerImageChange().Subscribe([this] {
        ShowPicture();
        ShowName(); // an account that was connected brings both
    });
    // The score's label is a translated text with a parameter, so it has to be built again in the
    // new language; ShowName() does that along with the name.
    _languageChanged = Service<Locale::ILocalizationManager>().LanguageDataLoaded().Subscribe([this] { ShowName(); });
    ShowPicture();
    ShowName();
}

void ProfileButtonController::ShowPicture() { AvatarHelper::LoadPlayerAvatar(*_profileImage); }

void ProfileButtonController::ShowName() {
    const auto& player = Service<PlayerModel>();
    if (_playerName)
        ShowPlayerName(*_playerName);
    // The separator travels with the number: a score of 120 is passed to the text as ": 120".
    if (_score)
        _score->SetLocalizedTextKey(
            LocalizeTextKey("tid_profile_wisdom").AddParamText(": " + std::to_string(player.PlayerStatistics.Score())));
}

void ProfileButtonController::OnPressButton() {
    Audio::Play("btn_main");
    // A name may have been edited from within the popup, so the button reads it again once the
    // popup is hidden, together with the score.
    UI::OpenScreen(ProfilePopupController::kTemplate, Bind(this, [this](UIScreen& popup) {
                       popup.Hidden.Add(Bind(this, [this](UIScreen&) { ShowName(); }));
                   }));
}

void ProfileButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("profileImage", _profileImage);
    // Name and score are optional, so a button may consist of the picture alone; ShowName() skips
    // whichever is missing.
    fields.Field("playerName", _playerName);
    fields.Field("score", _score);
    fields.Operation<&ProfileButtonController::OnPressButton>("OnPressButton", this);
}

} // namespace Lexmoor
