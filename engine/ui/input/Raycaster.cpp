/*
 * Keeps the enabled raycasters in one shared list, in the order they were enabled; disabling one
 * takes it out.
 */
#include "engine/ui/input/Raycaster.h"

namespace Engine {
namespace {

std::vector<Raycaster*>& Enabled() {
    static std::vector<Raycaster*> raycasters;
    return raycasters;
}

} // namespace

const std::vector<Raycaster*>& Raycaster::All() { return Enabled(); }

void Raycaster::OnEnable() { Enabled().push_back(this); }

void Raycaster::OnDisable() { std::erase(Enabled(), this); }

} // namespace Engine
