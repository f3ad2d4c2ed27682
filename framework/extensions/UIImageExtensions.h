#pragma once

#include "framework/Forward.h"

#include "engine/ui/canvas/Image.h"

namespace Brindle::EngineExtensions {

class UIImageExtensions {
public:
    /// Shows the whole picture; none changes nothing.
    static void SetTexture(Image& image, std::shared_ptr<Texture> texture) {
        if (texture)
            image.SetSprite(std::make_shared<Sprite>(std::move(texture)));
    }
};

} // namespace Brindle::EngineExtensions
