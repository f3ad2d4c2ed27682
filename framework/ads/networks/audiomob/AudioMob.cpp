/*
 * Plays audio adverts through a network that reports by events, and turns those events into one
 * task for the caller and reports for the listeners. PlayAudioAd opens the pending play and asks
 * the network to request and play. A failed request ends the play early; a finished one leaves it
 * waiting for the playback's result. The manager handles readiness, consent and test mode on the
 * same network object.
 */
#include "framework/ads/networks/audiomob/AudioMob.h"

#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"

#include "platform/ads/IAdDisplay.h"

namespace Brindle::Ads::AudioMob {

using PlaybackResult = AudioAdNetwork::PlaybackResult;
using RequestResult = AudioAdNetwork::RequestResult;

void AudioMobInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<AudioMobAudioAdService>().ToSingle();
    container.Bind<IAudioAdObserver>().ToLookup<AudioMobAudioAdService>();
    // The interfaces are lookups of the one service, so observers are registered with the same
    // object that plays.
    container.Bind<IAudioAdService>().ToLookup<AudioMobAudioAdService>();
    container.Bind<Dependency::IDisposable>().ToLookup<AudioMobAudioAdService>();
    container.Bind<AudioMobManager>().ToSingle();
    container.Bind<Login::LegalConsent::ILegalConsentListener>().ToLookup<AudioMobManager>();
    container.Bind<IAdProvider>().ToLookup<AudioMobManager>();
    container.Bind<AudioAdNetwork>().ToSingle();
    container.Listen<AudioAdNetwork, IAdDisplay>().Then(
        [](auto&, AudioAdNetwork* network, IAdDisplay* display) { network->SetDisplay(display); });
    container.Bind<IInitializable>().ToInstance(this);
}

void AudioMobInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // Needs the injected network, which SetTestMode uses without a check.
    container.Resolve<AudioMobManager>()->SetTestMode(false);
    // Resolved here so that the service is there, subscribed to the network's events, before
    // anyone asks for a play.
    container.Resolve<AudioMobAudioAdService>();
}

void AudioMobManager::InjectMembers(Dependency::Injector& injector) { injector.Required(_network); }

void AudioMobManager::Setup() {
    // Set before the listeners are told, so that one who plays an advert from the callback isn't
    // refused.
    _isReady = true;
    _providerListeners.Tell(&IAdProviderListener::OnAdProviderSetupFinished, kProviderName, AdType::AudioAd);
}

void AudioMobManager::ValidateIntegration() {
    for (const std::string& fault : _network->FindFaults())
        Log::e("AudioMobManager", fault);
}

void AudioMobManager::OnConsentUpdated(Login::LegalConsent::LegalConsentOptions options) {
    // The sense is turned round: DoNotTrackUser true means that the advertising ID isn't sent.
    _network->SetSendsAdvertisingId(!options.DoNotTrackUser);
}

void AudioMobAudioAdService::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_network);
    injector.Optional(_manager);
    injector.Initializer<&AudioMobAudioAdService::Init>(this);
}

// Subscribes to the network and keeps the subscriptions for Dispose to drop. It dereferences the
// network, so it relies on the required injection having been done.
void AudioMobAudioAdService::Init() {
    using Service = AudioMobAudioAdService;
    // For events that carry no data and map straight to one listener method. The inner function
    // copies the method pointer, because it outlives this call.
    const auto tell = [this](Event<>& event, void (IAudioAdListener::*report)(const AdData&)) {
        _subscriptions.push_back(event.Subscribe([this, report] { Tell(report, Ad()); }));
    };
    tell(_network->Paused, &IAudioAdListener::OnAudioAdPaused);
    tell(_network->Resumed, &IAudioAdListener::OnAudioAdResumed);
    tell(_network->RequestStarted, &IAudioAdListener::OnAudioAdLoadStarted);
    _subscriptions.push_back(_network->PlaybackStarted.Subscribe([this] {
        // A start is reported only if the network confirms that the advert has begun.
        if (_network->HasBegunPlaying())
            Tell(&IAudioAdListener::OnAudioAdPlayStarted, Ad());
    }));
    _subscriptions.push_back(_network->RequestCompleted.Subscribe(Bind<&Service::OnRequestCompleted>(this)));
    _subscriptions.push_back(_network->PlaybackCompleted.Subscribe(Bind<&Service::OnPlaybackCompleted>(this)));
    _subscriptions.push_back(_network->Error.Subscribe(Bind<&Service::OnError>(this)));
}

void AudioMobAudioAdService::Dispose() {
    // The subscriptions go first, then the waiting caller is released by cancelling, so no one is
    // left awaiting a play whose events are no longer heard.
    _subscriptions.clear();
    _play.Cancel();
}

Ads::AudioAdState AudioMobAudioAdService::AudioAdState() const {
    using Ads::AudioAdState;
    // Paused is tested first, so an advert that is paused after it has begun counts as paused, not
    // playing.
    return _network->IsPaused()          ? AudioAdState::Paused
           : _network->HasBegunPlaying() ? AudioAdState::Playing
                                         : AudioAdState::Stopped;
}

Task<bool> AudioMobAudioAdService::PlayAudioAd(AudioAdParams parms, std::string placementKey, CancellationToken token) {
    if (!ServiceReady())
        return Refuse<bool>("service not ready");
    // One play at a time: a second Begin would replace the completion that the first caller
    // awaits.
    if (_play.IsPending())
        return Refuse<bool>("play ad already in progress");
    // The request must be pending and the key stored before the network is called, so that an
    // event raised during the call finds both.
    Task<bool> play = _play.Begin(token);
    _playPlacementKey = placementKey;
    _network->RequestAndPlay(parms.Skippable, parms.Visible);
    return play;
}

void AudioMobAudioAdService::OnRequestCompleted(RequestResult result) {
    // Taken before the play ends, in case whoever awaits it starts another and changes the
    // placement key.
    const AdData ad = Ad();
    AdError error;
    if (result != RequestResult::Finished) {
        error = std::make_exception_ptr(Exception("AudioMob load completed with " + EnumName(result) + " result"));
        _play.Fail(error);
    }
    // The error is empty exactly when the result is Finished, so the flag and the error always
    // agree.
    Tell(&IAudioAdListener::OnAudioAdLoadFinished, ad, !error, error);
}

void AudioMobAudioAdService::OnPlaybackCompleted(PlaybackResult result) {
    const AdData ad = Ad();
    const bool isHeard = result == PlaybackResult::Finished;
    // Does nothing when the play is already over, for example after a cancellation; the listeners
    // are told all the same.
    _play.Complete(isHeard);
    Tell(&IAudioAdListener::OnAudioAdPlayFinished, ad, isHeard,
         isHeard ? nullptr
                 : std::make_exception_ptr(Exception("AudioMob load completed with " + EnumName(result) + " result")));
}

/// The play itself ends with its request or its playback, of which the network tells as well.
void AudioMobAudioAdService::OnError(const std::string& error) {
    // Errors that come while no play is pending aren't reported. The pending play itself is left
    // open here.
    if (_play.IsPending())
        Tell(&IAudioAdListener::OnAudioAdPlayFinished, Ad(), false,
             std::make_exception_ptr(Exception("AudioMob error " + error)));
}

} // namespace Brindle::Ads::AudioMob
