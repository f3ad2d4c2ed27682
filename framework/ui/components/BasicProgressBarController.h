#pragma once

#include "framework/Forward.h"

#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Slider.h"

namespace Brindle::UIComponents {

/// A bar with a line of text; either may be missing.
class BasicProgressBarController : public Component {
public:
    /// Off: the message stays as it is, and reads as empty.
    bool UseText = true;

    std::string Message() const;
    void SetMessage(const std::string& message);
    /// The bar's value: 0 to 1, unless the bar has other bounds.
    float Percent() const { return _slider ? _slider->Value() : 0; }
    void SetPercent(float percent);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Slider> _slider;
    Ref<Text> _message;
};

} // namespace Brindle::UIComponents
