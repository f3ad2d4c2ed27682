/*
 * Checks when the app rater asks the player for a rating and how it treats the answer. One Store
 * object plays the review service, the prompt, the condition and the listener, so a test steers
 * the rater through its fields and reads its counters afterwards. Each test adjusts the installer,
 * calls Start to build the services anew, then reports uses or events. What the rater has stored
 * outlives a Start, so a second one acts as a later run of the game.
 */
#include "tests/framework/integrations/IntegrationTest.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/integrations/rating/AppRater.h"
#include "framework/ui/alerts/IAlertView.h"

#include "platform/SystemInfo.h"
#include "platform/services/ReviewClient.h"

namespace {

using namespace Brindle;
using namespace Brindle::Rating;
using std::chrono::seconds;
using testing::ElementsAre;
using testing::IsEmpty;

class AppRaterTest : public Tests::IntegrationTest {
protected:
    // Its tasks are finished when they are returned, so the counters can be read right after a
    // call to the rater.
    struct Store : Object, IReviewClient, IAppRaterPrompt, IAppRaterCondition, IAppRaterListener {
        Task<std::string> RequestReviewFlow() override { return Task<std::string>::FromResult(requestError); }
        Task<std::string> LaunchReviewFlow() override {
            ++reviews;
            return Task<std::string>::FromResult({});
        }
        Task<RatePromptResult> Show(bool, CancellationToken) override {
            ++prompts;
            return Task<RatePromptResult>::FromResult(answer);
        }
        bool Result() const override { return isAllowed; }
        void OnPromptResult(RatePromptResult result) override { results.push_back(result); }

        std::string requestError;
        RatePromptResult answer = RatePromptResult::Delay;
        bool isAllowed = true;
        int reviews = 0, prompts = 0;
        std::vector<RatePromptResult> results;
    };

    AppRaterTest() {
        SystemInfo::Current().reachability = [] { return Reachability::LocalNetwork; };
        // One use, with no days to wait, is enough for a question, so the other tests need not
        // build up a history first.
        installer->Config.UsesUntilPrompt = 1;
        installer->Config.DaysUntilPrompt = 0;
        installer->OpenStore = true;
    }
    // The offset is shared by the whole process, and a later test would otherwise begin on the
    // shifted clock.
    ~AppRaterTest() override { TimeUtils::SetOffset({}); }

    void BindMore(Dependency::IBindingContainer& container) override {
        container.Bind<Store>().ToInstance(&store);
        container.Bind<IReviewClient>().ToLookup<Store>();
        container.Bind<IAppRaterPrompt>().ToLookup<Store>();
        container.Bind<IAppRaterCondition>().ToLookup<Store>();
        container.Bind<IAppRaterListener>().ToLookup<Store>();
    }

    void Start() {
        End();
        Install({installer});
    }
    /// Whether a use in this many days leads to a question.
    bool IsAskedAfter(double days) {
        // Moves add up within a test: 0.9 days are 77760 seconds, and 0.2 more bring the clock to
        // 1.1 days.
        TimeUtils::SetOffset(TimeUtils::Offset() + seconds(static_cast<std::int64_t>(days * 86'400)));
        store.prompts = 0;
        Service<IAppRater>().TriggerUse(true);
        return store.prompts > 0;
    }

    Store store;
    std::shared_ptr<RatingInstaller> installer = std::make_shared<RatingInstaller>();
};

TEST_F(AppRaterTest, AsksWhenTheTimeHasCome) {
    installer->Config = {};
    Start();
    // Nineteen uses, two days apart, pass 38 days without a question. Each of the two uses after
    // them has one thing against it, first the network, then the condition.
    for (int use = 1; use < 20; ++use)
        EXPECT_FALSE(IsAskedAfter(2)) << use;
    SystemInfo::Current().reachability = [] { return Reachability::NotReachable; };
    EXPECT_FALSE(IsAskedAfter(0));
    SystemInfo::Current().reachability = [] { return Reachability::LocalNetwork; };
    store.isAllowed = false;
    EXPECT_FALSE(IsAskedAfter(0));
    store.isAllowed = true;
    Start();
    EXPECT_TRUE(IsAskedAfter(0)) << "also in a later run";
    EXPECT_FALSE(IsAskedAfter(0.9)) << "later means tomorrow";
    EXPECT_TRUE(IsAskedAfter(0.2));
}

TEST_F(AppRaterTest, AnAnswerCounts) {
    const struct {
        RatePromptResult answer;
        bool isAnyVersionValid;
        bool isAskedInNextVersion;
    } cases[] = {
        {RatePromptResult::Accept, false, true},
        {RatePromptResult::Accept, true, false},
        {RatePromptResult::Decline, false, false},
    };
    for (const auto& [answer, isAnyVersionValid, isAskedInNextVersion] : cases) {
        // Without this the answer of one case would still silence the next.
        Preferences::DeleteAll();
        Application::Current().version = "1.0.0";
        installer->Config.AnyVersionRateIsValid = isAnyVersionValid;
        store.answer = answer;
        Start();
        EXPECT_TRUE(IsAskedAfter(0));
        // A delayed question would be back by now, so this silence comes from the answer.
        EXPECT_FALSE(IsAskedAfter(100));
        Application::Current().version = "1.1.0";
        Start();
        EXPECT_EQ(IsAskedAfter(0), isAskedInNextVersion) << EnumName(answer);
    }
    Application::Current().version = "1.0.0";
}

TEST_F(AppRaterTest, ADayHasItsLimit) {
    installer->Config.MaxPromptsPerDay = 1;
    // With no wait between reminders, only the daily limit can hold back the second question.
    installer->Config.DaysBeforeReminding = 0;
    Start();
    EXPECT_TRUE(IsAskedAfter(0));
    EXPECT_FALSE(IsAskedAfter(2)) << "a new day begins with a start";
    Start();
    EXPECT_TRUE(IsAskedAfter(0));
}

TEST_F(AppRaterTest, TheStoresOwnDialogNeedsNoQuestion) {
    installer->OpenStore = false;
    Start();
    Service<IAppRater>().Prompt();
    EXPECT_EQ(store.prompts, 0);
    EXPECT_EQ(store.reviews, 1);
    EXPECT_THAT(store.results, ElementsAre(RatePromptResult::Accept));

    const Tests::ExpectedLog log("DisplayReviewDialog: RequestReviewFlow failed with error NoStore");
    store.requestError = "NoStore";
    Service<IAppRater>().TryShow();
    // A failed request stops before the launch, so the count stays where Prompt left it.
    EXPECT_EQ(store.reviews, 1);
}

TEST_F(AppRaterTest, EventsCountUntilTheyAreForgotten) {
    installer->Config.UsesUntilPrompt = 0;
    installer->Config.EventsUntilPrompt = 2;
    Start();
    Service<IAppRater>().TriggerEvent(true);
    EXPECT_EQ(store.prompts, 0);
    // Had the first event survived this, the next one would be the second and ask at once.
    Service<IAppRater>().Reset();
    Start();
    Service<IAppRater>().TriggerEvent(true);
    EXPECT_EQ(store.prompts, 0);
    Service<IAppRater>().TriggerEvent(true);
    EXPECT_EQ(store.prompts, 1);
}

TEST_F(AppRaterTest, DamagedRecordsCountAsNone) {
    // Both are valid JSON with the wrong shape and expect no log line, unlike the lone brace
    // below, which can't be parsed.
    for (const char* stored : {"[1]", R"({"declineToRate": "x", "usesUntilPrompt": null})"}) {
        Preferences::SetText(AppRater::StorageKey, stored);
        Start();
        EXPECT_TRUE(IsAskedAfter(0)) << stored;
    }
    const Tests::ExpectedLog log("What is known of ratings can't be read");
    Preferences::SetText(AppRater::StorageKey, "{");
    Start();
    EXPECT_TRUE(IsAskedAfter(0));
}

} // namespace
