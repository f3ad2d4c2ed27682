#pragma once

// For readers that look a name up and go on without what it should lead to. The content check tells it with the names
// that there are; the game itself stays silent, since saved players and newer servers bring unknown names, too.
//
//     if (!_entries.contains(rewards))
//         NoteUnknownName(rewards, table.Keys());
//     if (!FindTheme(id))
//         NoteUnknownName(id, _themes, &Theme::Id);

#include "framework/core/utils/IReadFollower.h"

#include <functional>

namespace Brindle {

template <class Known, class NameOf = std::identity>
void NoteUnknownName(std::string_view name, const Known& known, NameOf nameOf = {}) {
    if (!IReadFollower::Current || name.empty())
        return;
    std::vector<std::string> names;
    for (const auto& each : known)
        names.emplace_back(std::invoke(nameOf, each));
    IReadFollower::Current->OnUnknownName(name, names);
}

} // namespace Brindle
