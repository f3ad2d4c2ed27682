/*
 * Replaces the image's texture with a blurred copy, which may also be smaller, and draws nothing
 * while there is no texture. `ApplyBlur` starts from whatever is shown, so calling it again blurs
 * the copy further unless the picture is set anew.
 */
#include "framework/ui/gestures/StaticBlurredImage.h"

#include "engine/base/Fields.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Canvas.h"

#include <algorithm>
#include <bit>

namespace Brindle::UIComponents {
namespace {

// For 300 the choice is 256 or 512, and 256 is nearer. A tie goes up: 384 becomes 512. A power of
// two stays as it is.
int ClosestPowerOfTwo(int value) {
    const int above = static_cast<int>(std::bit_ceil(static_cast<unsigned>(value))), below = above / 2;
    return value - below < above - value ? below : above;
}

} // namespace

void StaticBlurredImage::ApplyBlur() {
    const auto& source = GetTexture();
    if (!source || source->Size().SquaredLength() == 0 || !Canvas::Of(Object()))
        return;
    // Of the picture's height. Several passes spread as one pass whose radius grows with their square root.
    constexpr float kRadiusOfPass = 0.02f;
    const auto passes = static_cast<float>(std::clamp(_iterations, 1, 8));
    // With full blur, a height of 1000 and 4 iterations, this is 0.02 * 1000 * 2 = 40.
    const float radius = Clamp01(_blur) * kRadiusOfPass * source->Size().y * std::sqrt(passes);
    _capturedTexture = source->Blurred(radius, ReducedSize(source->Width()), ReducedSize(source->Height()));
    SetTexture(_capturedTexture);
}

int StaticBlurredImage::ReducedSize(int size) const {
    // `None` is 0 and must leave before the division.
    if (_desamplingRate == DesamplingRate::None)
        return size;
    // At `x8` a side of 5 would divide to 0, hence the lower bound of 1. Sides are rounded
    // separately, so proportions may change: at `x2`, 1000 by 600 becomes 512 by 256.
    return ClosestPowerOfTwo(std::max(1, size / static_cast<int>(_desamplingRate)));
}

void StaticBlurredImage::Release() {
    _capturedTexture = nullptr;
    SetTexture(nullptr);
}

void StaticBlurredImage::Build(Mesh& mesh) {
    constexpr float kFaintest = 1.0f / 255;
    if (GetTexture() && Alpha() >= kFaintest) // without a texture, the engine's image is a coloured area
        RawImage::Build(mesh);
}

void StaticBlurredImage::VisitFields(FieldVisitor& fields) {
    fields.Field("blur", _blur);
    fields.Field("desamplingRate", _desamplingRate);
    fields.Field("iterations", _iterations);
    RawImage::VisitFields(fields);
}

} // namespace Brindle::UIComponents
