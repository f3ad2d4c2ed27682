#pragma once

#include "framework/ui/tutorials/ITutorialComponent.h"

namespace Brindle::Tutorial {

/// Never completes: the trigger of tutorials that code begins.
class BlockTutorialComponent : public TutorialComponent {};

} // namespace Brindle::Tutorial
