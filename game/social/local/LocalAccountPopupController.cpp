/*
 * Runs the sign-in dialog of a LocalProvider over three pages, of which one is shown at a time:
 * the choice, the entry of a name or key, and the account's key. Continue and Submit both end in
 * SignIn, which awaits the provider and then shows an error, shows the new key or closes. While it
 * waits, the active _waiting object blocks a second request and closing. Finish reports the result
 * to the opener, through CloseScreen or OnDestroy, whichever comes first.
 */
#include "game/social/local/LocalAccountPopupController.h"

#include "game/model/player/UserNameUtils.h"
#include "game/social/local/LocalProvider.h"
#include "game/ui/parts/ShownName.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/TextLayout.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/InputField.h"
#include "engine/ui/input/Clipboard.h"

namespace Lexmoor {
namespace {

/// "ABCD EFGH JKLM"
std::string InGroups(const std::string& key) {
    std::string text;
    // Steps by four, and the last group may be shorter: "ABCDEFGHJ" becomes "ABCD EFGH J". An
    // empty key gives an empty text.
    for (size_t i = 0; i < key.size(); i += 4)
        text.append(i > 0 ? " " : "").append(key, i, 4);
    return text;
}

} // namespace

void LocalAccountPopupController::Open(LocalProvider& provider, std::function<void(bool)> done) {
    PushPopup<LocalAccountPopupController>(
        kTemplate, [&provider, done](LocalAccountPopupController& popup) { popup.Init(provider, done); });
}

void LocalAccountPopupController::ShowKey(LocalProvider& provider) {
    PushPopup<LocalAccountPopupController>(kTemplate, [&provider](LocalAccountPopupController& popup) {
        // No callback, as nobody waits for a sign-in here. Init has to come first: it sets the
        // provider that ShowAccountKey reads, and its choice page is then replaced.
        popup.Init(provider, nullptr);
        popup.ShowAccountKey();
    });
}

void LocalAccountPopupController::Init(LocalProvider& provider, std::function<void(bool)> done) {
    _provider = &provider;
    _done = std::move(done);
    _title->SetTextKey(provider.Name());
    _continueButton->SetActive(!provider.Key().empty());
    // The name is escaped so that markup characters in it are shown as text.
    _continueLabel->SetLocalizedTextKey(
        LocalizeTextKey("local_account.continue").AddParamText(EscapeMarkup(ShownName(provider.Self().Name))));
    ShowOnly(_choice);
}

void LocalAccountPopupController::ShowOnly(const Ref<SceneObject>& page) {
    for (const auto& each : {_choice, _entry, _keyPage})
        each->SetActive(each == page);
}

void LocalAccountPopupController::Ask(bool isNew) {
    _isNew = isNew;
    _question->SetTextKey(isNew ? "local_account.ask_name" : "local_account.ask_key");
    _field->SetText("");
    _error->Object().SetActive(false);
    ShowOnly(_entry);
    _field->StartTyping();
}

void LocalAccountPopupController::Continue() { SignIn({}, _provider->Key()).Forget(); }

void LocalAccountPopupController::Submit() {
    const std::string text = _field->GetText();
    if (_isNew && !UserNameUtils::ValidInputName(text))
        return ShowError(UserNameUtils::LengthRule());
    // At most one of the two is filled, which tells SignIn whether to create an account or open
    // one. An empty key goes on too and is answered there.
    SignIn(_isNew ? text : "", _isNew ? "" : text).Forget();
}

Task<> LocalAccountPopupController::SignIn(std::string name, std::string key) {
    if (_waiting->IsActive())
        co_return;
    _waiting->SetActive(true);
    _backKey.Take(*this);
    using enum LocalProvider::Outcome;
    // Both empty, as after submitting an empty field for the key, counts as a wrong key without
    // asking the server. Otherwise a name means a new account.
    const auto outcome = name.empty() ? key.empty() ? WrongKey : co_await _provider->SignIn(key)
                                      : co_await _provider->CreateAccount(name);
    // Has to be off before the outcome is handled, since CloseScreen does nothing while it is
    // active.
    _waiting->SetActive(false);
    _backKey.Release();
    _isSignedIn = outcome == Done;
    if (outcome != Done)
        ShowError(LocalizeTextKey(outcome == WrongKey ? "local_account.wrong_key" : "local_account.unreachable"));
    else if (!name.empty())
        ShowAccountKey();
    else
        CloseScreen();
}

void LocalAccountPopupController::ShowError(const LocalizeTextKey& text) {
    // Continue can fail while the choice page is up, so the entry page is brought up to let the
    // player type.
    ShowOnly(_entry);
    _error->SetLocalizedTextKey(text);
    _error->Object().SetActive(true);
    _field->StartTyping();
}

void LocalAccountPopupController::ShowAccountKey() {
    _keyText->SetText(InGroups(_provider->Key()));
    ShowOnly(_keyPage);
}

void LocalAccountPopupController::Copy() {
    Clipboard::Current().write(InGroups(_provider->Key()));
    Audio::Play("btn_main");
}

void LocalAccountPopupController::CloseScreen() {
    if (_waiting->IsActive())
        return;
    Audio::Play("btn_close");
    PopPopup(*this);
    Finish();
}

void LocalAccountPopupController::Finish() {
    // The callback is taken out before it is called, so an OnDestroy after CloseScreen finds none
    // and the opener hears only one answer.
    if (const auto done = std::exchange(_done, nullptr))
        done(_isSignedIn);
}

void LocalAccountPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("choice", _choice);
    fields.Required("continueButton", _continueButton);
    fields.Required("continueLabel", _continueLabel);
    fields.Required("entry", _entry);
    fields.Required("question", _question);
    fields.Required("field", _field);
    fields.Required("error", _error);
    fields.Required("keyPage", _keyPage);
    fields.Required("keyText", _keyText);
    fields.Required("waiting", _waiting);
    fields.Operation<&LocalAccountPopupController::ChooseNewAccount>("ChooseNewAccount", this);
    fields.Operation<&LocalAccountPopupController::ChooseKey>("ChooseKey", this);
    fields.Operation<&LocalAccountPopupController::Continue>("Continue", this);
    fields.Operation<&LocalAccountPopupController::Submit>("Submit", this);
    fields.Operation<&LocalAccountPopupController::Copy>("Copy", this);
    fields.Operation<&LocalAccountPopupController::CloseScreen>("Close", this);
}

void ShowKeyButtonController::ShowCircleKey() { LocalAccountPopupController::ShowKey(Service<LocalCircle>()); }
void ShowKeyButtonController::ShowGamesKey() { LocalAccountPopupController::ShowKey(Service<LocalGames>()); }

void ShowKeyButtonController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&ShowKeyButtonController::ShowCircleKey>("ShowCircleKey", this);
    fields.Operation<&ShowKeyButtonController::ShowGamesKey>("ShowGamesKey", this);
}

} // namespace Lexmoor
