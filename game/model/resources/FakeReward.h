#pragma once

#include <string>

namespace Lexmoor {

/// Shown like a resource, and never granted.
struct FakeReward {
    std::string Image;
    /// The key of its text: rewards are set up at the start, and the player may choose another language since.
    std::string Tid;
    bool IsImageFromResources = false;
    bool UseMask = false;
};

} // namespace Lexmoor
