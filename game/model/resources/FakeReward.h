#pragma once

#include <string>

namespace Lexmoor {

/// Shown like a resource, and never granted.
struct FakeReward {
    std::string Image;
    std::string Text;
    bool IsImageFromResources = false;
    bool UseMask = false;
};

} // namespace Lexmoor
