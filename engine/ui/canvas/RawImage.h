#pragma once

// Shows a texture, or a part of it.

#include "engine/ui/canvas/Graphic.h"

#include <memory>

namespace Engine {

class RawImage : public Graphic {
public:
    const std::shared_ptr<Texture>& GetTexture() const { return _texture; }
    void SetTexture(const std::shared_ptr<Texture>& texture) { Set(_texture, texture); }
    /// The part shown, in fractions of the texture from its lower left corner.
    void SetUvRect(const Rect& uv) { Set(_uvRect, uv); }

    std::optional<Rect> Reach() const override { return GetTransform().GetRect(); }
    void Build(Mesh& mesh) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Texture> _texture;
    Rect _uvRect{0, 0, 1, 1};
};

} // namespace Engine
