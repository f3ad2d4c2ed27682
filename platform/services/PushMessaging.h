#pragma once

#include "platform/HostRuntime.h"

namespace Engine {

/// The phone's push messages: gives this folder's token to whoever asks, a frame later. No message ever arrives.
void AddHostPushMessaging(HostRuntime& runtime);

} // namespace Engine
