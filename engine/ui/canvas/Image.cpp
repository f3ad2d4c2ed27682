/*
 * Fills the object's rectangle with a sprite or plain colour, as one quad, nine pieces, tiles or a
 * partial shape. Build finds the area to draw, asks for a texture size that suits the screen, and
 * hands over to the method for the image's type. A state sprite, when set, replaces the normal one
 * in drawing, while Measure counts the pixels of the normal one.
 */
#include "engine/ui/canvas/Image.h"

#include "engine/base/Fields.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Canvas.h"

#include <numbers>

namespace Engine {
namespace {

/// The part of `whole` that lies between two points given as fractions of it.
Rect PartOf(const Rect& whole, Vector2 from, Vector2 to) {
    return Rect::FromCorners(whole.Min() + whole.Size() * from, whole.Min() + whole.Size() * to);
}

} // namespace

void Image::SetSprite(std::shared_ptr<Sprite> sprite) {
    if (_sprite == sprite)
        return;
    _sprite = std::move(sprite);
    MarkLookChanged();
    // Another sprite may measure differently, so the layout has to look as well as the stage.
    MarkSizeChanged();
}

// Needs a sprite to be shown; callers check that first.
float Image::UnitsPerPixel() const { return Canvas::kPixelsPerUnit / Shown()->PixelsPerUnit(); }

/// The rectangle, or the largest part of it that has the sprite's shape.
Rect Image::DrawnArea() const {
    const Rect rect = GetTransform().GetRect();
    const Vector2 sprite = Shown() ? Shown()->Size() : Vector2{};
    if (!_keepsAspect || sprite.x <= 0 || sprite.y <= 0 || rect.IsEmpty())
        return rect;
    const float scale = std::min(rect.width / sprite.x, rect.height / sprite.y);
    const Vector2 size = sprite * scale;
    // The pivot shares out the room left over. A 200 by 100 sprite in a 100 by 100 rectangle is
    // drawn 100 by 50, and a pivot of 0.5 puts 25 of the free 50 units below it.
    const Vector2 corner = rect.Min() + (rect.Size() - size) * GetTransform().Pivot();
    return {corner.x, corner.y, size.x, size.y};
}

Rect Image::SpriteUv() const {
    const Vector2 texture = Shown()->GetTexture()->Size();
    const Rect& area = Shown()->Area();
    return {area.x / texture.x, area.y / texture.y, area.width / texture.x, area.height / texture.y};
}

void Image::Build(Mesh& mesh) {
    const Rect area = DrawnArea();
    if (area.IsEmpty())
        return;
    const bool hasSprite = Shown() && Shown()->GetTexture();
    // White, as every image is at first, is no colour: a white box needs a sprite or a gradient.
    if (!hasSprite && Gradient().empty() && GetColor().WithAlpha(1) == kWhite)
        return;
    if (hasSprite) {
        Texture& texture = *Shown()->GetTexture();
        const bool keepsSize = _type == ImageType::Sliced || _type == ImageType::Tiled;
        // Sliced and tiled images draw the sprite at its own scale, the others stretch it to the
        // area's width. The lower bound of 1 avoids a division by zero for a sprite without width.
        const float unitsPerPixel = keepsSize ? UnitsPerPixel() : area.width / std::max(Shown()->Size().x, 1.0f);
        // The width asked for is that of the whole texture, not of the sprite: a 100 pixel sprite
        // from a 1000 pixel texture, drawn 200 units wide, needs the texture at 2000 units.
        mesh.SetTexture(texture, texture.Size().x * unitsPerPixel * PixelsPerUnit());
    }
    if (_type == ImageType::Filled)
        BuildFilled(mesh, area);
    else if (hasSprite && _type == ImageType::Sliced && !Shown()->GetBorders().IsEmpty())
        BuildSliced(mesh, area);
    else if (hasSprite && _type == ImageType::Tiled)
        BuildTiled(mesh, area);
    else
        mesh.AddQuad(area, hasSprite ? SpriteUv() : Rect{});
}

void Image::BuildSliced(Mesh& mesh, const Rect& area) const {
    const Borders& borders = Shown()->GetBorders();
    const Vector2 pixels = Shown()->Size();
    // Borders that don't fit beside each other shrink, all four alike: round corners stay round.
    const float acrossX = borders.left + borders.right, acrossY = borders.bottom + borders.top;
    // Takes the smallest of three scales. Borders of 30 and 30 pixels at one unit per pixel don't
    // fit a width of 40, so the scale drops to 40 / 60 and each takes 20 units.
    const float units = std::min({UnitsPerPixel(), acrossX > 0 ? area.width / acrossX : UnitsPerPixel(),
                                  acrossY > 0 ? area.height / acrossY : UnitsPerPixel()});
    // Cutting lines as fractions of the area; u and v below hold the matching fractions of the
    // sprite. The corners keep their scale because just the positions depend on the size of the
    // area.
    const float x[] = {0, borders.left * units / area.width, 1 - borders.right * units / area.width, 1};
    const float y[] = {0, borders.bottom * units / area.height, 1 - borders.top * units / area.height, 1};
    const float u[] = {0, borders.left / pixels.x, 1 - borders.right / pixels.x, 1};
    const float v[] = {0, borders.bottom / pixels.y, 1 - borders.top / pixels.y, 1};
    const Rect uv = SpriteUv();
    // Rows and columns without extent are left out, such as the middle column when the left and
    // right borders use up the whole width.
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column)
            if (x[column + 1] > x[column] && y[row + 1] > y[row])
                mesh.AddQuad(PartOf(area, {x[column], y[row]}, {x[column + 1], y[row + 1]}),
                             PartOf(uv, {u[column], v[row]}, {u[column + 1], v[row + 1]}));
}

void Image::BuildTiled(Mesh& mesh, const Rect& area) const {
    constexpr float kMostTiles = 4096; // a dot on a large area is stretched instead
    const Vector2 tile = Shown()->Size() * UnitsPerPixel();
    const Rect uv = SpriteUv();
    // Tiles of 1 by 1 on an area of 100 by 100 would make 10000 quads, so one stretched quad is
    // drawn. The size checks also keep the loops below from standing still.
    if (tile.x <= 0 || tile.y <= 0 || area.width / tile.x * (area.height / tile.y) > kMostTiles) {
        mesh.AddQuad(area, uv);
        return;
    }
    for (float y = 0; y < area.height; y += tile.y) {
        for (float x = 0; x < area.width; x += tile.x) {
            // The last tile in a row or column is cut, not squeezed: a width of 250 with tiles of
            // 100 gives 100, 100 and 50, and the last shows the left half of the sprite.
            const Vector2 size{std::min(tile.x, area.width - x), std::min(tile.y, area.height - y)};
            mesh.AddQuad({area.x + x, area.y + y, size.x, size.y},
                         PartOf(uv, {0, 0}, {size.x / tile.x, size.y / tile.y}));
        }
    }
}

void Image::BuildFilled(Mesh& mesh, const Rect& area) const {
    if (_fillAmount <= 0)
        return;
    // Relies on Build having set the texture already; without one the coordinates don't matter.
    const Rect uv = mesh.texture ? SpriteUv() : Rect{};
    const auto addPart = [&](Vector2 from, Vector2 to) { mesh.AddQuad(PartOf(area, from, to), PartOf(uv, from, to)); };
    switch (_fillFrom) {
    case FillFrom::Left:
        return addPart({0, 0}, {_fillAmount, 1});
    case FillFrom::Right:
        return addPart({1 - _fillAmount, 0}, {1, 1});
    case FillFrom::Bottom:
        return addPart({0, 0}, {1, _fillAmount});
    case FillFrom::Top:
        return addPart({0, 1 - _fillAmount}, {1, 1});
    default:
        break;
    }
    // A fan round the centre: to the top, the corners passed on the way, and the end.
    const auto addPoint = [&](Vector2 fraction) {
        mesh.AddVertex(area.Min() + area.Size() * fraction, uv.Min() + uv.Size() * fraction);
    };
    const auto addRim = [&](float turn) {
        const float angle = turn * 2 * std::numbers::pi_v<float>;
        const float x = std::sin(angle) * (_fillFrom == FillFrom::Clockwise ? 1 : -1), y = std::cos(angle);
        // Dividing by the larger coordinate pushes the point from a circle out to the edge of the
        // square. An eighth of a turn has equal sine and cosine and so lands exactly on the
        // corner.
        addPoint(Vector2{0.5f, 0.5f} + Vector2{x, y} * (0.5f / std::max(std::abs(x), std::abs(y))));
    };
    addPoint({0.5f, 0.5f});
    addRim(0);
    // Corners sit at odd eighths of a turn. A fill of 0.3 passes the one at 0.125, so the rim has
    // points at 0, 0.125 and 0.3 and the fan has two triangles.
    for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f})
        if (corner < _fillAmount)
            addRim(corner);
    addRim(_fillAmount);
    // Vertex 0 is the centre and 1 the top, which holds because the mesh came in empty.
    for (std::uint32_t i = 2; i < mesh.vertices.size(); ++i)
        mesh.AddTriangle(0, i - 1, i);
}

SizeWish Image::Measure(Axis axis) const {
    if (!_sprite)
        return {0, 0, -1};
    // Stretched images ask for the sprite's full size; sliced and tiled ones can fill any size and
    // ask just for room for their borders.
    if (_type != ImageType::Sliced && _type != ImageType::Tiled)
        return {0, Along(axis, _sprite->Size()) * UnitsPerPixel(), -1};
    const Borders& borders = _sprite->GetBorders();
    return {0, Along(axis, {borders.left + borders.right, borders.bottom + borders.top}) * UnitsPerPixel(), -1};
}

void Image::VisitFields(FieldVisitor& fields) {
    fields.Field("sprite", _sprite);
    fields.Field("type", _type);
    fields.Field("keepAspect", _keepsAspect);
    fields.Field("fill", _fillAmount);
    fields.Field("fillFrom", _fillFrom);
    Graphic::VisitFields(fields);
}

} // namespace Engine
