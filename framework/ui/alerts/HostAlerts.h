#pragma once

#include "framework/Forward.h"

#include <memory>

namespace Engine {
class HostRuntime;
class Template;
} // namespace Engine

namespace Brindle::Alert {

/// Machines that only play a phone have no dialogs of its kind: the engine draws them, without a `dialog` as its own.
void AddHostAlerts(HostRuntime& runtime, std::shared_ptr<Template> dialog);

} // namespace Brindle::Alert
