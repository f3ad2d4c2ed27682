#pragma once

// Follows how data is read: which keys are asked for, and what the readers can't make sense of. The content check finds
// slips in tables so. In the game nobody follows, and a read costs one more look at a pointer.

#include "framework/Forward.h"

#include <string>
#include <string_view>
#include <vector>

namespace Brindle::Attributes {
class Attr;
}

namespace Brindle {

class IReadFollower {
public:
    virtual ~IReadFollower() = default;

    /// The key may be missing.
    virtual void OnAsked(const Attributes::Attr& dictionary, std::string_view key) = 0;
    /// Whoever walks a container takes all that it holds, under whatever keys.
    virtual void OnWalked(const Attributes::Attr& container) = 0;
    virtual void OnCopied(const Attributes::Attr& from, const Attributes::Attr& to) = 0;
    /// A text that was read just before isn't what its reader wants. `wanted` ends the sentence "this is no ...".
    virtual void OnMisread(std::string_view text, std::string_view wanted) = 0;
    /// Likewise for a text that should be one of the `known` names.
    virtual void OnUnknownName(std::string_view name, const std::vector<std::string>& known) = 0;
    /// A mistake in `data` for which the reader refuses all that it reads. When somebody follows, it goes on instead.
    virtual void OnRefused(const Attributes::Attr& data, std::string_view reason) = 0;

    static inline IReadFollower* Current = nullptr;
};

/// For whoever goes on with a default. An empty text says that there is nothing.
inline void NoteMisread(std::string_view text, std::string_view wanted) {
    if (IReadFollower::Current && !text.empty())
        IReadFollower::Current->OnMisread(text, wanted);
}

} // namespace Brindle
