#include "tools/autoplayer/Interruptions.h"

#include "tools/autoplayer/Record.h"
#include "tools/autoplayer/Sight.h"

#include "framework/ui/screens/UIScreen.h"

namespace Lexmoor::Autoplay {
namespace {

/// The game's places, what ends a level, and the boxes of what the player has just collected.
bool IsPopup(std::string_view screen) {
    constexpr std::string_view kOthers[] = {"SwipyMenu", "board", "loading", "EndLevel", "Reward", "GUITutorial"};
    return std::ranges::none_of(kOthers, [&](std::string_view it) { return screen.starts_with(it); });
}

} // namespace

void Interruptions::Begin(Pause pause) {
    _isWaiting = true;
    _pause = pause;
    _popups = 0;
}

void Interruptions::End() {
    if (!std::exchange(_isWaiting, false))
        return;
    auto& counts = _record.Interruptions[static_cast<size_t>(_pause)];
    ++counts[std::min<size_t>(_popups, counts.size() - 1)];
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
    ++_popups;
    for (auto& [popup, times] : _record.Popups) {
        if (times == 0)
            popup = ShortText(name);
        if (name == popup.Text()) {
            ++times;
            break;
        }
    }
}

} // namespace Lexmoor::Autoplay
