#pragma once

#include "framework/extensions/ScreenSpaceOverlayViewController.h"

#include "engine/assets/Forward.h"
#include "engine/base/Object.h"
#include "platform/services/ConsentClient.h"
#include "platform/services/LocalConsent.h"

namespace Brindle::CMP {

/// Asks about the logs on this computer, the only ones that outside services would keep.
class LocalConsentClient : public Object, public IConsentClient {
public:
    /// The templates of the two layers.
    void SetLayers(std::shared_ptr<Template> first, std::shared_ptr<Template> second);
    ~LocalConsentClient() override;

    bool IsSupported() const override { return true; }
    bool IsInitialized() const override { return _isInitialized; }
    void Init(const std::string& settingsId, const std::string& rulesetId,
              std::function<void(bool shouldCollectConsent)> ready, Failed failed) override;
    void DenyAll() override { LocalConsent::Answer({}); }
    void ShowFirstLayer(Done dismissed) override;
    void ShowSecondLayer(Done dismissed) override;
    std::string ControllerId() const override { return LocalConsent::Id(); }
    void RestoreUserSession(const std::string& controllerId, Done restored, Failed failed) override;
    void Reset() override;

private:
    void Answer(Done answer);

    std::shared_ptr<Template> _firstLayer;
    std::shared_ptr<Template> _secondLayer;
    bool _isInitialized = false;
    std::shared_ptr<char> _alive = std::make_shared<char>();
};

/// A layer of questions. Escape is the same as no.
class ConsentLayer : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    void Open(IConsentClient::Done dismissed);

    void OnUpdate() override;

protected:
    virtual void Decline() = 0;
    void Dismiss() { _isDismissed = true; }
    void Leave();

private:
    IConsentClient::Done _dismissed;
    bool _isDismissed = false;
};

/// The first layer: allow both logs or none, or go on to the second layer.
class ConsentBannerController : public ConsentLayer {
public:
    void Accept();
    void Decline() override;
    void ShowSettings();
    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Template> _secondLayer;
};

/// A switch for each log.
class ConsentSettingsController : public ConsentLayer {
public:
    void OnCreate() override;
    void ToggleUsageLog();
    void ToggleCrashFiles();
    void Save();
    /// Leaves the answers as they were.
    void Decline() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();

    LocalConsent::Answers _answers;
    Ref<SceneObject> _usageOn, _usageOff, _crashesOn, _crashesOff;
};

} // namespace Brindle::CMP
