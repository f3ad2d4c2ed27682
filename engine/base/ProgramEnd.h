#pragma once

namespace Engine {

/// While it lives, the program ends: nothing more runs on the main thread. Whatever its objects still answer on their
/// way out finds nobody who waits for it.
class ProgramEnd {
public:
    ProgramEnd();
    ProgramEnd(const ProgramEnd&) = delete;
    ~ProgramEnd();

    static bool IsNow();
};

} // namespace Engine
