/*
 * Keeps the crawler's queue in two files, so that it outlives the process. "ways" lists all that
 * was added and "met" the hashes of what is done or seen; what is open is the first without the
 * second. Both are appended to at once, so a killed game loses neither.
 */
#include "tools/autoplayer/Ways.h"

#include <fstream>
#include <sstream>

namespace Lexmoor::Autoplay {
namespace {

// Stands as a cell of its own before the steps, so no step may have this text, nor contain a tab
// or line break.
constexpr const char* kWantsStart = "(a new start)";

/// As it stands in the list.
std::string LineOf(const Way& way) {
    std::string line = std::to_string(way.Taps) + (way.WantsStart ? std::string("\t") + kWantsStart : "");
    for (const std::string& step : way.Steps)
        line += "\t" + step;
    return line;
}

// Undoes `LineOf`: "3", the mark, "shop" and "free", parted by tabs, give 3 taps, `WantsStart` and
// two steps.
Way WayOf(const std::string& line) {
    std::istringstream cells(line);
    Way way;
    cells >> way.Taps >> std::ws;
    for (std::string step; std::getline(cells, step, '\t');)
        if (step == kWantsStart)
            way.WantsStart = true;
        else
            way.Steps.push_back(step);
    return way;
}

} // namespace

Ways::Ways(const std::filesystem::path& folder) : _list(folder / "ways"), _met(folder / "met") {
    // "met" is read first, as it decides which lines are still open.
    std::ifstream met(_met), list(_list);
    for (size_t thing; met >> thing;)
        _known.insert(thing);
    for (std::string line; std::getline(list, line);)
        if (!_known.contains(std::hash<std::string>()(line)))
            (WayOf(line).WantsStart ? _forStarts : _open).push_back(WayOf(line));
}

void Ways::BeginAnew(const std::filesystem::path& folder) { std::filesystem::remove(folder / "met"); }

void Ways::Add(const Way& way) {
    std::ofstream(_list, std::ios::app) << LineOf(way) << '\n';
    (way.WantsStart ? _forStarts : _open).push_back(way);
}

std::optional<Way> Ways::Take(bool isFirstOfStart) {
    // When only ways for a start are left and this isn't the first, nothing is returned though
    // `IsEmpty` is false.
    std::deque<Way>& ways = isFirstOfStart && !_forStarts.empty() ? _forStarts : _open;
    if (ways.empty())
        return {};
    const Way way = ways.front();
    ways.pop_front();
    // Noted before it is gone, so a way that crashes the game doesn't crash the next start, too.
    IsNew(LineOf(way)); // so it is not taken again
    return way;
}

bool Ways::IsNew(const std::string& thing) {
    const size_t name = std::hash<std::string>()(thing);
    if (!_known.insert(name).second)
        return false;
    std::ofstream(_met, std::ios::app) << name << '\n';
    return true;
}

} // namespace Lexmoor::Autoplay
