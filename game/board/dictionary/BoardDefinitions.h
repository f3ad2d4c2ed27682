#pragma once

// The definitions that a level shows: of its found words, and of those whose definitions were bought before.

#include "game/board/Forward.h"
#include "game/model/definitions/Dictionary.h"

#include <string>
#include <vector>

namespace Lexmoor {

class BoardDefinitions {
public:
    explicit BoardDefinitions(BaseBoardController& board) : _board(board) {}

    void OpenDictionary(std::vector<std::string> words, DictionaryRequestSource source, SceneObject* from,
                        SceneObject* to, std::vector<std::string> hiddenWords = {}) const;
    /// With all the level's words so far.
    void OpenFromTopBar() const;

    /// Words whose definitions were bought and that are not found yet.
    const std::vector<std::string>& DefinitionBoosterWords() const { return _definitionBoosterWords; }
    void AddDefinitionBoosterWord(const std::string& word);
    void RemoveDefinitionBoosterWord(const std::string& word);
    void SetDefinitionBoosterWords(std::vector<std::string> definitionWords);
    bool IsWordInDictionary(const std::string& word) const;

private:
    BaseBoardController& _board;
    std::vector<std::string> _definitionBoosterWords;
};

} // namespace Lexmoor
