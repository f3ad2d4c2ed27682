/*
 * Answers the game's Java share call on a host without one. A share copies the body to the
 * clipboard, then opens a popup that shows the body, the attachments and the options a friend's
 * game needs to reach this server. The proxy made in AddLocalShareSheet starts this path, and the
 * popup's Init ends it.
 */
#include "game/social/local/LocalShareSheet.h"

#include "game/ui/popups/Popups.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/Clipboard.h"
#include "platform/HostRuntime.h"

namespace Lexmoor {
namespace {

/// A line that holds it breaks only at its blanks.
std::string Unbroken(const std::string& command) {
    // U+2011 is a hyphen that allows no break, and U+2060 after a colon forbids one there.
    // "host:80 --http-port 90" can thus wrap at its two blanks and nowhere else.
    std::string unbroken;
    for (const char letter : command)
        unbroken += letter == '-' ? "\u2011" : letter == ':' ? ":\u2060" : std::string(1, letter);
    return unbroken;
}

/// What `--server` takes in a friend's game.
std::string ServerOfThisGame() {
    const Backend::Environment server = Service<Backend::IBackendEnvironment>().Environment();
    const std::string address = server.Server + ":" + std::to_string(server.Port());
    // Port 7000 with a named port of 0 or 7001 gives the address alone; 7005 adds " --http-port
    // 7005".
    const bool isNextPort = server.NamedHttpPort == 0 || server.NamedHttpPort == server.Port() + 1;
    return isNextPort ? address : address + " --http-port " + std::to_string(server.NamedHttpPort);
}

} // namespace

void AddLocalShareSheet(HostRuntime& runtime) {
    const auto sheet = std::make_shared<JavaProxy>();
    sheet->Method("share", [](const std::string&, const std::string&, const std::string& body,
                              const std::vector<std::string>& attachments) {
        Clipboard::Current().write(body);
        // Captures by value, so the popup's setup does not lean on the call's arguments still
        // being there.
        PushPopup<ShareSheetPopupController>(ShareSheetPopupController::kTemplate,
                                             [=](ShareSheetPopupController& popup) { popup.Init(body, attachments); });
    });
    // Each construction hands out the same proxy, which the lambda keeps alive.
    runtime.Class("es.brindle.keystone.base.KeystoneShareUtils").SetConstructor([sheet](const auto&) { return sheet; });
}

void ShareSheetPopupController::Init(const std::string& body, const std::vector<std::string>& attachments) {
    std::string text = body;
    for (const std::string& file : attachments)
        text += "\n" + file;
    Locale::TextLabelExtensions::Set(*_text, text);
    // Takes the key the label already has and adds the parameter to it, so the sentence itself
    // stays the template's choice.
    _how->SetLocalizedTextKey(LocalizeTextKey(_how->Key()).AddParamText(Unbroken(ServerOfThisGame())));
}

void ShareSheetPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("text", _text);
    fields.Required("how", _how);
}

} // namespace Lexmoor
