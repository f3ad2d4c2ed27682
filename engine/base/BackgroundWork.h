#pragma once

#include <functional>
#include <optional>

namespace Engine {

/// What goes on while the program is in the background and no frame runs. There is one such work.
class BackgroundWork {
public:
    /// Does what is due and gives the seconds until there is more; none when there is no more.
    using Work = std::function<std::optional<double>()>;

    static void Set(Work work) { Slot() = std::move(work); }
    static std::optional<double> Run() { return Slot() ? Slot()() : std::nullopt; }

private:
    static Work& Slot();
};

} // namespace Engine
