/*
 * Passes each consent update straight on to the listeners, and answers from a flag fixed at
 * construction whether the program is meant for children.
 */
#pragma once

#include "framework/core/collections/ListenerList.h"
#include "framework/dependency/Installer.h"
#include "framework/login/LegalConsent.h"

namespace Brindle::Login::LegalConsent {

class LegalConsentService : public Object, public ILegalConsentService {
public:
    explicit LegalConsentService(bool appTargetsChildren) : _appTargetsChildren(appTargetsChildren) {}

    void AddListener(ILegalConsentListener* listener) { _listeners.Add(listener); }
    bool AppTargetsChildren() const override { return _appTargetsChildren; }
    // The options aren't kept here, so this service has nothing to hand to a listener that is
    // added after the update.
    void UpdateConsent(LegalConsentOptions options) override {
        _listeners.Tell(&ILegalConsentListener::OnConsentUpdated, options);
    }

private:
    bool _appTargetsChildren;
    ListenerList<ILegalConsentListener> _listeners;
};

class LegalConsentServiceInstaller : public Dependency::Installer {
public:
    bool AppTargetsChildren = false;

    void InstallBindings(Dependency::IBindingContainer& container) override;
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Brindle::Login::LegalConsent
