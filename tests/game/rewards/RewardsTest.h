/*
 * Sets up a loaded game for reward tests, with fakes for analytics and banners and a clock stopped
 * at noon on 10 May 2030. A test gives its config, player and optional videos first, then calls
 * Load, which starts the game and covers its first screens with an empty one.
 */
#pragma once

#include "game/ui/Forward.h"
#include "tests/game/Fakes.h"
#include "tests/game/LoadedGameTest.h"
#include "tests/support/Warnings.h"

#include "framework/core/utils/DateTime.h"
#include "framework/ui/screens/Screens.h"

#include "engine/assets/Template.h"

#include <gmock/gmock.h>

namespace Tests {

/// The fakes come first among the bases: they outlive the game.
struct RewardsFakes {
    FakeAnalytics Analytics;
    FakeRewardedAds Ads;
    FakeSession Session;
    FakeBanners Banners;
};

class RewardsTest : public RewardsFakes, public LoadedGameTest {
protected:
    RewardsTest() {
        GiveService<ServerEvents::IEventTracker, ServerEvents::IGameEventTracker>(Analytics);
        GiveService<IInGameNotificationManager>(Banners);
        GivePlayer(R"({"resources": null})");
        GivePlayer(R"({"resources": {"gold": 100}})");
        SetTime(DateTime(2030, 5, 10, 12));
    }

    /// Ends on an empty screen, whatever the game begins with.
    void Load() {
        LoadedGameTest::Load();
        Play("frames 10");
        const auto empty = std::make_shared<Template>("empty", "object empty {\nanchor: stretch\nUIScreen\n}");
        bool isMade = false;
        UI::Screens().PushAndShowHideAll(empty, true, true, [&](UIScreen&) { isMade = true; });
        // The callback alone is not enough: the stack may still be changing when the screen is
        // made, so both are waited for.
        PlayUntil([&] { return isMade && !UI::Screens().UpdatingStack(); });
    }

    // Opt-in, and called before the game is loaded, so that it starts with these services.
    void GiveVideos() {
        GiveService<IRewardedAdsManager, IVideoAdsPlacements, IAdsGlobals>(Ads);
        GiveService<Connectivity::ISessionWatcher>(Session);
    }

    static void SetTime(const DateTime& time) { Clock::Current().SetUtcTicks(time.SinceEpoch().count()); }
};

} // namespace Tests
