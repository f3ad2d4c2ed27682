/*
 * Keeps the words that a definition booster has added, and opens the dictionary popup with them
 * and the words found on the board. Changes made one word at a time update the top bar's alert and
 * save the level, while setting the whole list updates only the alert.
 */
#include "game/board/dictionary/BoardDefinitions.h"

#include "game/board/level/BaseBoardController.h"
#include "game/hud/TopBarView.h"
#include "game/ui/popups/Popups.h"

#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void BoardDefinitions::OpenDictionary(std::vector<std::string> words, DictionaryRequestSource source, SceneObject* from,
                                      SceneObject* to, std::vector<std::string> hiddenWords) const {
    if (to && !to->IsActive()) // it is found behind the home button
        to = &_board.TopBar().HomeButton().Object();
    // The lists are copied and the two objects held by Ref, so the callback does not depend on the
    // caller's variables.
    PushPopup<IDictionaryView>(_board.Config.DictionaryViewControllerTemplate,
                               [=, from = Ref(from), to = Ref(to)](IDictionaryView& view) {
                                   view.Init(words, source, from, to, hiddenWords);
                               });
}

void BoardDefinitions::OpenFromTopBar() const {
    std::vector<std::string> words = _definitionBoosterWords;
    words.insert(words.end(), _board.WordsFound.begin(), _board.WordsFound.end());
    // Only the word as the player typed it is listed, not the one that replaced it.
    for (const auto& [typed, replaced] : _board.ReplacementsWordsFound)
        words.push_back(typed);
    words.insert(words.end(), _board.BonusWordsList.begin(), _board.BonusWordsList.end());
    SceneObject* button = &_board.TopBar().DictionaryButton().Object();
    // The booster words are passed twice: among all the words and again as the hidden ones.
    OpenDictionary(std::move(words), DictionaryRequestSource::UI_LEVEL, button, button, _definitionBoosterWords);
}

void BoardDefinitions::AddDefinitionBoosterWord(const std::string& word) {
    if (word.empty())
        return;
    // A word added twice is kept twice; removing it erases both.
    _definitionBoosterWords.push_back(word);
    _board.TopBar().SetShowDictionaryButtonAlert(true);
    _board.TopBar().MakeDictionaryAppear();
    _board.UpdateSavedLevelData();
}

void BoardDefinitions::RemoveDefinitionBoosterWord(const std::string& word) {
    // An unknown word changes nothing, so the level is not saved.
    if (std::erase(_definitionBoosterWords, word) == 0)
        return;
    _board.TopBar().SetShowDictionaryButtonAlert(!_definitionBoosterWords.empty());
    _board.UpdateSavedLevelData();
}

void BoardDefinitions::SetDefinitionBoosterWords(std::vector<std::string> definitionWords) {
    _definitionBoosterWords = std::move(definitionWords);
    _board.TopBar().SetShowDictionaryButtonAlert(!_definitionBoosterWords.empty());
}

bool BoardDefinitions::IsWordInDictionary(const std::string& word) const {
    // Compares exactly, so the word must be spelled and cased as it was stored.
    return _board.IsWordAlreadyInBoard(word) || std::ranges::count(_definitionBoosterWords, word) > 0;
}

} // namespace Lexmoor
