#pragma once

// A background out of focus. The blur is made once, when asked for:
//
//     _background->SetTexture(picture);
//     _background->ApplyBlur();

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/ui/canvas/RawImage.h"

namespace Brindle::UIComponents {

class StaticBlurredImage : public RawImage {
public:
    /// What the picture's width and height are divided by. The result's sides are powers of two, except with `None`.
    enum class DesamplingRate { None = 0, x1 = 1, x2 = 2, x4 = 4, x8 = 8 };

    /// Shows a blurred copy of the present texture; nothing happens without one, or when no canvas shows the image.
    void ApplyBlur();
    /// The blurred copy; none before it is made and after `Release`.
    const std::shared_ptr<Texture>& CapturedTexture() const { return _capturedTexture; }
    /// Shows nothing any more.
    void Release();

    void Build(Mesh& mesh) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    int ReducedSize(int size) const;

    float _blur = 1;
    DesamplingRate _desamplingRate = DesamplingRate::x1;
    int _iterations = 1;
    std::shared_ptr<Texture> _capturedTexture;
};

ENUM_NAMES(StaticBlurredImage::DesamplingRate, None, x1, x2, x4, x8)

} // namespace Brindle::UIComponents
