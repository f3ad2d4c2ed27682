/*
 * Turns a shared configuration into a tutorial owned by the caller, which also says whether it
 * counts as completed.
 */
#pragma once

#include "framework/Forward.h"

#include <memory>

namespace Brindle::Tutorial {

class ITutorial;
class TutorialConfig;

class ITutorialFactory {
public:
    virtual ~ITutorialFactory() = default;
    virtual std::unique_ptr<ITutorial> Create(std::shared_ptr<const TutorialConfig> config, bool completed) = 0;
};

} // namespace Brindle::Tutorial
