#pragma once

#include "game/model/levels/LevelKinds.h"

#include <list>
#include <string>
#include <vector>

namespace Lexmoor {

/// What lay on a board, by who laid it and where: `BaseCollectibleModel`. It may have been caught elsewhere.
struct CollectedItem {
    std::string LaidBy;
    GridPosition Place;
};

/// A board that the player has yet to win, and what it has given. However often it is left, lost and begun anew, it
/// gives that only once.
struct UnwonBoard {
    /// Whose level it is (`LevelProvider::Series`).
    std::string Series;
    int Level = 0;
    std::vector<CollectedItem> Items;
    std::vector<std::string> BonusWords;

    /// False when it was there.
    bool AddBonusWord(const std::string& word);
};

class UnwonBoards {
public:
    UnwonBoards() = default;
    /// From the entry "collectible_remover" of a document.
    explicit UnwonBoards(const AttrDic& document);
    void Serialize(AttrDic& document) const;

    UnwonBoard& Of(const std::string& series, int level);
    void OnWon(const std::string& series, int level);

private:
    /// The latest first.
    std::list<UnwonBoard> _boards;
};

} // namespace Lexmoor
