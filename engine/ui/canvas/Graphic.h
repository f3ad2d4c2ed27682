#pragma once

// The base of everything that is seen: a colour, a few effects, and triangles that fill the object's rectangle.
//
//     class Ring : public Graphic {
//         void Build(Mesh& mesh) override { ... }     // in the graphic's own space, white where the colour shall show
//     };

#include "engine/base/Math.h"
#include "engine/ui/canvas/CanvasPart.h"
#include "engine/ui/canvas/Mesh.h"

#include <optional>
#include <vector>

namespace Engine {

class Graphic : public CanvasPart {
public:
    const Color& GetColor() const { return _color; }
    void SetColor(const Color& color) { Set(_color, color); }
    float Alpha() const { return _color.a; }
    void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

    /// Multiplied with the colour; controls show their state with it.
    const Color& Tint() const { return _tint; }
    void SetTint(const Color& tint) { Set(_tint, tint); }

    bool IsGreyscale() const { return _isGreyscale; }
    void SetGreyscale(bool isGreyscale) { Set(_isGreyscale, isGreyscale); }

    /// Colours the picture from edge to edge: two colours are top and bottom; four are top left, top right, bottom left
    /// and bottom right; none switches the effect off.
    const std::vector<Color>& Gradient() const { return _gradient; }
    void SetGradient(std::vector<Color> colors);

    /// Whether the pointer can hit it. A clear graphic can be hit too.
    bool IsRaycastTarget() const { return _isRaycastTarget; }
    void SetRaycastTarget(bool isTarget) { Set(_isRaycastTarget, isTarget); }
    /// Whether the point, in the graphic's own space, is on the graphic. Its whole rectangle unless overridden.
    virtual bool IsHit(Vector2 point) const { return GetTransform().GetRect().Contains(point); }

    /// An area of its own space outside which it draws nothing; none when only building tells. What lies outside
    /// the screen or its masks is not built.
    virtual std::optional<Rect> Reach() const { return std::nullopt; }
    /// Fills an empty mesh.
    virtual void Build(Mesh& mesh) = 0;
    /// Builds the mesh, colours it and moves it into the world.
    void Draw(Mesh& mesh, float groupAlpha);

    void VisitFields(FieldVisitor& fields) override;
    void Join(StageWalk& walk) override;

protected:
    /// What the vertices are multiplied with: the colour, unless the texture shows it already.
    virtual Color VertexColor() const { return _color; }
    /// Where the gradient runs.
    virtual Rect GradientArea() const { return GetTransform().GetRect(); }
    /// Screen pixels per unit of the graphic's own space.
    float PixelsPerUnit() const;
    /// The graphic would like another size now: the layout around it must look.
    static void MarkSizeChanged() { Transform::MarkWorldChanged(); }

private:
    Color GradientAt(Vector2 point, const Rect& area) const;

    Color _color;
    Color _tint;
    bool _isGreyscale = false;
    bool _isRaycastTarget = true;
    std::vector<Color> _gradient;
};

} // namespace Engine
