/*
 * Remembers what unwon boards have already given, as a list ordered by last use, and moves it in
 * and out of one entry of a document. `Of` finds or creates a board and brings it to the front;
 * `OnWon` drops it. The front board is stored as the entry itself, and the rest are nested inside
 * it.
 */
#include "game/model/levels/UnwonBoards.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

namespace Lexmoor {
namespace {

constexpr const char* kKey = "collectible_remover";
/// A month of puzzles, and the campaign in some languages. Who leaves more open begins the oldest anew.
constexpr size_t kMostBoards = 50;

UnwonBoard Parse(const AttrDic& data) {
    UnwonBoard board{.Series = data.GetValue("series").ToString(),
                     .Level = data.GetValue("level").ToInt(),
                     .Items = {},
                     .BonusWords = data["bonus_words"].AsList().ToList<std::string>()};
    for (const Attr& entry : data["positions"].AsList()) {
        const AttrDic item = entry.AsDic();
        board.Items.push_back(
            {item.GetValue("laid_by").ToString(), {item.GetValue("row").ToInt(), item.GetValue("column").ToInt()}});
    }
    return board;
}

AttrDic Write(const UnwonBoard& board) {
    AttrList items;
    for (const auto& [laidBy, place] : board.Items) {
        AttrDic item;
        item.SetValue("row", place.Row);
        item.SetValue("column", place.Column);
        if (!laidBy.empty())
            item.SetValue("laid_by", laidBy);
        items.Add(item);
    }
    AttrDic data;
    data.SetValue("level", board.Level);
    data.Set("positions", items);
    if (!board.Series.empty())
        data.SetValue("series", board.Series);
    if (!board.BonusWords.empty())
        data.Set("bonus_words", AttrList::Of(board.BonusWords));
    return data;
}

} // namespace

bool UnwonBoard::AddBonusWord(const std::string& word) {
    const bool isNew = std::ranges::count(BonusWords, word) == 0;
    if (isNew)
        BonusWords.push_back(word);
    return isNew;
}

UnwonBoards::UnwonBoards(const AttrDic& document) {
    const AttrDic latest = document[kKey].AsDic();
    _boards.push_back(Parse(latest));
    for (const Attr& other : latest["others"].AsList())
        _boards.push_back(Parse(other.AsDic()));
}

/// Earlier versions know only one board.
void UnwonBoards::Serialize(AttrDic& document) const {
    std::vector<AttrDic> boards;
    // Boards that have given nothing are left out. The others keep their order, so the first one
    // written is the latest with something to remember.
    for (const UnwonBoard& board : _boards)
        if (!board.Items.empty() || !board.BonusWords.empty())
            boards.push_back(Write(board));
    // An empty board is written when none is left, so that the document's older entry is replaced
    // and a won board doesn't come back on the next load.
    AttrDic latest = boards.empty() ? Write({}) : boards.front();
    AttrList others;
    for (size_t i = 1; i < boards.size(); ++i)
        others.Add(boards[i]);
    if (others.Count() > 0)
        latest.Set("others", others);
    document.Set(kKey, latest);
}

UnwonBoard& UnwonBoards::Of(const std::string& series, int level) {
    const auto found = std::ranges::find_if(_boards, [&](const UnwonBoard& board) {
        // A board stored for level 12 without a series goes to the first series that asks for
        // level 12, and takes its name below.
        return board.Level == level && (board.Series == series || board.Series.empty()); // as earlier versions have it
    });
    // Splicing relinks the list node without copying it, so references to the board given out
    // earlier stay valid.
    if (found == _boards.end())
        _boards.push_front({.Series = series, .Level = level, .Items = {}, .BonusWords = {}});
    else
        _boards.splice(_boards.begin(), _boards, found);
    // Cuts from the back, so a 51st board pushes out the one unused for longest, and never the one
    // just asked for.
    _boards.resize(std::min(_boards.size(), kMostBoards));
    _boards.front().Series = series;
    return _boards.front();
}

void UnwonBoards::OnWon(const std::string& series, int level) {
    _boards.remove_if([&](const UnwonBoard& board) { return board.Series == series && board.Level == level; });
}

} // namespace Lexmoor
