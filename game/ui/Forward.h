#pragma once

// What the kit's headers name without needing more of it.

#include "game/Forward.h"

#include "engine/assets/Forward.h"
#include "engine/scene/Forward.h"
#include "engine/ui/Forward.h"

namespace Engine {
class Button;
class Image;
class RawImage;
class Slider;
class Sprite;
class SpriteAtlas;
class Text;
class Texture;
} // namespace Engine

namespace Brindle::Attributes {
class Attr;
class AttrDic;
} // namespace Brindle::Attributes
namespace Brindle::Locale {
class LocalizedTextBase;
class LocalizeTextKey;
} // namespace Brindle::Locale
namespace Brindle::UI {
class UIScreen;
}

namespace Brindle {
using Attributes::Attr;
using Attributes::AttrDic;
} // namespace Brindle

namespace Lexmoor {
using Locale::LocalizedTextBase;
using Locale::LocalizeTextKey;
using UI::UIScreen;
} // namespace Lexmoor
