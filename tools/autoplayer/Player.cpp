#include "tools/autoplayer/Player.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/model/levels/LevelModel.h"
#include "tools/autoplayer/Phone.h"
#include "tools/autoplayer/Referee.h"

#include "engine/base/Random.h"
#include "engine/host/ObjectPath.h"

namespace Lexmoor::Autoplay {
namespace {

constexpr int kFramesPerLook = 10;
constexpr int kFramesPerLetter = 3;
/// Mischief could free a game that is stuck, so it stops until the next word is found.
constexpr int kFramesOfMischief = 40 * 60;

/// The names of buttons that lead towards the next word, the best first.
constexpr std::string_view kWaysOn[] = {
    "accept_terms", "got_it", "PlayerNode", "accept", "next_button",    "play",   "replay", "collect",     "claim",
    "claim_button", "open",   "ok",         "close",  "decline_button", "cancel", "second", "back_button", "back",
};
constexpr int kUnknown = std::size(kWaysOn);
/// So many looks pass before a button of no known name is tried: a better one may be on its way.
constexpr int kLooksBeforeGuessing = 12;

} // namespace

Player::Player(Phone& phone, const Referee& referee, Random& chance, bool isWild)
    : _phone(phone), _referee(referee), _chance(chance) {
    if (isWild)
        _mischief.emplace(phone, chance);
}

void Player::Play() {
    while (!_referee.IsOver()) {
        if (_mischief && _referee.FramesWithoutProgress() < kFramesOfMischief && _mischief->TakeChance())
            _taps.clear();
        else
            Move();
    }
}

void Player::Move() {
    if (const BoardSceneController* board = Sight::OpenBoard())
        PlayBoard(*board);
    else
        FindWayOn();
    _phone.Wait(_mischief ? _chance.Range(1, 2 * kFramesPerLook) : kFramesPerLook);
}

void Player::PlayBoard(const BoardSceneController& board) {
    if (Sight::IsWheelFree(board) && board.Board().RemainingWords() > 0)
        SwipeWord(board);
    else if (board.IsTutorialRunning() || !FindByPath("lifted_tiles/1").empty()) // or a tile is to be picked
        FindWayOn();
}

void Player::SwipeWord(const BoardSceneController& board) {
    const auto open = board.Board().OpenWords();
    std::string word = board.Board().BoardWordOverride;
    if (word.empty())
        word = open[_chance.Next() % open.size()]->Word;
    const auto way = Sight::WayOf(word, board);
    _phone.Tell((way.empty() ? "misses letters of " : "swipes ") + word);
    if (way.empty())
        return;
    _phone.Trace(way, kFramesPerLetter);
    _phone.Lift();
    _taps.clear();
    _looksInVain = 0;
}

void Player::FindWayOn() {
    std::vector<Sight::Target> targets = Sight::Targets();
    std::erase_if(targets, &Mischief::IsForbidden);
    const auto best = std::ranges::min_element(targets, {}, [this](const auto& it) { return ReluctanceTo(it); });
    if (best == targets.end() || (ReluctanceTo(*best) >= kUnknown && ++_looksInVain < kLooksBeforeGuessing))
        return;
    _looksInVain = 0;
    ++_taps[best->Path];
    _phone.Tell("taps " + best->Path);
    _phone.Tap(best->Point);
}

/// What was tapped in vain becomes as good as anything else, and then worse.
int Player::ReluctanceTo(const Sight::Target& target) const {
    const auto taps = _taps.find(target.Path);
    const auto rank = static_cast<int>(std::ranges::find(kWaysOn, target.Name) - std::begin(kWaysOn));
    return rank + (taps == _taps.end() ? 0 : 2 * taps->second);
}

} // namespace Lexmoor::Autoplay
