#pragma once

// Shows a sprite, or plain colour without one. Without either it shows nothing: its picture is missing or on its way.

#include "engine/base/Enum.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Graphic.h"
#include "engine/ui/layout/Measure.h"

#include <memory>

namespace Engine {

/// Simple stretches the whole sprite. Sliced keeps its borders, and stretches or repeats the rest.
/// Filled shows a part of it: progress bars, countdowns.
enum class ImageType { Simple, Sliced, Tiled, Filled };
ENUM_NAMES(ImageType, Simple, Sliced, Tiled, Filled)

/// The side that filling starts from, or the way round it goes from the top.
enum class FillFrom { Left, Right, Bottom, Top, Clockwise, CounterClockwise };
ENUM_NAMES(FillFrom, Left, Right, Bottom, Top, Clockwise, CounterClockwise)

class Image : public Graphic, public ILayoutElement {
public:
    const std::shared_ptr<Sprite>& GetSprite() const { return _sprite; }
    void SetSprite(std::shared_ptr<Sprite> sprite);
    /// Shown in place of the sprite while a control is in some state; none shows the sprite again.
    void SetStateSprite(const std::shared_ptr<Sprite>& sprite) { Set(_stateSprite, sprite); }

    ImageType Type() const { return _type; }
    void SetType(ImageType type) { Set(_type, type); }
    void SetKeepsAspect(bool keeps) { Set(_keepsAspect, keeps); }
    /// How much of a filled image shows, from 0 to 1.
    float FillAmount() const { return _fillAmount; }
    void SetFillAmount(float amount) { Set(_fillAmount, Clamp01(amount)); }
    void SetFillFrom(FillFrom from) { Set(_fillFrom, from); }

    std::optional<Rect> Reach() const override { return GetTransform().GetRect(); }
    void Build(Mesh& mesh) override;
    SizeWish Measure(Axis axis) const override;
    void VisitFields(FieldVisitor& fields) override;

private:
    const Sprite* Shown() const { return (_stateSprite ? _stateSprite : _sprite).get(); }
    /// Canvas units per pixel of the sprite.
    float UnitsPerPixel() const;
    Rect DrawnArea() const;
    /// The sprite's part of its texture.
    Rect SpriteUv() const;
    void BuildSliced(Mesh& mesh, const Rect& area) const;
    void BuildTiled(Mesh& mesh, const Rect& area) const;
    void BuildFilled(Mesh& mesh, const Rect& area) const;

    std::shared_ptr<Sprite> _sprite;
    std::shared_ptr<Sprite> _stateSprite;
    ImageType _type = ImageType::Simple;
    bool _keepsAspect = false;
    float _fillAmount = 1;
    FillFrom _fillFrom = FillFrom::Left;
};

} // namespace Engine
