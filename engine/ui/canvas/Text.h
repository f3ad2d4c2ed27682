#pragma once

// Shows a text. What it measures is right at once, also in the call that changed the text or the rectangle.

#include "engine/graphics/TextLayout.h"
#include "engine/ui/canvas/Graphic.h"
#include "engine/ui/layout/Measure.h"

#include <map>
#include <memory>
#include <optional>
#include <string>

namespace Engine {

class Text : public Graphic, public ILayoutElement {
public:
    /// As it was set, with its tags.
    const std::string& GetText() const { return _text; }
    void SetText(std::string text);
    /// For what players typed, such as names: nothing in it is read as a tag. `EscapeMarkup` does this to a part.
    void SetPlainText(const std::string& text) { SetText(_style.hasTags ? EscapeMarkup(text) : text); }

    const TextStyle& Style() const { return _style; }
    void SetStyle(const TextStyle& style);
    void SetAlignment(HorizontalAlignment horizontal) { Set(&TextStyle::horizontal, horizontal); }
    void SetAlignment(VerticalAlignment vertical) { Set(&TextStyle::vertical, vertical); }
    void SetUnderlay(const TextBacking& underlay) { Set(&TextStyle::underlay, underlay); }
    void SetOutline(const TextBacking& outline) { Set(&TextStyle::outline, outline); }

    /// Shows a line that is longer than the rectangle from `start` on, cut off at both sides; none shows all of it.
    void SetScroll(std::optional<float> start) { CanvasPart::Set(_scroll, start); }
    std::optional<float> Scroll() const { return _scroll; }

    /// The size the letters have, chosen or set.
    float FontSize() const;
    /// Sets the size and ends automatic sizing.
    void SetFontSize(float size);
    /// Lets the text choose the largest size at which it fits its rectangle.
    void SetAutoSize(float min, float max);
    bool IsAutoSized() const { return _isAutoSized; }

    /// The width of the text when nothing breaks its lines.
    float PreferredWidth() const;
    /// The height it needs in its present width.
    float PreferredHeight() const;

    /// Visible characters; tags don't count.
    size_t CharacterCount() const { return Layout().Characters().size(); }
    /// In the text's own space.
    Rect CharacterBox(size_t index) const;

    /// The index of the link under a pixel of the screen, -1 for none.
    int LinkAt(Vector2 pixel) const;
    /// What the link's tag names.
    const std::string& LinkId(int link) const { return Layout().Links().at(static_cast<size_t>(link)); }
    /// Colours a link's letters, until the text changes.
    void SetLinkColor(int link, const Color& color);

    std::optional<Rect> Reach() const override;
    void Build(Mesh& mesh) override;
    SizeWish Measure(Axis axis) const override;
    void VisitFields(FieldVisitor& fields) override;

protected:
    Color VertexColor() const override;
    Rect GradientArea() const override;

private:
    template <class T>
    void Set(T TextStyle::* field, const T& value) {
        if (_style.*field == value)
            return;
        _style.*field = value;
        Changed();
    }
    void Changed();
    /// The style at the size to measure with.
    TextStyle MeasuredStyle() const;
    /// Whether parts of the picture have colours that the text's own must not touch.
    bool HasOwnColors() const;
    std::string MarkedText() const;
    bool IsSharp(float scale) const;
    bool FitsPicture(float scale);
    const TextLayout& Layout() const;
    /// Where the layout's origin lies.
    Vector2 TopLeft() const;

    std::string _text;
    TextStyle _style;
    bool _isAutoSized = false;
    float _minSize = 10;
    float _maxSize = 40;
    std::optional<float> _scroll;
    std::map<int, Color> _linkColors;

    // Made when asked for, and kept while what they were made for stays.
    mutable std::unique_ptr<TextLayout> _layout;
    mutable Vector2 _layoutBox;
    mutable TextStyle _layoutStyle;
    mutable std::optional<float> _preferredWidth;
    mutable std::optional<float> _preferredHeight;
    mutable float _preferredHeightFor = 0;
    mutable TextLayout::Picture _picture;
    float _pictureScale = 0;
    float _shownScale = 0;
    int _steadyDraws = 0; // in this scale
};

} // namespace Engine
