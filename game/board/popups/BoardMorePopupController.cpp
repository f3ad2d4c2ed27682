/*
 * Runs the menu popup that lies over a board, with entries for home, the dictionary, the
 * achievements and the settings. Init decides once whether home and the dictionary are offered,
 * from the board that is open at that moment, while the achievements entry is worked out again
 * each time the popup's screen is uncovered. The board isn't stored: each use looks it up through
 * the screen stack and copes with there being none. The click handlers are registered by name in
 * VisitFields.
 */
#include "game/board/popups/BoardMorePopupController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/model/config/GameModel.h"
#include "game/rewards/achievements/IAchievementsModel.h"
#include "game/rewards/screen/AchievementsEntries.h"
#include "game/tracking/TrackingManager.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/UIScreenManagerExtension.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

BoardSceneController* OpenScene() {
    return UI::UIScreenManagerExtension::GetStackedComponent<BoardSceneController>(&UI::Screens());
}

/// None without a board screen.
BaseBoardController* OpenBoard() {
    const auto* scene = OpenScene();
    return scene ? &scene->Board() : nullptr;
}

// Builds a fresh list: the definition booster's words, then those found, the second half of each
// replacement pair, and the bonus words. Nothing is filtered, so a word that stands in two of
// these sources appears twice.
std::vector<std::string> DictionaryWords(const BaseBoardController& board) {
    std::vector<std::string> words = board.Definitions().DefinitionBoosterWords();
    std::ranges::copy(board.WordsFound, std::back_inserter(words));
    for (const auto& [found, replaced] : board.ReplacementsWordsFound)
        words.push_back(replaced);
    std::ranges::copy(board.BonusWordsList, std::back_inserter(words));
    return words;
}

} // namespace

void BoardMorePopupController::Init(SceneObject* fromTransform, SceneObject* toTransform) {
    InOutAnimatedPopupController::Init(fromTransform, toTransform);
    Service<TrackingManager>().OpenController("morepopup", TrackingOpenSource::MorePopup_ButtonLevel);
    const BaseBoardController* board = OpenBoard();
    // Without a board, home is shown and the scene isn't touched. With one, OpenScene() can't be
    // null here, because the board was reached through it.
    _home->SetActive(!board || OpenScene()->LeadsToMap());
    // The null test must stay first, since DictionaryWords takes a reference.
    _dictionaryContainer->SetActive(board && !DictionaryWords(*board).empty() &&
                                    Service<GameModel>().IsDictionaryAvailable());
    // Words that were merely found bring up the dictionary entry but not its badge; that takes at
    // least one word from the booster.
    _dictionaryBadge->SetActive(board && !board->Definitions().DefinitionBoosterWords().empty());
    UpdateAchievementsButton();
    // The number of rewards to claim may change while another screen, such as the achievements,
    // covers this one.
    _popupScreen->Uncovered.Add(Bind(this, [this](UIScreen&) { UpdateAchievementsButton(); }));
}

void BoardMorePopupController::UpdateAchievementsButton() {
    _achievementsContainer->SetActive(Service<IAchievementsFeatureStatus>().IsOpen());
    const int toClaim = RewardsToClaim();
    _achievementsBadge->SetActive(toClaim > 0);
    _achievementsBadgeNumber->SetText(std::to_string(toClaim));
}

void BoardMorePopupController::OnHomeButtonClick() {
    BoardSceneController* scene = OpenScene();
    if (scene && scene->TopBar().AsksBeforeHome) {
        // The scene closes only once this popup has been removed, so the handler has to be added
        // before Close().
        _popupScreen->Remove.Add(Bind(scene, [scene](UIScreen&) { scene->CloseScreen(); }));
        return Close();
    }
    Audio::Play("btn_main");
    TopBarView::ReturnToMenu();
}

void BoardMorePopupController::OnDictionaryButtonClick() {
    // The booster's words go in twice: at the head of the full list, and alone as the last
    // argument.
    if (const BaseBoardController* board = OpenBoard())
        board->Definitions().OpenDictionary(DictionaryWords(*board), DictionaryRequestSource::MORE_BUTTON,
                                            _dictionaryContainer, nullptr,
                                            board->Definitions().DefinitionBoosterWords());
}

void BoardMorePopupController::OnAchievementsButtonClick() {
    Audio::Play("btn_main");
    OpenAchievementsScreen("BoardMorePopupController");
}

void BoardMorePopupController::OnSettingsButtonClick() {
    Audio::Play("btn_main");
    UI::OpenScreen("SettingsPopup");
}

void BoardMorePopupController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    fields.Required("home", _home);
    fields.Required("dictionary", _dictionaryContainer);
    fields.Required("dictionaryBadge", _dictionaryBadge);
    fields.Required("achievements", _achievementsContainer);
    fields.Required("achievementsBadge", _achievementsBadge);
    fields.Required("achievementsBadgeNumber", _achievementsBadgeNumber);
    fields.Operation<&BoardMorePopupController::OnHomeButtonClick>("OnHomeButtonClick", this);
    fields.Operation<&BoardMorePopupController::OnDictionaryButtonClick>("OnDictionaryButtonClick", this);
    fields.Operation<&BoardMorePopupController::OnAchievementsButtonClick>("OnAchievementsButtonClick", this);
    fields.Operation<&BoardMorePopupController::OnSettingsButtonClick>("OnSettingsButtonClick", this);
}

} // namespace Lexmoor
