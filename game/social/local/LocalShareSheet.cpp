#include "game/social/local/LocalShareSheet.h"

#include "game/ui/popups/Popups.h"

#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/Clipboard.h"
#include "platform/HostRuntime.h"

namespace Lexmoor {

void AddLocalShareSheet(HostRuntime& runtime) {
    const auto sheet = std::make_shared<JavaProxy>();
    sheet->Method("share", [](const std::string&, const std::string&, const std::string& body,
                              const std::vector<std::string>& attachments) {
        Clipboard::Current().write(body);
        PushPopup<ShareSheetPopupController>(ShareSheetPopupController::TemplateName,
                                             [=](ShareSheetPopupController& popup) { popup.Init(body, attachments); });
    });
    runtime.Class("es.brindle.keystone.base.KeystoneShareUtils").SetConstructor([sheet](const auto&) { return sheet; });
}

void ShareSheetPopupController::Init(const std::string& body, const std::vector<std::string>& attachments) {
    std::string text = body;
    for (const std::string& file : attachments)
        text += "\n" + file;
    Locale::TextLabelExtensions::Set(*_text, text);
}

void ShareSheetPopupController::VisitFields(FieldVisitor& fields) { fields.Required("text", _text); }

} // namespace Lexmoor
