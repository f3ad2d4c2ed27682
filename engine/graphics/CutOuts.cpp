/*
 * Takes an SVG drawing apart as text and has its parts drawn side by side into one texture.
 * `Drawing` sorts the text into top-level groups with an id and the rest; `Of` measures these,
 * pads and packs their areas, and has a second SVG drawn that places each of them on the sheet.
 * Part 0 stands for the rest, so part i of the result belongs to entry i - 1 of the drawing's
 * attributes. If measuring or drawing the sheet fails, the whole picture becomes the one part.
 */
#include "engine/graphics/CutOuts.h"

#include "engine/base/Console.h"
#include "engine/graphics/Texture.h"
#include "engine/graphics/VectorArt.h"

#include <iterator>
#include <map>
#include <sstream>

namespace Engine {
namespace {

constexpr const char* kAll = "all";

using Attributes = std::map<std::string, std::string>;

Attributes ReadAttributes(std::string_view tag) {
    Attributes attributes;
    for (size_t equals; (equals = tag.find('=')) != std::string_view::npos;) {
        // The name reaches back from '=' to the last blank, and the value ends at the same kind of
        // quote that opened it: id="arm" gives id and arm.
        const size_t start = tag.find_last_of(" \t\r\n", equals) + 1, open = tag.find_first_of("\"'", equals);
        const size_t close = open == std::string_view::npos ? open : tag.find(tag[open], open + 1);
        // A value without quotes or without its closing one ends the reading; the pairs before it
        // are kept.
        if (close == std::string_view::npos)
            break;
        attributes[std::string(tag.substr(start, equals - start))] = tag.substr(open + 1, close - open - 1);
        tag.remove_prefix(close + 1);
    }
    return attributes;
}

/// Between blanks or commas.
template <class T>
std::vector<T> ReadList(std::string text) {
    // Reading ends at the first word that is no T; "0, 0 40,20" gives four floats.
    std::ranges::replace(text, ',', ' ');
    std::istringstream stream(text);
    return {std::istream_iterator<T>(stream), {}};
}

/// The text of a drawing, sorted into its parts and the rest.
struct Drawing {
    Attributes root;
    std::vector<Attributes> parts;
    std::string partsText;
    std::string restText;

    explicit Drawing(std::string_view svg) {
        // Without a root tag nothing is left to read, and the members stay empty.
        svg.remove_prefix(std::min(svg.find("<svg"), svg.size()));
        bool isInPart = false;
        for (int depth = 0; !svg.empty();) {
            const std::string_view piece = TakePiece(svg);
            const bool isEnd = piece.starts_with("</");
            const bool isStart = piece.starts_with('<') && !isEnd && piece.find_first_of("!?") != 1;
            // The root's end tag brings the depth back to 0 and is left out of both texts, like
            // its start tag.
            if (isEnd && --depth == 0)
                return;
            if (isStart && depth == 0)
                root = ReadAttributes(piece);
            // Each child of the root decides where the text goes until the next child: of a group
            // with an id and a rect after it, the group with all its content goes to `partsText`,
            // the rect to `restText`.
            if (isStart && depth == 1)
                isInPart = BeginsPart(piece);
            if (depth > 0)
                (isInPart ? partsText : restText) += piece;
            depth += isStart && !piece.ends_with("/>");
        }
    }

    /// A tag, a comment, or the text between them.
    static std::string_view TakePiece(std::string_view& svg) {
        const std::string_view ending = svg.starts_with("<!--") ? "-->" : svg.starts_with('<') ? ">" : "";
        const size_t end = ending.empty() ? svg.find('<') : svg.find(ending);
        // A piece without its ending takes all that is left, so the constructor's loop moves on in
        // any case.
        const std::string_view piece = svg.substr(0, end == std::string_view::npos ? end : end + ending.size());
        svg.remove_prefix(piece.size());
        return piece;
    }

    bool BeginsPart(std::string_view tag) {
        Attributes attributes = ReadAttributes(tag);
        // The blank at place 2 keeps out longer tag names that begin with g.
        if (tag.find_first_of(" \t\r\n") != 2 || tag[1] != 'g' || !attributes.contains("id"))
            return false;
        parts.push_back(std::move(attributes));
        return true;
    }

    /// Another drawing of the size in which `content` can refer to the parts.
    std::string With(Vector2 size, const std::string& content) const {
        std::ostringstream svg;
        svg << "<svg width='" << size.x << "' height='" << size.y << "'";
        // The old size and viewBox give way, so that a unit of `content` is a unit of `size`; the
        // other attributes, such as namespaces, are still needed by the parts.
        for (const auto& [name, value] : root)
            if (name != "width" && name != "height" && name != "viewBox")
                svg << ' ' << name << "=\"" << value << '"';
        svg << '>' << content << "</svg>";
        return svg.str();
    }
    std::string Parts() const { return "<g id='cut-outs-rest'>" + restText + "</g>" + partsText; }
};

Rect Padded(const Rect& area, float by) {
    // Outwards to whole units, so that parts move by whole units on the sheet: 10.3 to 20.6 padded
    // by 2 becomes 8 to 23.
    return Rect::FromCorners({std::floor(area.x - by), std::floor(area.y - by)},
                             {std::ceil(area.MaxX() + by), std::ceil(area.MaxY() + by)});
}

void LinkParents(CutOuts& cut, std::vector<Attributes>& written) {
    for (size_t i = 1; i < cut.parts.size(); ++i) {
        const std::string& name = written[i - 1]["data-parent"];
        int parent = name.empty() ? 0 : cut.Find(name);
        // Later parts still have parent 0 here and circles are refused at once, so this walk ends.
        // If a follows b and b follows a, a keeps its parent, while b is reported and follows part
        // 0.
        for (int above = parent; above > 0; above = cut.parts[static_cast<size_t>(above)].parent)
            if (above == static_cast<int>(i))
                parent = -1;
        if (parent < 0)
            Console::Error("The part '" + cut.parts[i].name + "' of a figure can't follow '" + name + "'.");
        cut.parts[i].parent = std::max(parent, 0);
    }
}

/// Lays the parts' areas out in rows, into `uv`, and returns the size of the sheet.
Vector2 LayOut(std::vector<CutOuts::Part>& parts, float rowWidth) {
    // Not zero even without any ink, as `Of` divides by this size.
    Vector2 corner, size{1, 1};
    for (CutOuts::Part& part : parts) {
        // A part too wide for any row still gets one of its own. With a row width of 150, parts of
        // 100 x 40 and 60 x 70 lie at (0, 0) and (0, 40).
        if (corner.x > 0 && corner.x + part.area.width > rowWidth)
            corner = {0, size.y};
        part.uv = {corner.x, corner.y, part.area.width, part.area.height};
        corner.x += part.area.width;
        size = {std::max(size.x, corner.x), std::max(size.y, part.uv.MaxY())};
    }
    return size;
}

} // namespace

CutOuts CutOuts::Of(const VectorArt& art) {
    Drawing drawing(art.Source());
    const auto box = ReadList<float>(drawing.root["viewBox"]);
    const Rect view = box.size() == 4 ? Rect{box[0], box[1], box[2], box[3]}
                                      : Rect{0, 0, static_cast<float>(art.Width()), static_cast<float>(art.Height())};
    const auto measured = VectorArt::Read(drawing.With(view.Size(), drawing.Parts()));
    if (!measured)
        return Whole(art.Draw(art.Width(), art.Height()));

    // So far y runs downwards, as in the file.
    CutOuts cut{view.Size(), nullptr, {{kAll, -1, {view.Center().x, view.MaxY()}, {}, {}}}};
    // All names must be in `cut` before `LinkParents` looks them up; parent 0 is provisional.
    for (Attributes& part : drawing.parts)
        cut.parts.push_back({part["id"], 0, {}, {}, {}, ReadList<std::string>(part["data-skins"])});
    const auto idOf = [&](size_t i) { return i == 0 ? "cut-outs-rest" : cut.parts[i].name; };
    const float padding = std::max(view.width, view.height) / 40; // keeps neighbours apart on a small sheet, too
    for (size_t i = 0; i < cut.parts.size(); ++i) {
        const Rect ink = measured->AreaOf(idOf(i));
        cut.parts[i].area = ink.IsEmpty() ? Rect{} : Padded(ink, padding);
        if (i > 0) {
            const auto pivot = ReadList<float>(drawing.parts[i - 1]["data-pivot"]);
            // Without exactly two numbers the pivot is the middle of the ink, before padding.
            cut.parts[i].pivot = pivot.size() == 2 ? Vector2{pivot[0], pivot[1]} : ink.Center();
        }
    }
    LinkParents(cut, drawing.parts);

    const Vector2 sheet = LayOut(cut.parts, view.width * 1.5f);
    std::ostringstream placed;
    for (size_t i = 0; i < cut.parts.size(); ++i) {
        auto& [name, parent, pivot, area, uv, skins] = cut.parts[i];
        // Has to come before the next lines, which overwrite the places it needs. A part at x 30
        // that goes to 0 on the sheet is moved by -30.
        placed << "<use href='#" << idOf(i) << "' x='" << uv.x - area.x << "' y='" << uv.y - area.y << "'/>";
        // Now y runs upwards from the view's lower edge: in a view from 0 to 100, a pivot at 30
        // gets 70.
        pivot = {pivot.x - view.x, view.MaxY() - pivot.y};
        area = {area.x - view.x, view.MaxY() - area.MaxY(), area.width, area.height};
        // Shares of the sheet, counted from below: a part whose lower edge is at 50 of 200 gets y
        // 0.75.
        uv = {uv.x / sheet.x, 1 - uv.MaxY() / sheet.y, uv.width / sheet.x, uv.height / sheet.y};
    }
    // Within defs the parts are not drawn themselves, just where they are placed.
    cut.sheet = Texture::FromFile(drawing.With(sheet, "<defs>" + drawing.Parts() + "</defs>" + placed.str()));
    return cut.sheet ? cut : Whole(art.Draw(art.Width(), art.Height()));
}

CutOuts CutOuts::Whole(const Bitmap& bitmap) {
    auto sheet = Texture::FromBitmap(bitmap);
    const Vector2 size = sheet->Size();
    return {size, std::move(sheet), {{kAll, -1, {size.x / 2, 0}, {0, 0, size.x, size.y}, {0, 0, 1, 1}}}};
}

int CutOuts::Find(std::string_view name) const {
    const auto found = std::ranges::find(parts, name, &Part::name);
    return found == parts.end() ? -1 : static_cast<int>(found - parts.begin());
}

} // namespace Engine
