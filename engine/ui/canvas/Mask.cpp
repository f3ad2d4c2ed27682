/*
 * Works out the shape of a mask in the world: whether it is a plain upright rectangle, and the
 * outline of its sharp or round corners. Both answers come from the transform at the time of the
 * call, so they have to be asked for again once the object moves.
 */
#include "engine/ui/canvas/Mask.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/StageWalk.h"

#include <numbers>

namespace Engine {

bool Mask::IsPlain() const {
    const Affine& toWorld = GetTransform().LocalToWorld();
    // A quarter turn counts as not plain, though its sides are upright too.
    return _radius <= 0 && toWorld.b == 0 && toWorld.c == 0;
}

std::vector<Vector2> Mask::Outline() const {
    constexpr int kStepsPerCorner = 12;
    const Affine& toWorld = GetTransform().LocalToWorld();
    const Rect rect = GetTransform().GetRect();
    const float radius = std::clamp(_radius, 0.0f, std::min(rect.width, rect.height) / 2);
    // Without a radius each corner yields one point, otherwise up to 13.
    const int steps = radius > 0 ? kStepsPerCorner : 0;
    const Vector2 centers[] = {{rect.MaxX() - radius, rect.MaxY() - radius},
                               {rect.x + radius, rect.MaxY() - radius},
                               {rect.x + radius, rect.y + radius},
                               {rect.MaxX() - radius, rect.y + radius}};
    std::vector<Vector2> outline;
    for (int corner = 0; corner < 4; ++corner) {
        // Where no straight side lies between two corners, one ends where the next begins.
        const Vector2 side = centers[corner] - centers[(corner + 3) % 4];
        for (int step = steps > 0 && side.SquaredLength() < 0.01f ? 1 : 0; step <= steps; ++step) {
            // Corner 0, at the top right, runs from 0 to 90 degrees, and each further corner
            // starts a quarter turn later.
            const float quarters = static_cast<float>(corner) + (steps ? static_cast<float>(step) / steps : 0);
            const float angle = quarters * std::numbers::pi_v<float> / 2;
            outline.push_back(toWorld.Apply(centers[corner] + Vector2{std::cos(angle), std::sin(angle)} * radius));
        }
    }
    // Mirroring turns the order clockwise, and cutting keeps what lies left of each side, so
    // nothing would be left.
    if (toWorld.a * toWorld.d < toWorld.b * toWorld.c) // mirrored
        std::reverse(outline.begin(), outline.end());
    return outline;
}

void Mask::VisitFields(FieldVisitor& fields) { fields.Field("radius", _radius); }

void Mask::Join(StageWalk& walk) { walk.Clip(*this); }

} // namespace Engine
