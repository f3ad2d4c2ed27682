/*
 * Shows the game's built-in pages and answers the addresses that lead to them. Between Initialize
 * and Dispose, PagesInstaller keeps an address viewer registered, which answers store addresses
 * with an alert and passes the rest to PageReader::Open. Open checks the name against kNames,
 * copies the reader template and has SetPage choose the texts before the view is shown, because
 * OnStart fits the panel to them. Close just sets a flag, and OnUpdate removes the page. Locale
 * keys are built from the page's name, so a new page needs both an entry in kNames and texts under
 * matching keys.
 */
#include "framework/integrations/pages/PageReader.h"

#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/login/IUserService.h"
#include "framework/runtime/device/IAppInfo.h"
#include "framework/ui/alerts/IAlertView.h"

#include "engine/assets/Template.h"
#include "engine/base/Application.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "platform/OpenUrl.h"

#include <algorithm>

namespace Brindle::Pages {

using Locale::LocalizeTextKey;

namespace {

constexpr std::string_view kPages = "/pages/";
constexpr std::string_view kStore = "market:";
constexpr std::string_view kHelp = "support";
constexpr std::string_view kContact = "contact";
constexpr float kRoomForCopy = 200;

/// A name from outside is only ever looked up here.
constexpr std::string_view kNames[] = {"privacy",
                                       "tos",
                                       "eula",
                                       "ccpa",
                                       "adpartners",
                                       "support",
                                       "support/play",
                                       "support/rewards",
                                       "support/account",
                                       "support/problems",
                                       "contact",
                                       "news",
                                       "group",
                                       "pictures"};

// Slashes become dots: "support/play" with the part "text" gives "pages.support.play.text".
std::string KeyOf(std::string_view page, std::string_view part) {
    std::string key = "pages.";
    for (const char c : page)
        key += c == '/' ? '.' : c;
    return key.append(".").append(part);
}

// Looks the environment up with FindService and accepts that there may be none; the privacy text
// then gets an empty server name.
std::string GetServer() {
    auto* environment = FindService<Backend::IBackendEnvironment>();
    return environment ? environment->Environment().Server : "";
}

} // namespace

bool PageReader::Open(const std::shared_ptr<Template>& reader, std::string_view address) {
    if (!address.starts_with(kPages))
        return false;
    std::string_view page = address.substr(kPages.size());
    // An unknown section still leads somewhere: "support/other" isn't in kNames and becomes
    // "support", while "support/play" stays as it is.
    if (page.starts_with("support/") && std::ranges::find(kNames, page) == std::end(kNames))
        page = kHelp; // all sections
    if (std::ranges::find(kNames, page) == std::end(kNames))
        return false;
    // SetPage has to run before OnStart, which measures the text and asks whether the copy button
    // is active.
    SceneObject& view = reader->Instantiate(nullptr, CopyName::Same);
    view.KeepAcrossScenes();
    auto* controller = view.Get<PageReader>();
    controller->SetPage(std::string(page));
    controller->Show();
    return true;
}

void PageReader::SetPage(const std::string& page) {
    // Sections share the title of their page: "support/play" is cut at the slash and takes
    // "pages.support.title". A name without a slash is kept whole, since substr stops at the end.
    _title->SetTextKey(KeyOf(page.substr(0, page.find('/')), "title"));
    _copyButton->SetActive(page == kContact);
    // The parameters carry no names, so the order in which they are added below must agree with
    // the texts in every language.
    LocalizeTextKey text(KeyOf(page, "text"));
    if (page == kHelp) {
        // The full help page is put together from the texts of its sections, each of which can
        // also be opened alone. These names must match the "support/" entries in kNames.
        for (const char* section : {"play", "rewards", "account", "problems"})
            text.AddParamKey(KeyOf("support/" + std::string(section), "text"));
    } else if (page == kContact) {
        text.AddParamText(std::to_string(Service<Login::IUserService>().UserId()));
        text.AddParamText(Service<Hardware::IAppInfo>().ShortVersion());
        text.AddParamText(Application::Current().persistentFolder);
    } else if (page == "privacy") {
        text.AddParamText(Application::Current().persistentFolder);
        text.AddParamText(GetServer());
    }
    _text->SetLocalizedTextKey(std::move(text));
}

/// A short page gets a small panel.
void PageReader::OnStart() {
    Transform& panel = _panel->GetTransform();
    const Transform& view = _text->Object().Parent()->GetTransform();
    // Everything in the panel that isn't text. A panel of 900 with a view of 700 leaves 200, or
    // 400 with the copy button: a text of 300 then gives a height of 700, and one of 800 stays at
    // 900, as the panel never grows.
    const float frame = panel.Height() - view.Height() + (_copyButton->IsActive() ? kRoomForCopy : 0);
    panel.SetHeight(std::min(panel.Height(), _text->Get<Text>()->PreferredHeight() + frame));
}

void PageReader::OnUpdate() {
    // A closing page leaves here before it asks for the back key again.
    if (_isClosing)
        return Remove();
    if (HearsBackKey()) // pages may lie over each other
        Close();
}

void PageReader::VisitFields(FieldVisitor& fields) {
    fields.Required("panel", _panel);
    fields.Required("title", _title);
    fields.Required("text", _text);
    fields.Required("copyButton", _copyButton);
    fields.Operation<&PageReader::Close>("Close", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

// --- The installer ---------------------------------------------------------------------------------------------------

void PagesInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<IDisposable>().ToInstance(this);
}

void PagesInstaller::Initialize(Dependency::IResolutionContainer&) {
    SetAddressViewer([this](std::string_view url) {
        // Store addresses are tested first, so they are answered even when there is no reader. Any
        // other address yields false without one.
        if (!url.starts_with(kStore))
            return _reader && PageReader::Open(_reader, url);
        ShowNoStore();
        return true;
    });
}

void PagesInstaller::Dispose() {
    // The viewer holds a pointer to this installer, so it must be taken back before the installer
    // goes.
    SetAddressViewer({});
    _noStore = nullptr;
}

void PagesInstaller::ShowNoStore() {
    // The member keeps the alert alive after this call; a further store address replaces it with a
    // new one.
    _noStore = Service<Alert::IAlertViewFactory>().Create({});
    _noStore->SetTitle(LocalizeTextKey("pages.store.title").Localize());
    _noStore->SetMessage(LocalizeTextKey("pages.store.text").Localize());
    _noStore->SetButtons({LocalizeTextKey("alert_ok").Localize()});
    // There is a single button and nothing to do after it.
    _noStore->Show([](int) {});
}

void PagesInstaller::VisitFields(FieldVisitor& fields) {
    fields.Field("reader", _reader);
    Installer::VisitFields(fields);
}

} // namespace Brindle::Pages
