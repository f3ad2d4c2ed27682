/*
 * Shows the debug lines in a label. It subscribes when created, which fills the label at once with
 * what was gathered so far, and rewrites the whole text on each change.
 */
#include "framework/startup/LoginDebugInfoUI.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"

namespace Brindle::Logging {

void LoginDebugInfoUI::VisitFields(FieldVisitor& fields) { fields.Required("debugLabel", _debugLabel); }

void LoginDebugInfoUI::OnCreate() {
    // The service can be missing, and then the label is left alone.
    if (auto* info = FindService<ILoginDebugInfo>())
        _debugInfosChanged = info->SubscribeDebugInfos(Bind<&LoginDebugInfoUI::UpdateDebugInfo>(this));
}

void LoginDebugInfoUI::OnDestroy() { _debugInfosChanged.Reset(); }

void LoginDebugInfoUI::UpdateDebugInfo(const ILoginDebugInfo::Lines& debugInfos) {
    std::string text;
    for (const std::string& line : debugInfos)
        if (!line.empty())
            text += line + "\n";
    if (_debugLabel)
        Locale::TextLabelExtensions::Set(*_debugLabel, text);
}

} // namespace Brindle::Logging
