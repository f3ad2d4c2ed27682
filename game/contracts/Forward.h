#pragma once

#include "game/Forward.h"

#include "engine/base/Event.h"

namespace Brindle::Attributes {
class Attr;
class AttrDic;
} // namespace Brindle::Attributes
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

class ResourcePool;

/// Is handed a popup before it shows.
using ScreenCallback = Callback<UI::UIScreen&>;

} // namespace Lexmoor
