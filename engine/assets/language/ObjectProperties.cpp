/*
 * Applies the property lines of an object's block to the object and its transform. A table pairs
 * each name with a setter, and the table's order, not that of the lines, decides which setter runs
 * first. This matters because the setters share the transform: the anchor comes before pivot, size
 * and position, and the offsets work on what these left behind. Each setter gets a reader for one
 * value, and a fault in it is collected for its line while the others go on.
 */
#include "engine/assets/language/ObjectProperties.h"

#include "engine/assets/language/Members.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>

namespace Engine {
namespace {

struct Anchor {
    std::string_view name;
    Vector2 min;
    Vector2 max;
};

// Lower left and upper right corner as fractions of the parent, with y upwards: "stretch-top" runs
// from x = 0 to x = 1 at y = 1. An axis with equal values is a fixed point.
constexpr Anchor kAnchors[] = {
    {"top-left", {0, 1}, {0, 1}},
    {"top", {0.5f, 1}, {0.5f, 1}},
    {"top-right", {1, 1}, {1, 1}},
    {"left", {0, 0.5f}, {0, 0.5f}},
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"right", {1, 0.5f}, {1, 0.5f}},
    {"bottom-left", {0, 0}, {0, 0}},
    {"bottom", {0.5f, 0}, {0.5f, 0}},
    {"bottom-right", {1, 0}, {1, 0}},
    {"stretch", {0, 0}, {1, 1}},
    {"stretch-top", {0, 1}, {1, 1}},
    {"stretch-bottom", {0, 0}, {1, 0}},
    {"stretch-left", {0, 0}, {0, 1}},
    {"stretch-right", {1, 0}, {1, 1}},
    {"stretch-width", {0, 0.5f}, {1, 0.5f}},
    {"stretch-height", {0.5f, 0}, {0.5f, 1}},
};

// Four numbers stand for min x, min y, max x and max y; a single part must be a name from the
// table.
Anchor ReadAnchor(ValueReader& value) {
    if (value.PartCount() != 1) {
        float numbers[4];
        value.ReadNumbers(numbers, 4);
        return {{}, {numbers[0], numbers[1]}, {numbers[2], numbers[3]}};
    }
    if (const Anchor* anchor = FindNamed(kAnchors, value.Word()))
        return *anchor;
    value.Fail("there is no anchor '" + std::string(value.Word()) + "'" + NearestOf(value.Word(), NamesOf(kAnchors)));
}

Vector2 ReadPair(ValueReader& value) {
    Vector2 pair;
    value.ReadNumbers(&pair.x, 2);
    return pair;
}

/// Along a side that now follows the parent's, the rectangle fills it exactly until an offset or size says otherwise.
void SetAnchor(SceneObject& object, ValueReader& value) {
    Transform& transform = object.GetTransform();
    const Anchor anchor = ReadAnchor(value);
    const Vector2 before = transform.AnchorMax() - transform.AnchorMin();
    Vector2 size = transform.SizeDelta();
    Vector2 position = transform.AnchoredPosition();
    // Only an axis that goes from fixed to stretched is cleared. From "center" to "stretch-width",
    // x loses its size and position while y keeps both.
    if (before.x == 0 && anchor.min.x != anchor.max.x)
        size.x = position.x = 0;
    if (before.y == 0 && anchor.min.y != anchor.max.y)
        size.y = position.y = 0;
    transform.SetAnchors(anchor.min, anchor.max);
    transform.SetSizeDelta(size);
    transform.SetAnchoredPosition(position);
}

void SetPivot(SceneObject& object, ValueReader& value) {
    // Of a named anchor only the min corner counts, so "stretch" gives the pivot (0, 0).
    object.GetTransform().SetPivot(value.PartCount() == 1 ? ReadAnchor(value).min : ReadPair(value));
}

/// Moves the stretched edges inwards.
void SetOffsets(SceneObject& object, ValueReader& value) {
    Transform& transform = object.GetTransform();
    float edges[4]; // left, bottom, right, top
    if (value.PartCount() == 1)
        std::fill_n(edges, 4, static_cast<float>(value.ReadNumber()));
    else
        value.ReadNumbers(edges, 4);
    Vector2 min = transform.OffsetMin();
    Vector2 max = transform.OffsetMax();
    const Vector2 stretch = transform.AnchorMax() - transform.AnchorMin();
    // A single number is meant for whichever axes stretch, so a fixed axis just ignores it. Four
    // numbers are explicit: under "stretch-width", 8 0 8 0 passes, but 8 4 8 4 fails.
    const bool hasOwn = value.PartCount() == 4;
    if (stretch == Vector2() || (hasOwn && stretch.x == 0 && (edges[0] != 0 || edges[2] != 0)) ||
        (hasOwn && stretch.y == 0 && (edges[1] != 0 || edges[3] != 0)))
        value.Fail("only edges that the anchor stretches have offsets");
    // Right and top change sign because offsets grow to the right and upwards: edges 10 5 10 5
    // give min (10, 5) and max (-10, -5).
    if (stretch.x != 0) {
        min.x = edges[0];
        max.x = -edges[2];
    }
    if (stretch.y != 0) {
        min.y = edges[1];
        max.y = -edges[3];
    }
    transform.SetOffsetMin(min);
    transform.SetOffsetMax(max);
}

void SetScale(SceneObject& object, ValueReader& value) {
    Vector3 scale{1, 1, 1};
    // One number scales all three axes. With two, z keeps the 1 it starts with.
    if (value.PartCount() == 1)
        scale = scale * static_cast<float>(value.ReadNumber());
    else
        value.ReadNumbers(&scale.x, 3);
    object.GetTransform().SetLocalScale(scale);
}

struct Property {
    std::string_view name;
    void (*set)(SceneObject& object, ValueReader& value);
};

/// In the order in which they are applied.
constexpr Property kProperties[] = {
    {"active", [](SceneObject& object, ValueReader& value) { object.SetActive(value.ReadBool()); }},
    {"layer", [](SceneObject& object, ValueReader& value) { object.SetLayer(static_cast<int>(value.ReadInteger())); }},
    {"tag", [](SceneObject& object, ValueReader& value) { object.SetTag(value.ReadText()); }},
    {"anchor", SetAnchor},
    {"pivot", SetPivot},
    {"size", [](SceneObject& object, ValueReader& value) { object.GetTransform().SetSizeDelta(ReadPair(value)); }},
    {"position",
     [](SceneObject& object, ValueReader& value) { object.GetTransform().SetAnchoredPosition(ReadPair(value)); }},
    {"offsets", SetOffsets},
    {"rotation",
     [](SceneObject& object, ValueReader& value) {
         object.GetTransform().SetLocalAngle(static_cast<float>(value.ReadNumber()));
     }},
    {"scale", SetScale},
};

} // namespace

void ObjectProperties::Apply(SceneObject& object, const std::vector<Statement>& block, PathScope& scope) {
    // The table is the outer loop, so a size written above the anchor is still set after it. The
    // other way round, the anchor could clear that size again.
    for (const Property& property : kProperties)
        for (const Statement& statement : block)
            if (statement.kind == Statement::Kind::Property && statement.name == property.name)
                scope.faults.Collect(statement.line, [&] {
                    ValueReader value(statement.value, scope);
                    property.set(object, value);
                });
}

std::vector<std::string> ObjectProperties::Names() { return NamesOf(kProperties); }

bool ObjectProperties::IsOne(std::string_view name) { return FindNamed(kProperties, name); }

} // namespace Engine
