#include "tools/autoplayer/Interruptions.h"

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/model/player/PlayerModel.h"
#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/UIScreen.h"
#include "framework/ui/tutorials/ITutorial.h"
#include "framework/ui/tutorials/ITutorialManager.h"

#include <cstdio>

namespace Lexmoor::Autoplay {
namespace {

constexpr size_t kMostPopups = 3;
constexpr size_t kMostTutorials = 1;

/// All but the game's places, what ends a level, and the boxes of what the player has just collected.
bool IsPopup(std::string_view screen) {
    constexpr std::string_view kOthers[] = {"SwipyMenu", "board", "loading", "EndLevel", "Reward", "GUITutorial"};
    return std::ranges::none_of(kOthers, [&](std::string_view it) { return screen.starts_with(it); });
}

/// What players open themselves, and the second half of the bomb's.
bool IsWanted(const std::string& tutorial) {
    constexpr std::string_view kWanted[] = {"FIRST_DAILY_PUZZLE", "achievements_popup_intro_tutorial",
                                            "dailygoal_complete_open_popup_tutorial", "BOMB_DISSOLVE_FAILED"};
    return std::ranges::count(kWanted, tutorial) > 0;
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
    _boardTutorials = player.TriggeredTutorialsCompleted;
    _menuTutorials.clear();
    Service<Tutorial::ITutorialManager>().AddObserver(this);
    _levelEnded = Service<TutorialLimiterManager>().LimitedTutorialUnblocked.Subscribe(
        [this, &player](auto) { CountTutorials(player); });
}

void Interruptions::OnTriggered(Tutorial::ITutorial& tutorial) { _menuTutorials.push_back(tutorial.Name()); }

void Interruptions::CountTutorials(const PlayerModel& player) {
    std::vector<std::string> added = std::exchange(_menuTutorials, {});
    std::ranges::copy_if(player.TriggeredTutorialsCompleted, std::back_inserter(added),
                         [this](const std::string& name) { return std::ranges::count(_boardTutorials, name) == 0; });
    _boardTutorials = player.TriggeredTutorialsCompleted;
    std::erase_if(added, IsWanted);
    CountIn(_record.Tutorials, added.size());
    if (added.size() > kMostTutorials)
        Complain(added, "tutorials", "in level " + std::to_string(player.CurrentLevel() - 1));
}

} // namespace Lexmoor::Autoplay
