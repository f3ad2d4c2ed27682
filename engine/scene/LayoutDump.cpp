/*
 * Writes a subtree as indented text, one line per object, parents before their children.
 */
#include "engine/scene/LayoutDump.h"

#include "engine/scene/SceneObject.h"

#include <cmath>
#include <sstream>

namespace Engine {
namespace {

/// One digit behind the point is enough, and the same on every machine.
float Rounded(float value) { return std::round(value * 10) / 10 + 0.0f; }

/// The bounds of the object in the space of `root`.
Rect BoundsIn(const Transform& root, const Transform& object) {
    Vector2 min, max;
    bool isFirst = true;
    for (const Vector3& corner : object.WorldCorners()) {
        // ToLocal counts from the root's pivot, so its lower left corner is taken off: with a
        // centred pivot and a size of 1080 x 1920, the point (-400, 540) becomes (140, 1500).
        const Vector2 point = root.ToLocal(corner).XY() - root.GetRect().Min();
        min = isFirst ? point : Vector2{std::min(min.x, point.x), std::min(min.y, point.y)};
        max = isFirst ? point : Vector2{std::max(max.x, point.x), std::max(max.y, point.y)};
        isFirst = false;
    }
    return Rect::FromCorners(min, max);
}

void Dump(std::ostream& out, const SceneObject& root, const SceneObject& object, size_t depth) {
    const Rect bounds = BoundsIn(root.GetTransform(), object.GetTransform());
    out << std::string(depth * 4, ' ') << object.Name() << (object.IsActive() ? "" : " (off)");
    // A value such as -0.04 rounds to negative zero; adding 0.0f makes it print as 0.
    for (const float number : {bounds.x, bounds.y, bounds.width, bounds.height})
        out << ' ' << Rounded(number);
    out << '\n';
    for (const auto& child : object.Children())
        Dump(out, root, *child, depth + 1);
}

} // namespace

std::string DumpLayout(const SceneObject& root) {
    std::ostringstream out;
    // Keeps a global locale from changing the decimal point or grouping digits.
    out.imbue(std::locale::classic());
    Dump(out, root, root, 0);
    return std::move(out).str();
}

} // namespace Engine
