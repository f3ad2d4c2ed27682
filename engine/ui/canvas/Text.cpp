/*
 * Lays out a text, draws it into a picture and shows that as one quad. Setters that alter the text
 * or style go through Changed, which drops the layout and the measured sizes. Layout makes a new
 * layout on demand, also when the rectangle or the colour in it differs, and drops the picture
 * with the old one. Build draws a missing picture again, or one whose scale no longer fits.
 * Preferred sizes come from layouts of their own, so they don't depend on the fitted font size.
 */
#include "engine/ui/canvas/Text.h"

#include "engine/base/Fields.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Screen.h"

#include <cstdio>
#include <limits>

namespace Engine {
namespace {

std::string ColorTag(const Color& color) {
    // Clamped first, so each channel stays at two digits: 1.5 gives FF, 0.2 gives 51 and so 33.
    const auto channel = [](float value) { return static_cast<unsigned>(std::nearbyint(Clamp01(value) * 255)); };
    char tag[32];
    std::snprintf(tag, sizeof tag, "<color=#%02X%02X%02X%02X>", channel(color.r), channel(color.g), channel(color.b),
                  channel(color.a));
    return tag;
}

} // namespace

// --- What it shows ---------------------------------------------------------------------------------------------------

void Text::SetText(std::string text) {
    if (_text == text)
        return;
    _text = std::move(text);
    // The colours are kept by the link's position in the text, so they would land on other links
    // in a new one.
    _linkColors.clear();
    Changed();
}

void Text::SetStyle(const TextStyle& style) {
    if (_style == style)
        return;
    _style = style;
    Changed();
}

void Text::SetFontSize(float size) {
    // Needed apart from Set, which does nothing when the size equals the stored one, though the
    // shown size may have been a fitted one.
    if (std::exchange(_isAutoSized, false))
        Changed();
    Set(&TextStyle::size, size);
}

void Text::SetAutoSize(float min, float max) {
    if (_isAutoSized && _minSize == min && _maxSize == max)
        return;
    _isAutoSized = true;
    _minSize = min;
    _maxSize = max;
    Changed();
}

void Text::SetLinkColor(int link, const Color& color) {
    _linkColors[link] = color;
    // Colours don't alter the measured sizes, so those are kept.
    _layout = nullptr;
    MarkLookChanged();
}

void Text::Changed() {
    _layout = nullptr;
    _preferredWidth.reset();
    _preferredHeight.reset();
    MarkLookChanged();
    MarkSizeChanged();
}

// --- Measuring -------------------------------------------------------------------------------------------------------

TextStyle Text::MeasuredStyle() const {
    TextStyle style = _style;
    // The fitted size depends on the rectangle, so measuring takes the largest size allowed.
    if (_isAutoSized)
        style.size = _maxSize;
    return style;
}

float Text::PreferredWidth() const {
    if (!_preferredWidth) {
        _preferredWidth = TextLayout(_text, MeasuredStyle(), {}).Size().x;
    }
    return *_preferredWidth;
}

float Text::PreferredHeight() const {
    const float width = GetTransform().Width();
    // The height depends on where lines break, so it holds only for the width it was measured in.
    if (!_preferredHeight || _preferredHeightFor != width) {
        _preferredHeight = TextLayout(_text, MeasuredStyle(), {width, std::nullopt}).Size().y;
        _preferredHeightFor = width;
    }
    return *_preferredHeight;
}

SizeWish Text::Measure(Axis axis) const {
    return {0, axis == Axis::Horizontal ? PreferredWidth() : PreferredHeight(), -1};
}

float Text::FontSize() const {
    if (!_isAutoSized)
        return _style.size;
    // Called for its effect: it brings _layoutStyle, with the fitted size, up to date.
    Layout();
    return _layoutStyle.size;
}

bool Text::HasOwnColors() const {
    return _style.underlay.color.a > 0 || _style.outline.color.a > 0 || !_linkColors.empty() ||
           (_style.hasTags && _text.find("<color") != std::string::npos);
}

/// The text with the colours that were given to its links.
std::string Text::MarkedText() const {
    std::string text = _text;
    size_t position = 0;
    // Links are counted in order, with or without a colour, so that the index matches the key. The
    // search ends at a link that is not closed.
    for (int link = 0; !_linkColors.empty() && (position = text.find("<link", position)) != std::string::npos; ++link) {
        const size_t start = text.find('>', position);
        const size_t end = text.find("</link>", position);
        if (start == std::string::npos || end == std::string::npos)
            break;
        position = end;
        if (const auto color = _linkColors.find(link); color != _linkColors.end()) {
            // The later position goes first, since inserting at the start would move the end. With
            // red for link 0, <link=a>Go</link> becomes
            // <link=a><color=#FF0000FF>Go</color></link>.
            text.insert(end, "</color>");
            text.insert(start + 1, ColorTag(color->second));
        }
    }
    return text;
}

const TextLayout& Text::Layout() const {
    const Vector2 box = GetTransform().GetRect().Size();
    // Without colours of its own the text is laid out in white and tinted by VertexColor, so a new
    // colour needs no new layout. Otherwise the colour goes into the layout, opaque, and
    // VertexColor adds just the alpha, which thus counts once.
    const Color color = HasOwnColors() ? GetColor().WithAlpha(1) : kWhite;
    // Other changes have already set _layout to null.
    if (_layout && _layoutBox == box && _layoutStyle.color == color)
        return *_layout;
    const std::string text = MarkedText();
    _layoutStyle = _style;
    _layoutStyle.color = color;
    _layoutBox = box;
    // The fitted size goes into _layoutStyle only; _style keeps the size that was set.
    if (_isAutoSized)
        _layoutStyle.size = FitTextSize(text, _layoutStyle, box, _minSize, _maxSize);
    _layout = std::make_unique<TextLayout>(text, _layoutStyle, TextLayout::Box{box.x, box.y});
    // It was drawn from the old layout.
    _picture = {};
    return *_layout;
}

Vector2 Text::TopLeft() const {
    const Rect rect = GetTransform().GetRect();
    // A larger scroll moves the origin left, and with it the letters, the character boxes and the
    // links.
    return {rect.x - _scroll.value_or(0), rect.MaxY()};
}

Rect Text::CharacterBox(size_t index) const {
    const Rect& box = Layout().Characters().at(index).box;
    const Vector2 corner = box.Min() + TopLeft();
    return {corner.x, corner.y, box.width, box.height};
}

int Text::LinkAt(Vector2 pixel) const {
    // Brought into the layout's space, where the character boxes lie. A point between two boxes
    // hits no link.
    const Vector2 point = Screen::Current().ToLocal(GetTransform(), pixel) - TopLeft();
    for (const auto& character : Layout().Characters())
        if (character.link >= 0 && character.box.Contains(point))
            return character.link;
    return -1;
}

// --- Drawing ---------------------------------------------------------------------------------------------------------

/// Letters may overflow the rectangle. This is generous, since it must be known without shaping them.
std::optional<Rect> Text::Reach() const {
    if (_style.hasTags && _text.find('<') != std::string::npos && _text.find('=') != std::string::npos)
        return std::nullopt; // tags may change the size
    const Rect rect = GetTransform().GetRect();
    // Each byte counts as a letter 1.2 times the size wide. At size 20 without spacing that is 24,
    // so 10 bytes take 240; in a width of 100 they wrap twice, and three lines of 24 * 1.5 need a
    // height of 108.
    const float letter = (_isAutoSized ? _maxSize : _style.size) * (1.2f + std::max(_style.letterSpacing, 0.0f) / 100);
    const auto count = static_cast<float>(_text.size());
    // Every '<' counts as a possible line break.
    const auto breaks = static_cast<float>(std::ranges::count(_text, '\n') + std::ranges::count(_text, '<'));
    const float wraps = _style.isWrapped ? std::min(count, std::floor(count * letter / std::max(rect.width, 1.0f))) : 0;
    const float height = (1 + breaks + wraps) * letter * (1.5f + std::max(_style.lineSpacing, 0.0f) / 100);
    const float rim = letter / 2 + _style.outline.width + _style.underlay.width + _style.underlay.offset.Length();
    const Vector2 beyond{rim + std::max(count * letter - rect.width, 0.0f), rim + std::max(height - rect.height, 0.0f)};
    return Rect::FromCorners(rect.Min() - beyond, rect.Max() + beyond);
}

void Text::Build(Mesh& mesh) {
    if (_text.empty())
        return;
    const TextLayout& layout = Layout();
    const float scale = PixelsPerUnit();
    // Asked before the test below, even without a picture, because it also counts the draws and
    // chooses _pictureScale for Draw.
    const bool fits = FitsPicture(scale);
    if (!_picture.texture || !fits)
        _picture = layout.Draw(_pictureScale);
    if (!_picture.texture)
        return;
    mesh.texture = IsGreyscale() ? _picture.texture->Greyscale() : _picture.texture;
    // A picture stretched from another scale is not final: FitsPicture needs further builds to see
    // that the scale has come to rest.
    mesh.isFinal = scale == 0 || IsSharp(scale);
    const Rect& area = _picture.area;
    const Vector2 corner = area.Min() + TopLeft();
    const Rect letters{corner.x, corner.y, area.width, area.height};
    if (!_scroll)
        return mesh.AddQuad(letters);
    const Rect rect = GetTransform().GetRect();
    // Cut at the left and right only; the height stays that of the letters.
    const Rect seen = letters.Intersection({rect.x, letters.y, rect.width, letters.height});
    // The share of the picture that is seen. Letters from -30, 200 wide, in a rectangle from 0,
    // 100 wide, start at 30 / 200 = 0.15 and take 0.5 of it.
    mesh.AddQuad(seen, {(seen.x - letters.x) / letters.width, 0, seen.width / letters.width, 1});
}

bool Text::IsSharp(float scale) const { return std::abs(scale - _pictureScale) <= _pictureScale * 0.001f; }

/// Letters are drawn in the pixels of the screen, so that they are sharp. While their scale changes, letters of about
/// the size do, and mostly it comes back to the canvas' own.
bool Text::FitsPicture(float scale) {
    constexpr float kTolerance = 1.25f;
    constexpr int kRestingDraws = 5;
    // The first draw in a new scale sets the count to 0, so the sixth in a row is the first at
    // rest.
    _steadyDraws = std::exchange(_shownScale, scale) == scale ? _steadyDraws + 1 : 0;
    const bool isResting = _steadyDraws >= kRestingDraws && scale > 0;
    // While the scale moves, a picture made for 2 serves up to 2.5, and for anything smaller. At
    // rest it must be sharp.
    if (_pictureScale > 0 && (IsSharp(scale) || (!isResting && scale <= _pictureScale * kTolerance)))
        return true;
    auto* canvas = Canvas::Of(Object());
    // In motion it is drawn at least at the canvas' own scale, so coming back to that from below
    // needs no new picture.
    _pictureScale = isResting ? scale : std::max(scale, canvas ? canvas->ScaleFactor() : 0);
    return false;
}

Color Text::VertexColor() const { return HasOwnColors() ? kWhite.WithAlpha(GetColor().a) : GetColor(); }

/// The letters, not the rectangle around them.
Rect Text::GradientArea() const {
    const auto& characters = Layout().Characters();
    if (characters.empty())
        return GetTransform().GetRect();
    // Inverted extremes, so the first character's box replaces both.
    Vector2 min{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, max = -min;
    for (const auto& character : characters) {
        min = {std::min(min.x, character.box.x), std::min(min.y, character.box.y)};
        max = {std::max(max.x, character.box.MaxX()), std::max(max.y, character.box.MaxY())};
    }
    return Rect::FromCorners(min + TopLeft(), max + TopLeft());
}

// Scroll and link colours are left out; they are set by code.
void Text::VisitFields(FieldVisitor& fields) {
    fields.Field("text", _text);
    fields.Field("font", _style.font);
    fields.Field("size", _style.size);
    fields.Field("bold", _style.isBold);
    fields.Field("italic", _style.isItalic);
    fields.Field("align", _style.horizontal);
    fields.Field("valign", _style.vertical);
    fields.Field("wrap", _style.isWrapped);
    fields.Field("overflow", _style.overflow);
    fields.Field("autoSize", _isAutoSized);
    fields.Field("minSize", _minSize);
    fields.Field("maxSize", _maxSize);
    fields.Field("tags", _style.hasTags);
    fields.Field("rightToLeft", _style.isRightToLeft);
    fields.Field("lineSpacing", _style.lineSpacing);
    fields.Field("letterSpacing", _style.letterSpacing);
    fields.Field("outline", _style.outline.color);
    fields.Field("outlineWidth", _style.outline.width);
    fields.Field("underlay", _style.underlay.color);
    fields.Field("underlayOffset", _style.underlay.offset);
    fields.Field("underlayWidth", _style.underlay.width);
    Graphic::VisitFields(fields);
}

} // namespace Engine
