/*
 * Draws the runs of a mesh into a bitmap on the processor, back to front. `Rasterize` first looks
 * for the topmost run that hides everything below it and starts there. For each run `Painter` sets
 * the clip and the picture, then takes the triangles two at a time where they form an upright
 * rectangle, which needs no slopes, and singly elsewhere. Both ways go row by row, find the pixels
 * whose centres are covered, and leave the work on a row to `Spans`. The row buffers are shared by
 * all shapes, so what they hold lasts no longer than the shape being drawn.
 */
#include "engine/graphics/Rasterizer.h"

#include "engine/graphics/Spans.h"
#include "engine/graphics/Texture.h"

#include <array>
#include <cmath>
#include <utility>

namespace Engine {
namespace {

/// Places that differ by less than this share of a pixel look the same.
constexpr float kUnseen = 1.0f / 64;

/// Pixels from `first` up to, but without, `end`.
struct Range {
    int first;
    int end;

    int Count() const { return end - first; }
    bool operator==(const Range&) const = default;
    /// The pixels of this range whose centres lie between two places.
    Range Between(double from, double to) const {
        // The first pixel whose centre is not before `place`, kept within the range. From 1.5 to
        // 3.5 gives pixels 1 and 2: a centre on the start counts, one on the end does not, so
        // shapes that touch share no pixel. Limiting the place before the cast keeps far-off ones
        // from overflowing an int.
        const auto next = [this](double place) {
            return static_cast<int>(place > first ? std::ceil(std::min<double>(place, end) - 0.5) : first);
        };
        // Places in the wrong order give an empty range, not a negative count.
        return {next(from), std::max(next(from), next(to))};
    }
};

Pixel Mixed(Pixel from, Pixel to, float way) {
    // The added half rounds to the nearest value: halfway from 0 to 255 is 127.5 and gives 128.
    const auto channel = [way](float a, float b) { return static_cast<std::uint8_t>(Lerp(a, b, Clamp01(way)) + 0.5f); };
    return {channel(from.r, to.r), channel(from.g, to.g), channel(from.b, to.b), channel(from.a, to.a)};
}

/// A value that changes evenly over a triangle.
struct Slope {
    double atOrigin = 0;
    double right = 0;
    double down = 0;

    template <class Value>
    static Slope Of(const ScreenVertex& a, const ScreenVertex& b, const ScreenVertex& c, const Value& value) {
        // Solves for the plane through the three values, with `area` as twice the signed area.
        // Corners (0, 0), (10, 0) and (0, 10) with values 0, 5 and 0 give area 100, right 0.5 and
        // down 0, so `At(3, 0)` is 1.75, taken at the pixel's centre.
        const double bx = double(b.x) - a.x, by = double(b.y) - a.y, cx = double(c.x) - a.x, cy = double(c.y) - a.y;
        const double toB = value(b) - value(a), toC = value(c) - value(a), area = bx * cy - by * cx;
        // Corners on one line span no plane; the value of `a` then holds everywhere.
        if (area == 0)
            return {value(a), 0, 0};
        const double right = (toB * cy - toC * by) / area, down = (toC * bx - toB * cx) / area;
        return {value(a) - right * a.x - down * a.y, right, down};
    }
    float At(int x, int y) const { return static_cast<float>(atOrigin + right * (x + 0.5) + down * (y + 0.5)); }
};

/// Two triangles that are an upright rectangle, with an upright picture and at most a gradient from top to bottom.
struct Upright {
    const ScreenVertex& from; // opposite corners
    const ScreenVertex& to;

    static std::optional<Upright> At(const ScreenMesh& mesh, int index, int end) {
        const std::uint32_t* indices = &mesh.Indices()[static_cast<size_t>(index)];
        // The count is tested first, as a quad takes six indices.
        if (end - index < 6 || !ScreenMesh::AreQuad(indices))
            return std::nullopt;
        // The four corners follow each other from the first index on. They are compared exactly,
        // so an edge that leans ever so little is drawn as triangles.
        const ScreenVertex* corners = &mesh.Vertices()[*indices];
        const auto inColumn = [&](int a, int b) {
            return corners[a].x == corners[b].x && corners[a].u == corners[b].u;
        };
        const auto inRow = [&](int a, int b) {
            return corners[a].y == corners[b].y && corners[a].v == corners[b].v && corners[a].color == corners[b].color;
        };
        if (!inColumn(0, 1) || !inColumn(2, 3) || !inRow(0, 3) || !inRow(1, 2))
            return std::nullopt;
        return Upright{corners[1], corners[3]};
    }
    // The corners may stand in either order, as in a mirrored picture.
    Range Columns(Range clip) const { return clip.Between(std::min(from.x, to.x), std::max(from.x, to.x)); }
    Range Rows(Range clip) const { return clip.Between(std::min(from.y, to.y), std::max(from.y, to.y)); }
};

class Painter {
public:
    explicit Painter(Bitmap& canvas) : _canvas(canvas) {
        // As wide as the canvas, the longest a clipped row can be.
        for (auto* line : {&_line, &_stretched[0], &_stretched[1]})
            line->resize(static_cast<size_t>(canvas.width));
    }

    /// Whether the run begins with something that hides all that was drawn before it.
    bool HidesAll(const ScreenMesh& mesh, const ScreenMesh::Run& run) {
        // Looks at the run's first quad alone: what follows in the run lies in front of it and
        // can't uncover anything.
        const auto first = Upright::At(mesh, run.firstIndex, run.firstIndex + run.indexCount);
        Clip(run);
        return first && first->Columns(_columns).Count() == _canvas.width &&
               first->Rows(_rows).Count() == _canvas.height && first->from.color.a == 255 && first->to.color.a == 255 &&
               (!run.texture || run.texture->IsOpaque());
    }

    void Paint(const ScreenMesh& mesh, const ScreenMesh::Run& run) {
        Clip(run);
        _picture = run.texture ? &run.texture->GetBitmap() : nullptr;
        if (_picture && _picture->pixels.empty())
            return;
        _isOpaque = run.texture && run.texture->IsOpaque();
        const auto vertex = [&](int index) { return &mesh.Vertices()[mesh.Indices()[static_cast<size_t>(index)]]; };
        // Indices left over at the end that make no whole triangle are ignored.
        for (int index = run.firstIndex, end = index + run.indexCount; index + 3 <= end; index += 3) {
            if (const auto upright = Upright::At(mesh, index, end)) {
                PaintUpright(*upright);
                // With the loop's own step this passes all six indices of the quad.
                index += 3;
            } else {
                PaintTriangle({vertex(index), vertex(index + 1), vertex(index + 2)});
            }
        }
    }

private:
    void Clip(const ScreenMesh::Run& run) {
        // Both ranges start as the whole canvas and can just shrink, which keeps every later
        // access to the pixels within it.
        _columns = {0, _canvas.width};
        _rows = {0, _canvas.height};
        if (run.clip) {
            _columns = _columns.Between(run.clip->x, double(run.clip->x) + run.clip->width);
            _rows = _rows.Between(run.clip->y, double(run.clip->y) + run.clip->height);
        }
    }

    std::span<Pixel> OnCanvas(Range columns, int y) {
        return std::span(_canvas.pixels)
            .subspan(static_cast<size_t>(y * _canvas.width + columns.first), static_cast<size_t>(columns.Count()));
    }

    void Put(std::span<Pixel> to, const Pixel* from, Pixel tint) const {
        // Nothing below shows through and no colour changes, so a copy does what blending would.
        if (_isOpaque && tint == Spans::kUntinted)
            std::copy_n(from, to.size(), to.data());
        else
            Spans::Blend(to, from, tint);
    }

    void PaintUpright(const Upright& shape) {
        const Range columns = shape.Columns(_columns), rows = shape.Rows(_rows);
        // Past this point a pixel's centre lies between the corners both ways, so the divisions
        // below are not by zero.
        if (columns.Count() == 0 || rows.Count() == 0)
            return;
        const auto& [from, to] = shape;
        const float width = _picture ? static_cast<float>(_picture->width) : 0;
        const float step = (to.u - from.u) * width / (to.x - from.x);
        // The place in the picture under the centre of the first column, counted so that picture
        // pixels have their centres at whole numbers. A picture 100 wide drawn from x 10 to 60 has
        // step 2 and starts at 0.5, halfway between its first two pixels.
        const float start = from.u * width - 0.5f + (static_cast<float>(columns.first) + 0.5f - from.x) * step;
        // Rows kept from another shape were stretched with another start, step or picture.
        _stretchedRows = {-1, -1};
        for (int y = rows.first; y < rows.end; ++y) {
            const float way = (static_cast<float>(y) + 0.5f - from.y) / (to.y - from.y);
            const Pixel tint = from.color == to.color ? from.color : Mixed(from.color, to.color, way);
            const auto span = OnCanvas(columns, y);
            if (_picture)
                Put(span, LineAt(Lerp(from.v, to.v, way), start, step, span.size()), tint);
            else
                Spans::Cover(span, tint);
        }
    }

    /// `count` pixels along the picture at a share of its height.
    const Pixel* LineAt(float v, float start, float step, size_t count) {
        const auto height = static_cast<float>(_picture->height);
        const float place = v * height > 0.5f ? std::min(v * height - 0.5f, height - 1) : 0;
        // A place just short of a row counts as that row: 2.99 gives row 3 and needs no mixing,
        // while 4.25 gives row 4 with a quarter of row 5.
        const int row = std::min(static_cast<int>(place + kUnseen), _picture->height - 1);
        const float way = place - static_cast<float>(row);
        const Pixel* upper = RowAt(row, start, step, count);
        if (way < kUnseen || row + 1 == _picture->height)
            return upper;
        // Neighbouring rows differ in parity and so use different slots; fetching the lower one
        // leaves `upper` intact.
        Spans::Mix(std::span(_line).first(count), upper, RowAt(row + 1, start, step, count), way);
        return _line.data();
    }

    /// The picture's own pixels where they fit; else stretched ones, which serve the next lines too.
    const Pixel* RowAt(int row, float start, float step, size_t count) {
        const auto width = static_cast<size_t>(_picture->width);
        const auto pixels = std::span(_picture->pixels).subspan(static_cast<size_t>(row) * width, width);
        const float first = std::round(start), length = static_cast<float>(count);
        // The offset at the start and the drift over the whole length must together stay unseen:
        // start 0.005 and step 1.0001 over 50 pixels add up to 0.01, below 1/64.
        if (std::abs(start - first) + std::abs(step - 1) * length < kUnseen && first >= 0 &&
            double(first) + double(count) <= double(width))
            return &pixels[static_cast<size_t>(first)];
        const size_t slot = static_cast<size_t>(row) % 2;
        // Stores the row's number and tells whether the slot held it already. In a picture drawn
        // four times as high, rows 4 and 5 serve about four lines; then row 6 replaces row 4, and
        // row 5 stays.
        if (std::exchange(_stretchedRows[slot], row) != row)
            Spans::Stretch(std::span(_stretched[slot]).first(count), pixels, start, step);
        return _stretched[slot].data();
    }

    void PaintTriangle(std::array<const ScreenVertex*, 3> corners) {
        // From top to bottom, so the order in which the corners came doesn't matter.
        std::ranges::sort(corners, {}, &ScreenVertex::y);
        const ScreenVertex &top = *corners[0], &middle = *corners[1], &bottom = *corners[2];
        const Range rows = _rows.Between(top.y, bottom.y);
        const auto [least, most] = std::minmax({top.x, middle.x, bottom.x});
        if (rows.Count() == 0 || _columns.Between(least, most).Count() == 0)
            return;
        const auto slope = [&](const auto& value) { return Slope::Of(top, middle, bottom, value); };
        const double width = _picture ? _picture->width : 0, height = _picture ? _picture->height : 0;
        const Slope u = slope([=](const ScreenVertex& corner) { return corner.u * width - 0.5; });
        const Slope v = slope([=](const ScreenVertex& corner) { return corner.v * height - 0.5; });
        const bool isShaded = top.color != middle.color || top.color != bottom.color;
        const auto channel = [&](std::uint8_t Pixel::* part) {
            return isShaded ? slope([=](const ScreenVertex& corner) { return corner.color.*part / 255.0; }) : Slope();
        };
        const Slope r = channel(&Pixel::r), g = channel(&Pixel::g), b = channel(&Pixel::b), a = channel(&Pixel::a);

        for (int y = rows.first; y < rows.end; ++y) {
            // Neighbours reckon the edge they share from the same end, so they neither overlap nor leave a gap.
            const auto cross = [y](const ScreenVertex& from, const ScreenVertex& to) {
                return from.x + (double(to.x) - from.x) * (y + 0.5 - from.y) / (double(to.y) - from.y);
            };
            // The edge from top to bottom spans all rows; the other side changes edges at the
            // middle corner. The edge chosen always has some height at this row, even if the
            // triangle has a level side, so `cross` doesn't divide by zero.
            const double one = cross(top, bottom),
                         other = y + 0.5 < middle.y ? cross(top, middle) : cross(middle, bottom);
            const Range columns = _columns.Between(std::min(one, other), std::max(one, other));
            if (columns.Count() == 0)
                continue;
            const auto span = OnCanvas(columns, y), line = std::span(_line).first(span.size());
            if (_picture)
                Spans::Sample(line, *_picture, {u.At(columns.first, y), v.At(columns.first, y)},
                              {static_cast<float>(u.right), static_cast<float>(v.right)});
            else
                Spans::Cover(isShaded ? line : span, isShaded ? Spans::kUntinted : top.color);
            const auto colorAt = [&](int x) { return Color{r.At(x, y), g.At(x, y), b.At(x, y), a.At(x, y)}; };
            // The slopes already contain the corners' colours. The row is therefore shaded in the
            // buffer, between its first and last pixel, and blended below without a tint.
            if (isShaded)
                Spans::Shade(line, colorAt(columns.first), colorAt(columns.end - 1));
            if (_picture || isShaded)
                Spans::Blend(span, line.data(), isShaded ? Spans::kUntinted : top.color);
        }
    }

    Bitmap& _canvas;
    // Of the run that is being drawn.
    Range _columns{};
    Range _rows{};
    const Bitmap* _picture = nullptr;
    bool _isOpaque = false;

    // Holds a mixed picture row or a triangle's row until it is put on the canvas.
    std::vector<Pixel> _line;
    std::array<std::vector<Pixel>, 2> _stretched; // an even row of the picture and an odd one
    // Which picture row each slot holds; -1 for none.
    std::array<int, 2> _stretchedRows{};
};

} // namespace

void Rasterize(const ScreenMesh& mesh, const Color& ground, Bitmap& canvas) {
    Painter painter(canvas);
    const auto& runs = mesh.Runs();
    // One more than the index of the topmost hiding run, or 0 for none.
    size_t behindCover = runs.size();
    while (behindCover > 0 && !painter.HidesAll(mesh, runs[behindCover - 1]))
        --behindCover;
    // A hiding run overwrites every pixel itself and needs no ground.
    if (behindCover == 0)
        Spans::Fill(canvas.pixels, ToPixel(ground));
    // If run 3 of 5 hides all, `behindCover` is 4 and drawing starts at 3; if none does, it starts
    // at 0.
    for (size_t i = std::max<size_t>(behindCover, 1) - 1; i < runs.size(); ++i)
        painter.Paint(mesh, runs[i]);
}

} // namespace Engine
