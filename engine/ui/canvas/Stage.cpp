/*
 * Keeps a flat list of what the canvases show, draws it and tests points against it. Parts walks
 * the canvases again when the revision of the transforms or of the looks has moved, and Draw calls
 * it before anything else. The draw list is then reused until such a walk, a change in the
 * textures' repaint count or an unfinished picture calls for a new one. Hit tests take the lists
 * as the last walk left them.
 */
#include "engine/ui/canvas/Stage.h"

#include "engine/base/Console.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Graphic.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/canvas/StageWalk.h"

namespace Engine {
namespace {

/// Less than one step of an 8-bit channel.
constexpr float kInvisible = 1.0f / 255;

bool IsInside(const std::vector<Vector2>& outline, Vector2 point) {
    for (size_t i = 0; i < outline.size(); ++i) {
        const Vector2 side = outline[(i + 1) % outline.size()] - outline[i], to = point - outline[i];
        // Outside means right of any side, so the outline must be convex and counter-clockwise. An
        // empty outline holds every point.
        if (side.x * to.y < side.y * to.x)
            return false;
    }
    return true;
}

bool Reaches(const Graphic& graphic, const Rect& world) {
    if (world.IsEmpty())
        return false;
    const auto reach = graphic.Reach();
    if (!reach)
        return true;
    const Affine& toWorld = graphic.GetTransform().LocalToWorld();
    const Vector2 center = toWorld.Apply(reach->Center());
    // Half the size of the upright box round the transformed rectangle. A 10 by 10 square turned
    // by 45 degrees gets a box about 14.1 wide, so a graphic may pass without being seen, but none
    // that shows is left out.
    const Vector2 half = Vector2{std::abs(toWorld.a * reach->width) + std::abs(toWorld.c * reach->height),
                                 std::abs(toWorld.b * reach->width) + std::abs(toWorld.d * reach->height)} /
                         2;
    return Rect::FromCorners(center - half, center + half).Overlaps(world);
}

} // namespace

Stage& Stage::Current() {
    static Stage stage;
    return stage;
}

const std::vector<Stage::Part>& Stage::Parts() {
    if (_worldRevision != Transform::Revision() || _lookRevision != CanvasPart::_lookRevision) {
        _worldRevision = Transform::Revision();
        _lookRevision = CanvasPart::_lookRevision;
        // Parts refer to clips by index, so both lists are emptied and filled together. References
        // to parts don't outlast the next walk.
        _parts.clear();
        _clips.clear();
        StageWalk(_parts, _clips).Run();
        _isDrawn = false;
    }
    return _parts;
}

bool Stage::IsVisibleAt(int clip, Vector2 world) const {
    // Follows the chain from the innermost clip outwards; a negative index ends it.
    for (; clip >= 0; clip = _clips[static_cast<size_t>(clip)].outer) {
        const Clip& around = _clips[static_cast<size_t>(clip)];
        if ((around.area && !around.area->Contains(world)) || !IsInside(around.outline, world))
            return false;
    }
    return true;
}

bool Stage::IsHit(const Part& part, Vector2 world) const {
    if (!part.takesInput || !part.graphic->IsRaycastTarget())
        return false;
    const Affine& toWorld = part.graphic->GetTransform().LocalToWorld();
    if (toWorld.a * toWorld.d == toWorld.b * toWorld.c) // scaled to nothing
        return false;
    // The graphic is asked in its own space, the clips in the world's.
    return part.graphic->IsHit(toWorld.Inverse().Apply(world)) && IsVisibleAt(part.clip, world);
}

const DrawList& Stage::Draw() {
    Parts();
    if (_isDrawn && _repaints == Texture::Repaints())
        return _drawList;
    // Set before painting, because Paint takes it back when a picture isn't final.
    _isDrawn = true;
    _repaints = Texture::Repaints();
    _drawList.Clear();
    const Screen& camera = Screen::Current();
    const Rect screen = Rect::FromCorners(camera.ToWorld({}), camera.ToWorld(camera.Size()));
    std::optional<Rect> area;
    for (const Part& part : _parts) {
        // Skips the drawing alone; the part stays in the list and can still be hit.
        if (part.alpha * part.graphic->Alpha() * part.graphic->Tint().a < kInvisible)
            continue;
        const auto wanted = part.clip >= 0 ? _clips[static_cast<size_t>(part.clip)].area : std::nullopt;
        if (!Reaches(*part.graphic, wanted ? wanted->Intersection(screen) : screen))
            continue;
        // At most one clip is open at a time, and it stays open while the area is the same: three
        // parts in a row with one area take a single push and pop.
        if (wanted != area) {
            if (area)
                _drawList.PopClip();
            if (wanted)
                _drawList.PushClip(*wanted);
            area = wanted;
        }
        Paint(part);
    }
    if (area)
        _drawList.PopClip();
    return _drawList;
}

void Stage::Paint(const Part& part) {
    _mesh.Clear();
    Guard([&] { part.graphic->Draw(_mesh, part.alpha); });
    // One unfinished picture is enough to have the whole list built again at the next Draw.
    _isDrawn &= _mesh.isFinal;
    for (int i = part.clip; i >= 0; i = _clips[static_cast<size_t>(i)].outer) {
        const auto& outline = _clips[static_cast<size_t>(i)].outline;
        // What lies inside stays whole: rectangles are drawn sharper and faster than their pieces.
        const auto isInside = [&](const Vertex& vertex) { return IsInside(outline, vertex.position); };
        // Testing the vertices is enough: the outline is convex, so a triangle with its three
        // corners inside lies inside as a whole. The rim given to Clip is one screen pixel, in
        // world units.
        if (!outline.empty() && !std::ranges::all_of(_mesh.vertices, isInside))
            _mesh.Clip(outline, 1 / Screen::Current().PixelsPerUnit());
    }
    if (!_mesh.IsEmpty())
        _drawList.AddMesh(_mesh.texture, _mesh.vertices, _mesh.indices);
}

} // namespace Engine
