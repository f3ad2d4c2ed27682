/*
 * Fakes for services the game asks for, each behind the game's own interface. They answer at once,
 * without a network, a shop or a real video, and keep their state in public fields. A test sets
 * those fields to choose the answer, or reads them afterwards to see what the game did. Some also
 * hold an event or a callback through which the game hears of changes; changing a field doesn't
 * raise it.
 */
#pragma once

// Stand-ins for `LoadedGameTest::GiveService`.

#include "game/contracts/adverts/Adverts.h"
#include "game/contracts/engagement/Engagement.h"
#include "game/contracts/social/Social.h"
#include "game/contracts/store/Store.h"
#include "game/model/definitions/Dictionary.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/events/IGameEventTracker.h"
#include "framework/core/attributes/AttrValue.h"
#include "framework/core/reporting/IEventTracker.h"

#include <nlohmann/json.hpp>

namespace Tests {

using namespace Lexmoor;

class FakeAnalytics : public Object, public ServerEvents::IEventTracker, public ServerEvents::IGameEventTracker {
public:
    using Json = nlohmann::ordered_json;

    // Keeps the event and reports success: a null error means that nothing went wrong. The options
    // and the token are ignored.
    Task<ErrorPtr> Track(const std::string& name, const Json& data, ServerEvents::TrackOptions,
                         CancellationToken) override {
        Events.emplace_back(name, data);
        co_return nullptr;
    }
    Task<ErrorPtr> TrackFunnel(const ServerEvents::FunnelOperation& step, CancellationToken) override {
        Funnel.push_back(step);
        co_return nullptr;
    }
    Task<ErrorPtr> TrackResource(const ServerEvents::ResourceOperation& change, CancellationToken) override {
        Economy.push_back(change);
        co_return nullptr;
    }
    // Level-ups succeed too but are not kept, so they can't be looked up afterwards.
    Task<ErrorPtr> TrackLevelUp(int, const Json&, CancellationToken) override { co_return nullptr; }

    /// In their order.
    std::vector<std::string> NamesStartingWith(std::string_view prefix) const {
        // A name that was tracked twice is listed twice, so a test can check the order as well as
        // the number.
        std::vector<std::string> names;
        for (const auto& [name, data] : Events)
            if (name.starts_with(prefix))
                names.push_back(name);
        return names;
    }
    /// Null when there was none.
    Json Last(std::string_view name) const {
        // Searches from the end by name only, so the latest event wins: after "a", "b", "a" it
        // returns the data of the third.
        const auto found =
            std::ranges::find(Events.rbegin(), Events.rend(), name, &std::pair<std::string, Json>::first);
        return found == Events.rend() ? Json() : found->second;
    }

    std::vector<std::pair<std::string, Json>> Events;
    std::vector<ServerEvents::FunnelOperation> Funnel;
    std::vector<ServerEvents::ResourceOperation> Economy;
};

/// The test says when a video has loaded, and how it ends.
class FakeRewardedAds : public Object, public IRewardedAdsManager, public IVideoAdsPlacements, public IAdsGlobals {
public:
    // The cap is separate from loading: a capped video can still count as loaded. It also makes
    // GetRemainingAds return 0 instead of 1.
    bool IsRewardedVideoCapped(AdsSource) override { return IsCapped; }
    bool IsVideoLoaded(AdsSource) override { return _placement.State() == PlacementState::Ready; }
    // Loading doesn't finish by itself. It stays at Loading until the test calls Become with
    // Ready, and only then does IsVideoLoaded return true.
    void LoadRewardedVideo(AdsSource) override { Become(PlacementState::Loading); }
    // Only counts. The reward comes when the test calls Approve, so it can also look at the time
    // in between.
    void PlayRewardedVideo(AdsSource) override { ++Plays; }
    int GetRemainingAds(AdsSource) override { return IsCapped ? 0 : 1; }
    int GetMaxAds(AdsSource) override { return 1; }
    void RefillAds(AdsSource) override {}
    RewardState RewardedAdsState() const override { return RewardState::IDLE; }
    // The same placement for every source, so one call to Become changes it for them all. The
    // other kinds of placement are null.
    AdPlacement* GetRewardedVideoPlacement(AdsSource) override { return &_placement; }
    AdPlacement* GetInterstitialPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetBannerPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetSurveyWallPlacement(AdsSource) override { return nullptr; }
    AdPlacement* GetAudioAdPlacement(AdsSource) override { return nullptr; }
    // The name is ignored: whichever global is asked for, the answer is MinLevel.
    Attr GetAdsGlobal(std::string_view) const override { return AttrValue(MinLevel); }
    bool AreSurveysAvailable() const override { return false; }

    void Become(PlacementState state) { _placement.SetState(state); }
    void Approve() const { Callback<>{OnRewardApproved}(); }

    bool IsCapped = false;
    int MinLevel = 0;
    int Plays = 0;

private:
    AdPlacement _placement{"tag", "id"};
};

class FakeConnectivity : public Object, public Connectivity::IConnectivityWatcher {
public:
    // Nothing here raises this event. A test that wants listeners to hear of a change raises it
    // through this reference, but Connectivity still answers Connected.
    Event<Connectivity::ConnectivityStatus>& ConnectivityChange() override { return _changed; }
    Connectivity::ConnectivityStatus Connectivity() const override {
        return Connectivity::ConnectivityStatus::Connected;
    }
    // The task is already finished and true, so whoever awaits it needn't wait.
    Task<bool> Reconnect() override { return Task<bool>::FromResult(true); }

private:
    Event<Connectivity::ConnectivityStatus> _changed;
};

class FakeSession : public Object, public Connectivity::ISessionWatcher {
public:
    Event<Connectivity::SessionMode>& SessionChange() override { return _changed; }
    // Setting Mode changes this answer but tells nobody. Listeners hear of it only when the test
    // raises SessionChange as well.
    Connectivity::SessionMode Session() const override { return Mode; }
    void RestartIfNeeded() override {}

    Connectivity::SessionMode Mode = Connectivity::SessionMode::Online;

private:
    Event<Connectivity::SessionMode> _changed;
};

/// Knows every word that isn't `Unknown`, while it can be reached.
class KnowingDictionary : public Object, public IGameDictionary {
public:
    void LoadDefinition(const std::string& dictionaryId, const std::vector<std::string>& words) override {
        // Answers word by word before the call returns. An unknown word is still a success, only
        // with an empty definition; a failure means the dictionary wasn't reached. With "cat" in
        // Unknown, "cat" gets "" and "dog" gets "a word", and offline both fail.
        for (const std::string& word : words) {
            if (IsOnline)
                OnWordLoadSuccess(dictionaryId, {word, Unknown.contains(word) ? "" : "a word"});
            else
                OnWordLoadFailure(dictionaryId, word);
        }
    }

    bool IsOnline = true;
    std::set<std::string> Unknown;
};

class FakeSharing : public Object, public IShareController {
public:
    bool IsAvailable() const override { return CanShare; }
    // Ready at once, within the call, and whatever CanShare says: that field only decides what
    // IsAvailable answers.
    void ScreenShotShare(ShareType, IBoardTrackingInfoHelper*) override { OnShareReady(); }

    bool CanShare = true;
};

class FakeBanners : public Object, public IInGameNotificationManager {
public:
    // Keeps the message in order of arrival and shows nothing; the other two methods have nothing
    // to do.
    void AddMessage(std::shared_ptr<GameNotificationMessage> message) override {
        Messages.push_back(std::move(message));
    }
    void CheckShowMessage() override {}
    void PauseVisualNotifications() override {}

    std::vector<std::shared_ptr<GameNotificationMessage>> Messages;
};

/// Whoever can't pay is told so, and no shop comes between.
class ClosedShop : public Object, public IShop {
public:
    // False tells the caller that no shop was opened. The callback is dropped without being
    // called.
    bool Open(TrackingOpenSource, ResourceType, Callback<>) override { return false; }

    /// Outlives every game.
    static ClosedShop& Instance() {
        // Built on the first call and kept until the program ends, so a game that still holds it
        // while shutting down finds it alive.
        static ClosedShop shop;
        return shop;
    }
};

} // namespace Tests
