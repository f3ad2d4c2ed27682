#pragma once

#include "game/contracts/Forward.h"

#include "engine/scene/Forward.h"

#include <memory>

namespace Lexmoor {

class VanityItem;

class IVanityItemUnlockPopup {
public:
    virtual ~IVanityItemUnlockPopup() = default;

    /// Presents an item whose pieces are complete. `onRemoved` is always called, at once where there is no popup.
    virtual void Show(std::shared_ptr<const VanityItem> item, SceneObject& from, Callback<> onRemoved) = 0;
};

} // namespace Lexmoor
