#pragma once

#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Engine {
class HostRuntime;
}

namespace Lexmoor {

/// The desktop has no share sheet: what would go out is copied, and the player sees it.
void AddLocalShareSheet(HostRuntime& runtime);

class ShareSheetPopupController : public Component {
public:
    static constexpr const char* kTemplate = "ShareSheetPopup";

    void Init(const std::string& body, const std::vector<std::string>& attachments);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _text;
    /// How a friend opens the link.
    Ref<LocalizedTextBase> _how;
};

} // namespace Lexmoor
