#pragma once

// The ways that the crawler has still to go, and what it has met. They lie in a folder, where each start of the game
// takes them up.

#include <deque>
#include <filesystem>
#include <optional>
#include <string>
#include <unordered_set>
#include <vector>

namespace Lexmoor::Autoplay {

/// What is done one after the other, from the menu on.
struct Way {
    std::vector<std::string> Steps;
    /// That may follow.
    int Taps = 0;
    /// To be gone only as the first way after a start of the game.
    bool WantsStart = false;
};

class Ways {
public:
    explicit Ways(const std::filesystem::path& folder);

    /// The ways listed in the folder are to be gone again, without what followed them.
    static void BeginAnew(const std::filesystem::path& folder);

    void Add(const Way& way);
    bool IsEmpty() const { return _open.empty() && _forStarts.empty(); }
    /// The shortest one that suits.
    std::optional<Way> Take(bool isFirstOfStart);
    /// The first time that it is asked for.
    bool IsNew(const std::string& thing);

private:
    std::filesystem::path _list, _met;
    std::unordered_set<size_t> _known; // by hash
    std::deque<Way> _open, _forStarts;
};

} // namespace Lexmoor::Autoplay
