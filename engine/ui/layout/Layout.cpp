/*
 * Keeps the list of enabled controllers and runs them over the transforms until a whole round
 * changes nothing. `Run` covers all of them and is skipped while the transform revision stands
 * still; `Rebuild` covers one subtree at once. Both go through `Settle`, which orders the
 * controllers and does all widths before any height. Settling relies on controllers that write
 * nothing when their result is already in place.
 */
#include "engine/ui/layout/Layout.h"

#include <algorithm>
#include <tuple>

namespace Engine {
namespace {

/// Rules that contradict each other would go on for ever.
constexpr int kMaxRounds = 8;

std::vector<LayoutController*>& Controllers() {
    static std::vector<LayoutController*> controllers;
    return controllers;
}

int DepthOf(const SceneObject& object) {
    int depth = 0;
    for (const SceneObject* above = object.Parent(); above; above = above->Parent())
        ++depth;
    return depth;
}

} // namespace

void LayoutController::OnEnable() { Controllers().push_back(this); }

void LayoutController::OnDisable() { std::erase(Controllers(), this); }

void LayoutController::SetLength(Axis axis, float length) {
    constexpr float kRounding = 0.001f; // else sizes that can't be met exactly would be set for ever
    Transform& transform = GetTransform();
    const float change = length - Along(axis, transform.GetRect().Size());
    if (std::abs(change) < kRounding)
        return;
    // Adds the difference to the size delta in place of setting it, as under stretched anchors the
    // delta isn't the length itself.
    transform.SetSizeDelta(transform.SizeDelta() +
                           (axis == Axis::Horizontal ? Vector2{change, 0} : Vector2{0, change}));
}

// Works on its own copy, so sorting leaves the shared list alone. Depths are taken anew each time,
// since objects may have changed parents.
void Layout::Settle(std::vector<LayoutController*> controllers) {
    for (LayoutController* controller : controllers)
        controller->_depth = DepthOf(controller->Object());
    // Sizes grow from the inside out, places follow from the outside in.
    const auto key = [](const LayoutController* controller) {
        const bool isOwnSize = controller->_step == LayoutController::Step::OwnSize;
        // Among own sizes depth 3 sorts as -3, before depth 1 as -1; among child placers depth 1
        // comes before 3.
        return std::tuple(controller->_step, isOwnSize ? -controller->_depth : controller->_depth);
    };
    std::sort(controllers.begin(), controllers.end(), [&](const auto* a, const auto* b) { return key(a) < key(b); });
    for (int round = 0; round < kMaxRounds; ++round) {
        const auto before = Transform::Revision();
        for (const Axis axis : {Axis::Horizontal, Axis::Vertical})
            for (LayoutController* controller : controllers)
                controller->Arrange(axis);
        if (Transform::Revision() == before)
            return;
    }
}

void Layout::Run() {
    static std::uint64_t settledRevision = 0;
    if (settledRevision == Transform::Revision())
        return;
    Settle(Controllers());
    // Read after settling, so that the pass's own writes don't call for another one. What a
    // `Settled` handler changes is picked up by the next run.
    settledRevision = Transform::Revision();
    Settled().Raise();
}

void Layout::Rebuild(SceneObject& object) {
    auto controllers = Controllers();
    // Controllers above the object are left out. The settled revision isn't touched, so the next
    // `Run` still does its full pass after a change and raises `Settled`.
    std::erase_if(controllers, [&](const LayoutController* controller) {
        return &controller->Object() != &object && !controller->Object().IsDescendantOf(object);
    });
    Settle(std::move(controllers));
}

Event<>& Layout::Settled() {
    static Event<> settled;
    return settled;
}

} // namespace Engine
