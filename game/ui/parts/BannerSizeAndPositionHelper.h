#pragma once

#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

/// Lifts and shrinks a part of a screen while a banner lies beneath. The part must be stretched, with offsets of 0.
class BannerSizeAndPositionHelper : public Component {
public:
    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateTransformation();
    void Place(float scale, float lift);

    float _bannerHeight = 112;
    /// How much of the banner's height the part is lifted by.
    float _movePercentage = 1;
    float _scaleFactor = 0.9f;

    bool _isApplied = false;
    Subscription _visibilityChanged;
    Subscription _resourcesChanged;
};

} // namespace Lexmoor
