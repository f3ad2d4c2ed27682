#include "tools/autoplayer/Interruptions.h"

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/tutorials/progress/TutorialProgress.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"

#include <cstdio>

namespace Lexmoor::Autoplay {
namespace {

constexpr size_t kMostPopups = 3;
constexpr size_t kMostTutorials = 1;

/// The game's places, what ends a level, and the boxes of what the player has just collected.
bool IsPopup(std::string_view screen) {
    constexpr std::string_view kOthers[] = {"SwipyMenu", "board", "loading", "EndLevel", "Reward", "GUITutorial"};
    return std::ranges::none_of(kOthers, [&](std::string_view it) { return screen.starts_with(it); });
}

/// But for those of what players open themselves, and the second half of the bomb's.
std::vector<std::string> TutorialsSeenBy(const PlayerModel& player) {
    AttrDic menu;
    player.Get<TutorialPlayerModel>().Serialize(menu);
    auto names = menu["tutorial"].AsDic()["finished_tutorials"].AsList().ToList<std::string>();
    std::ranges::copy(player.TriggeredTutorialsCompleted, std::back_inserter(names));
    for (const char* other : {"FIRST_DAILY_PUZZLE", "achievements_popup_intro_tutorial",
                              "dailygoal_complete_open_popup_tutorial", "BOMB_DISSOLVE_FAILED"})
        std::erase(names, other);
    return names;
}

void CountIn(auto& counts, size_t count) { ++counts[std::min(count, counts.size() - 1)]; }

void Complain(const std::vector<std::string>& names, const char* what, const std::string& when) {
    std::string list;
    for (const std::string& name : names)
        list += (list.empty() ? "" : ", ") + name;
    std::printf("PESTERED: %zu %s %s: %s\n", names.size(), what, when.c_str(), list.c_str());
}

} // namespace

void Interruptions::Begin(Pause pause) {
    _isWaiting = !_isOccupied;
    _pause = pause;
    _popups.clear();
}

void Interruptions::End() {
    if (!std::exchange(_isWaiting, false))
        return;
    CountIn(_record.Interruptions[static_cast<size_t>(_pause)], _popups.size());
    if (_popups.size() > kMostPopups)
        Complain(_popups, "popups", _pause == Pause::BetweenLevels ? "between levels" : "at a day's first start");
}

void Interruptions::SetOccupied(bool isOccupied) {
    End();
    _isOccupied = isOccupied;
}

void Interruptions::WatchFrame() {
    UI::UIScreen* top = Sight::Top();
    if (!top || std::ranges::any_of(_seen, [&](const auto& it) { return it == top; }))
        return;
    std::erase_if(_seen, [](const auto& it) { return !it; });
    _seen.emplace_back(top);
    const std::string name = Sight::TopScreen();
    if (!_isWaiting || !IsPopup(name) || std::exchange(_isExpecting, false))
        return;
    _popups.push_back(name);
    ++_record.Popups[name];
}

void Interruptions::OnGameLoaded(const PlayerModel& player) {
    _tutorials = TutorialsSeenBy(player);
    _levelEnded = Service<TutorialLimiterManager>().LimitedTutorialUnblocked.Subscribe(
        [this, &player](auto) { CountTutorials(player); });
}

void Interruptions::CountTutorials(const PlayerModel& player) {
    const std::vector<std::string> seen = TutorialsSeenBy(player);
    std::vector<std::string> added;
    std::ranges::copy_if(seen, std::back_inserter(added),
                         [this](const std::string& name) { return std::ranges::count(_tutorials, name) == 0; });
    _tutorials = seen;
    CountIn(_record.Tutorials, added.size());
    if (added.size() > kMostTutorials)
        Complain(added, "tutorials", "in level " + std::to_string(player.CurrentLevel() - 1));
}

} // namespace Lexmoor::Autoplay
