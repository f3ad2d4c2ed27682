/*
 * Declares the component that mirrors the debug lines in a text label for as long as it exists.
 */
#pragma once

#include "framework/core/logging/ILoginDebugInfo.h"

#include "engine/ui/canvas/Text.h"

namespace Brindle::Logging {

/// Shows the lines in a text.
class LoginDebugInfoUI : public Component {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnDestroy() override;

private:
    void UpdateDebugInfo(const ILoginDebugInfo::Lines& debugInfos);

    Ref<Text> _debugLabel;
    // Stays empty when there is no debug info service; reset in OnDestroy.
    Subscription _debugInfosChanged;
};

} // namespace Brindle::Logging
