#pragma once

// The picture behind the map: sharp above, and ever more blurred below. A new one fades in over the old one.

#include "game/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Engine {
class RawImage;
class Texture;
} // namespace Engine

namespace Brindle::UIComponents {
class StaticBlurredImage;
}

namespace Lexmoor {

class MapBackground : public Component {
public:
    /// A change is over.
    Event<> Settled;

    /// At once. None changes nothing.
    void Show(std::shared_ptr<Texture> picture);
    /// Only while it isn't busy. A picture that fails leaves the old one.
    void ChangeTo(const std::string& picture, bool isGrey);
    bool IsBusy() const { return _isLoading || _fade.IsPlaying(); }
    /// The last change brought no picture: it failed, or the map was left meanwhile.
    bool HasFailed() const { return _hasFailed; }
    void SetGrey(bool isGrey);

    /// The share of the picture that is quite sharp depends on the height of the map's cells.
    void Prepare(float heightFactor);

    const std::shared_ptr<Texture>& Picture() const { return _picture; }
    std::shared_ptr<Texture> BlurredPicture() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnDisable() override;

private:
    void TakePicture(std::shared_ptr<Texture> picture);
    void FadeIn(bool isGrey);
    void End();
    void Settle();

    Ref<UIComponents::StaticBlurredImage> _topBlurred, _bottomBlurred;
    Ref<RawImage> _topSharp, _bottomSharp;
    float _noBlurProportionBase = 0.75f;
    float _noBlurProportionHeightRatio = 0;

    std::shared_ptr<Texture> _picture;
    bool _isLoading = false;
    bool _hasFailed = false;
    Tween _fade;
};

} // namespace Lexmoor
