#pragma once

#include "game/Forward.h"

#include "engine/base/Event.h"

namespace Brindle::Ads::Legacy {
enum class AdTypeState;
enum class PlacementState;
class AdPlacement;
} // namespace Brindle::Ads::Legacy
namespace Brindle::Attributes {
class Attr;
class AttrDic;
} // namespace Brindle::Attributes
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

using Ads::Legacy::AdPlacement;
using Ads::Legacy::AdTypeState;
using Ads::Legacy::PlacementState;

class ResourcePool;

/// Is handed a popup before it shows.
using ScreenCallback = Callback<UI::UIScreen&>;

} // namespace Lexmoor
