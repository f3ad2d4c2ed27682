/*
 * Forwards each step to the input, layout or stage code and keeps no state itself.
 */
#include "engine/ui/UiSystem.h"

#include "engine/ui/canvas/Stage.h"
#include "engine/ui/input/EventSystem.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/Layout.h"

namespace Engine {

void UiSystem::ProcessInput(const InputFrame& input) {
    // Comes first, since the event system is handed `Input::Frame()`; it happens even when there
    // is no event system.
    Input::Begin(input);
    if (auto* system = EventSystem::Current())
        system->Process(Input::Frame());
}

// The qualifier is needed because plain `Layout` means this method here.
void UiSystem::Layout() { Engine::Layout::Run(); }

const DrawList& UiSystem::Draw() { return Stage::Current().Draw(); }

} // namespace Engine
