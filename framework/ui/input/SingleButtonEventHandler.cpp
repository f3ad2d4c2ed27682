/*
 * One shared reference names the held button: the first press takes it, and only its owner gives
 * it back.
 */
#include "framework/ui/input/SingleButtonEventHandler.h"

namespace Brindle::Utils {

Ref<SingleButtonEventHandler>& SingleButtonEventHandler::Current() {
    static auto& current = *new Ref<SingleButtonEventHandler>;
    return current;
}

void SingleButtonEventHandler::OnPointerDown(PointerData&) {
    if (!Current())
        Current() = this;
}

void SingleButtonEventHandler::OnPointerUp(PointerData&) { Release(); }

// Without this, a button disabled while held could go on blocking the others.
void SingleButtonEventHandler::OnDisable() { Release(); }

void SingleButtonEventHandler::Release() {
    if (Current() == this)
        Current() = nullptr;
}

} // namespace Brindle::Utils
