/*
 * Lets the player pick a language from a list of rows and then applies it. Offer builds the rows;
 * a press on a row raises OnTryToSelect, which leads to Select, and Confirm passes the selected
 * row's language to the derived class. For the game's own texts, that class awaits the
 * localization manager and closes the popup on success. For the puzzles, a board in play has to be
 * left first; then PlayIn changes the player model and hands over to the loader popup.
 */
#include "game/settings/languages/LanguageChoice.h"

#include "game/board/screen/BoardSceneController.h"
#include "game/contracts/social/Social.h"
#include "game/map/campaign/SolvedLevel.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/config/GameModel.h"
#include "game/model/languages/LanguageLists.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/player/PlayerServices.h"
#include "game/settings/languages/LanguageLoaderPopup.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

// --- A row -----------------------------------------------------------------------------------------------------------

void LanguageChoiceWidget::OnCreate() {
    Get<Button>()->clicked.Add(Bind(this, [this] { OnTryToSelect.Raise(*this); }));
}

void LanguageChoiceWidget::SetData(const LanguageModel& language) {
    _language = language;
    _languageName->SetTextKey(language.Tid);
    Object().SetName("language_" + language.Id);
}

void LanguageChoiceWidget::SetSelected(bool isSelected) {
    _background->SetSprite(isSelected ? _selectedBackground : _notSelectedBackground);
    _languageName->Get<Text>()->SetColor(isSelected ? _selectedTextColor : _notSelectedTextColor);
    _selectedMark->SetActive(isSelected);
}

void LanguageChoiceWidget::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("selectedBackground", _selectedBackground);
    fields.Required("notSelectedBackground", _notSelectedBackground);
    fields.Required("languageName", _languageName);
    fields.Field("selectedTextColor", _selectedTextColor);
    fields.Field("notSelectedTextColor", _notSelectedTextColor);
    fields.Required("selectedMark", _selectedMark);
}

// --- The popup -------------------------------------------------------------------------------------------------------

void LanguageChoiceController::Offer(const std::vector<LanguageModel>& languages, const std::string& current) {
    // The layout holds one row, which becomes the first entry and the pattern for the others;
    // without languages it is hidden. Offer doesn't remove rows, so a second call would add to
    // those already there.
    _languageChoiceWidget->Object().SetActive(!languages.empty());
    for (const LanguageModel& language : languages) {
        // The first element is told apart by its address, which works because the loop takes
        // references and not copies.
        LanguageChoiceWidget& row =
            &language == &languages.front()
                ? *_languageChoiceWidget
                : *_languageChoiceWidget->Object().Clone(_languageContent).Get<LanguageChoiceWidget>();
        row.SetData(language);
        // A clone may copy a selected row. With en and fr offered and en current, the first row is
        // already marked when the second is cloned from it, so the mark has to be cleared here.
        row.SetSelected(false);
        row.OnTryToSelect.Add(Bind<&LanguageChoiceController::Select>(this));
        if (language.Id == current)
            Select(row);
    }
}

void LanguageChoiceController::Select(LanguageChoiceWidget& row) {
    // Unmark before marking: when the selected row is pressed again, both are the same widget, and
    // the opposite order would leave it unmarked.
    if (_selectedWidget)
        _selectedWidget->SetSelected(false);
    _selectedWidget = &row;
    row.SetSelected(true);
}

// Nothing is selected when the current language isn't among those offered and no row was pressed;
// confirming then just closes.
void LanguageChoiceController::Confirm() { _selectedWidget ? ConfirmLanguage(_selectedWidget->Language()) : Close(); }

void LanguageChoiceController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void LanguageChoiceController::VisitFields(FieldVisitor& fields) {
    fields.Required("languageChoiceWidget", _languageChoiceWidget);
    fields.Required("languageContent", _languageContent);
    fields.Operation<&LanguageChoiceController::Confirm>("Confirm", this);
    fields.Operation<&LanguageChoiceController::Close>("Close", this);
}

// --- The language that the game speaks -------------------------------------------------------------------------------

void UiLanguageChoiceController::OnStart() {
    Offer(UiLanguages(Service<GameModel>().LanguageModelCollection),
          Service<Locale::ILocalizationManager>().ActiveLanguage());
}

// The id is taken by value, because it has to live in the coroutine across the waits.
Task<> UiLanguageChoiceController::Speak(std::string language) {
    // A second confirmation during the wait finds the flag set and leaves at once.
    if (std::exchange(_isChanging, true))
        co_return;
    auto& texts = Service<Locale::ILocalizationManager>();
    bool speaksIt = co_await texts.SelectLanguage(language);
    if (!speaksIt)
        speaksIt = co_await texts.SyncActiveLanguage(); // not on this device yet
    // Reset after a failure too: the popup then stays open, and another try has to get past the
    // guard above.
    _isChanging = false;
    if (speaksIt)
        Close();
}

// --- The language of the puzzles -------------------------------------------------------------------------------------

void CampaignLanguageChoiceController::OnStart() {
    const std::string& current = Service<PlayerModel>().CampaignLanguage();
    Offer(CampaignLanguages(Service<GameModel>().LanguageModelCollection, current), current);
}

void CampaignLanguageChoiceController::ConfirmLanguage(const LanguageModel& language) {
    auto& player = Service<PlayerModel>();
    if (language.Id == player.CampaignLanguage())
        return Close();
    // The answer may come later, and `language` refers to data inside the selected row, so the
    // callback captures a copy.
    if (BoardSceneController::InPlay())
        return BoardSceneController::AskToLeave(Bind(this, [this, language] { PlayIn(language); }));
    PlayIn(language);
}

void CampaignLanguageChoiceController::PlayIn(const LanguageModel& language) {
    auto& player = Service<PlayerModel>();
    // An end popup below is about to be removed: saving makes it pay what it still owes.
    Service<IGameSaver>().SaveLocalGameInBackground();
    CompleteSolvedLevel(player); // another language drops it
    player.SetCampaignLanguage(language.Id);
    Service<IGameSocialUserManager>().CampaignLanguageChanged(language.Id);

    UI::IUIScreenManager& screens = UI::Screens();
    UIScreen* menu = Ref(PortraitMenuControl::Find())->Get<UIScreen>();
    // The loop below spares the menu, so it stays shown beneath the loader, which reloads the
    // menu's map when it is done.
    screens.Show(menu, true);
    screens.PushAndShow(_languageLoaderPopup, true,
                        UI::WithComponent<LanguageLoaderPopup>([language](auto& loader) { loader.Init(language); }));
    // The loader is only queued so far, and so it stays.
    for (UIScreen* screen : screens.ScreenStack())
        if (screen != menu)
            screens.Hide(screen, true, true);
}

void CampaignLanguageChoiceController::VisitFields(FieldVisitor& fields) {
    // The base visits the row, the content and both operations; without this call they would be
    // missing for this popup.
    LanguageChoiceController::VisitFields(fields);
    fields.Required("languageLoaderPopup", _languageLoaderPopup);
}

} // namespace Lexmoor
