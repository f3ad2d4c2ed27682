/*
 * Declares the audio advert provider: an installer, a manager and a service that share one network
 * object. The manager holds readiness and settings, and the service refuses to play until Setup
 * has been called on it. The service keeps a single pending play and the placement key that its
 * reports carry, while pause, resume, stop and volume go straight to the network.
 */
#pragma once

// Adverts that are only heard.

#include "framework/ads/AdListeners.h"
#include "framework/ads/AdServices.h"
#include "framework/ads/networks/PendingRequest.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"
#include "framework/login/LegalConsent.h"

#include "platform/ads/AudioAdNetwork.h"

namespace Brindle::Ads::AudioMob {

// Shared by manager and service, so that setup reports and advert reports name the same provider.
inline constexpr char kProviderName[] = "audiomob";

class AudioMobInstaller : public Dependency::Installer, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

class AudioMobManager : public Object,
                        public IAdProvider,
                        public Login::LegalConsent::ILegalConsentListener,
                        public Dependency::IInjectable {
public:
    // False until Setup, and nothing turns it back afterwards.
    bool ServiceReady() const { return _isReady; }
    /// Plays adverts that nobody pays for. Off at every start.
    bool TestMode() const { return _network->ForcesTestAds(); }
    // The flag lives in the network, not here, so calling this before injection would dereference
    // null.
    void SetTestMode(bool isOn) { _network->SetForcesTestAds(isOn); }

    std::string ProviderName() const override { return kProviderName; }
    void Setup() override;
    void AddProviderListener(IAdProviderListener* listener) override { _providerListeners.Add(listener); }
    /// Logs what is wrong.
    void ValidateIntegration() override;
    void LaunchTestSuite() override {}

    void OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    AudioAdNetwork* _network = nullptr;
    bool _isReady = false;
    ListenerList<IAdProviderListener> _providerListeners;
};

class AudioMobAudioAdService : public Object,
                               public IAudioAdService,
                               public IAudioAdObserver,
                               public Dependency::IDisposable,
                               public Dependency::IInjectable {
public:
    std::string ProviderName() const override { return kProviderName; }
    // A program may bind the service without a manager; it then counts as ready from the start.
    bool ServiceReady() const override { return !_manager || _manager->ServiceReady(); }

    Ads::AudioAdState AudioAdState() const override;
    bool DeviceVolumeAcceptable() const override { return _network->IsVolumeAcceptable(); }
    void PauseAudioAd() override { _network->Pause(); }
    void ResumeAudioAd() override { _network->Resume(); }
    void StopAudioAd() override { _network->Stop(); }
    Task<bool> PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token) override;

    void Dispose() override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Init();
    void OnRequestCompleted(AudioAdNetwork::RequestResult result);
    void OnPlaybackCompleted(AudioAdNetwork::PlaybackResult result);
    void OnError(const std::string& error);
    // Built afresh for each report from the latest key. The key is empty before the first play and
    // stays after a play has ended, so a late event still names its placement.
    AdData Ad() const { return {kProviderName, _playPlacementKey, {}}; }

    // Not owned. Required at injection, so the methods use it unchecked.
    AudioAdNetwork* _network = nullptr;
    // Not owned, and null when no manager is bound.
    AudioMobManager* _manager = nullptr;
    // Pending from PlayAudioAd until the request fails, the playback completes, or the play is
    // cancelled.
    PendingRequest<bool> _play;
    std::string _playPlacementKey;
    // Each holds a callback that uses this object, so they must not outlast it.
    std::vector<Subscription> _subscriptions;
};

} // namespace Brindle::Ads::AudioMob
