/*
 * Asks for consent with layers of its own and keeps the answers in LocalConsent. The client opens
 * a layer from a template together with a callback. The layer stores its answer, marks itself
 * dismissed, and on a later update removes itself and calls back. The banner can open the settings
 * layer on top of itself and closes with it once an answer exists.
 */
#include "framework/integrations/consent/LocalConsentClient.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/base/MainThread.h"
#include "engine/scene/SceneObject.h"

namespace Brindle::CMP {
namespace {

// The view survives a change of scene, so the question cannot vanish unanswered and leave its
// callback waiting.
void OpenLayer(const std::shared_ptr<Template>& layer, IConsentClient::Done dismissed) {
    SceneObject& view = layer->Instantiate(nullptr, CopyName::Same);
    view.KeepAcrossScenes();
    view.Get<ConsentLayer>()->Open(std::move(dismissed));
}

} // namespace

// --- The service -----------------------------------------------------------------------------------------------------

void LocalConsentClient::SetLayers(std::shared_ptr<Template> first, std::shared_ptr<Template> second) {
    _firstLayer = std::move(first);
    _secondLayer = std::move(second);
}

LocalConsentClient::~LocalConsentClient() = default;

void LocalConsentClient::Answer(Done answer) {
    // Posting makes the reply arrive after the caller has returned, as with a remote service. The
    // weak pointer expires with the client, so a reply still in the queue is then dropped instead
    // of touching a destroyed object.
    MainThread::Post([alive = std::weak_ptr(_alive), answer = std::move(answer)] {
        if (alive.lock())
            answer();
    });
}

void LocalConsentClient::Init(const std::string&, const std::string&, std::function<void(bool)> ready, Failed) {
    Answer([this, ready = std::move(ready)] {
        // Set before the callback, so code called from there already sees an initialized client.
        // Consent has to be collected when LocalConsent has no id yet.
        _isInitialized = true;
        ready(LocalConsent::Id().empty());
    });
}

void LocalConsentClient::ShowFirstLayer(Done dismissed) { OpenLayer(_firstLayer, std::move(dismissed)); }

void LocalConsentClient::ShowSecondLayer(Done dismissed) { OpenLayer(_secondLayer, std::move(dismissed)); }

void LocalConsentClient::RestoreUserSession(const std::string& controllerId, Done restored, Failed failed) {
    // The capture copies the id and both callbacks, because the references end before the posted
    // call runs.
    Answer([=] {
        if (LocalConsent::Restore(controllerId))
            restored();
        else
            failed("No such session");
    });
}

void LocalConsentClient::Reset() {
    LocalConsent::Reset();
    // The next use has to go through Init again, which looks anew whether there is an id.
    _isInitialized = false;
}

// --- What the player sees --------------------------------------------------------------------------------------------

void ConsentLayer::Open(IConsentClient::Done dismissed) {
    _dismissed = std::move(dismissed);
    Show();
}

void ConsentLayer::OnUpdate() {
    if (_isDismissed) // a frame later, so that nobody below hears of the same key
        return Leave();
    if (HearsBackKey())
        Decline();
}

// The callback is taken out before it is called, so it runs at most once even if Leave is reached
// twice. It may be empty, as when the settings are opened on their own.
void ConsentLayer::Leave() {
    Remove();
    if (const auto dismissed = std::exchange(_dismissed, nullptr))
        dismissed();
}

void ConsentBannerController::Accept() {
    LocalConsent::Answer({.usageLog = true, .crashFiles = true});
    Dismiss();
}

void ConsentBannerController::Decline() {
    LocalConsent::Answer({});
    Dismiss();
}

// The banner may be gone when the settings close, hence the Ref. If they were closed without
// saving and there is still no id, the banner stays and the question remains open.
void ConsentBannerController::ShowSettings() {
    OpenLayer(_secondLayer, [self = Ref(this)] {
        if (self && !LocalConsent::Id().empty())
            self->Leave();
    });
}

void ConsentBannerController::VisitFields(FieldVisitor& fields) {
    fields.Required("secondLayer", _secondLayer);
    fields.Operation<&ConsentBannerController::Accept>("Accept", this);
    fields.Operation<&ConsentBannerController::Decline>("Decline", this);
    fields.Operation<&ConsentBannerController::ShowSettings>("ShowSettings", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

void ConsentSettingsController::OnCreate() {
    // The switches work on a copy; only Save writes it back, so closing the layer discards the
    // changes.
    _answers = LocalConsent::Current();
    Refresh();
}

void ConsentSettingsController::ToggleUsageLog() {
    _answers.usageLog = !_answers.usageLog;
    Refresh();
}

void ConsentSettingsController::ToggleCrashFiles() {
    _answers.crashFiles = !_answers.crashFiles;
    Refresh();
}

// Each answer has a pair of objects of which exactly one is active, so both must be set together.
void ConsentSettingsController::Refresh() {
    _usageOn->SetActive(_answers.usageLog);
    _usageOff->SetActive(!_answers.usageLog);
    _crashesOn->SetActive(_answers.crashFiles);
    _crashesOff->SetActive(!_answers.crashFiles);
}

void ConsentSettingsController::Save() {
    LocalConsent::Answer(_answers);
    Dismiss();
}

void ConsentSettingsController::Decline() { Dismiss(); }

void ConsentSettingsController::VisitFields(FieldVisitor& fields) {
    fields.Required("usageOn", _usageOn);
    fields.Required("usageOff", _usageOff);
    fields.Required("crashesOn", _crashesOn);
    fields.Required("crashesOff", _crashesOff);
    fields.Operation<&ConsentSettingsController::ToggleUsageLog>("ToggleUsageLog", this);
    fields.Operation<&ConsentSettingsController::ToggleCrashFiles>("ToggleCrashFiles", this);
    fields.Operation<&ConsentSettingsController::Save>("Save", this);
    // Decline is offered as "Close" here, while the banner offers its own under "Decline".
    // Templates refer to these names, so renaming one breaks its button.
    fields.Operation<&ConsentSettingsController::Decline>("Close", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

} // namespace Brindle::CMP
