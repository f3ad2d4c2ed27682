#pragma once

#include "framework/Forward.h"

#include <string_view>

namespace Brindle::Platform {

/// Work that should go on when the program moves to the background, for as long as this lives.
/// Android lets it go on by itself, so there is nothing to ask for.
class BackgroundTask {
public:
    explicit BackgroundTask(std::string_view /*name*/) {}
    ~BackgroundTask() {}
    BackgroundTask(const BackgroundTask&) = delete;
    BackgroundTask& operator=(const BackgroundTask&) = delete;
};

} // namespace Brindle::Platform
