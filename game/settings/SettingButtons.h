/*
 * Builds the settings' buttons up in layers: the base deals with start, hiding and the click, and
 * a subclass supplies OnPressed and, where it can be unavailable, IsOffered. Language buttons add
 * a label that follows the current language; link buttons need only an address. An override of
 * OnStart or VisitFields has to call its base's version, or the click or the label is lost.
 */
#pragma once

// The buttons of the settings. Each stands beside a `Button`.

#include "game/model/Forward.h"
#include "game/ui/Forward.h"

#include "engine/base/Event.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class SettingButtonController : public Component {
public:
    // Asks IsOffered once, so a service or address that turns up later doesn't bring a hidden
    // button back.
    void OnStart() override;

protected:
    /// A button that would lead nowhere is hidden.
    virtual bool IsOffered() const { return true; }
    virtual void OnPressed() = 0;
};

// --- Languages

/// Its label names the language.
class LanguageButtonController : public SettingButtonController {
public:
    void VisitFields(FieldVisitor& fields) override;

protected:
    void ShowLanguage(const std::string& id);

private:
    Ref<LocalizedTextBase> _label;
};

class PuzzleLanguageButtonController : public LanguageButtonController {
public:
    void OnStart() override;

private:
    void OnPressed() override;
    void Refresh();

    // Its handler captures `this`, so the subscription must not outlive the button.
    Subscription _languageChanged;
};

class UiLanguageButtonController : public LanguageButtonController {
public:
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void OnPressed() override;
    void Refresh();

    // What a press opens; a required field, unlike the puzzle language's screen, which is found by
    // its template constant.
    std::shared_ptr<Template> _popup;
    Subscription _languageLoaded;
};

// --- Out of the game

class RateButtonController : public SettingButtonController {
    void OnPressed() override;
};

class HelpshiftButtonController : public SettingButtonController {
    bool IsOffered() const override;
    void OnPressed() override;
};

class AdConsentButtonController : public SettingButtonController {
    bool IsOffered() const override;
    void OnPressed() override;
};

class LinkButtonController : public SettingButtonController {
    // Asked at the start and again on each press; empty means there is no link to offer.
    virtual std::string Url(const ConfigModel& config) const = 0;
    bool IsOffered() const override;
    void OnPressed() override;
};

class PrivacyButtonController : public LinkButtonController {
    std::string Url(const ConfigModel& config) const override;
};

class ToSButtonController : public LinkButtonController {
    std::string Url(const ConfigModel& config) const override;
};

class DoNotSellMyInfoButtonController : public LinkButtonController {
    std::string Url(const ConfigModel& config) const override;
};

class AdPartnersButtonController : public LinkButtonController {
    std::string Url(const ConfigModel& config) const override;
};

// --- The account

/// Only subscriptions can be restored: what else was bought is in the player's document.
class RestorePurchasesButtonController : public SettingButtonController {
    bool IsOffered() const override;
    void OnPressed() override;
};

class DeleteAccountButtonController : public SettingButtonController {
    bool IsOffered() const override;
    void OnPressed() override;
};

} // namespace Lexmoor
