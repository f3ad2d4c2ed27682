/*
 * Each collider lists itself while it is enabled. The list keeps the order of enabling, which the
 * raycaster relies on for equal ranks.
 */
#include "framework/ui/input/TouchCollider.h"

namespace Brindle::EventSystems {
namespace {

std::vector<TouchCollider*>& Enabled() {
    static std::vector<TouchCollider*> colliders;
    return colliders;
}

} // namespace

const std::vector<TouchCollider*>& TouchCollider::All() { return Enabled(); }

void TouchCollider::OnEnable() { Enabled().push_back(this); }

void TouchCollider::OnDisable() { std::erase(Enabled(), this); }

} // namespace Brindle::EventSystems
