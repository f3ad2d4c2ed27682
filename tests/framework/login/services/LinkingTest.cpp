/*
 * Tests how provider accounts are linked to the player's, from the sign-in over the backend's
 * answer to the friends and photos that come with it, and the login buttons. The fixture binds a
 * chosen number of links and a Player who acts as handler, rule and listener; its switches have to
 * be set before Start, which reads them while binding. LoginLinks signs the links in, and an
 * account that isn't known yet goes to the backend as a Link request, which the test answers,
 * fails or leaves waiting. A conflict becomes a question to the Player, and Decide passes the
 * choice on as a LinkConfirm request. The log, outcome and backend.Waiting show what came of it.
 */
#include "tests/framework/login/services/LoginTest.h"

#include "framework/backend/grpc/UntilAnswered.h"
#include "framework/login/ILinkingHandler.h"
#include "framework/login/ILoginService.h"
#include "framework/login/services/linking/EngineLink.h"
#include "framework/login/services/linking/LinkingService.h"
#include "framework/login/services/linking/LoginButtons.h"
#include "framework/runtime/scheduler/UpdateScheduler.h"
#include "framework/serversync/commands/ServerSyncInstaller.h"

#include "engine/assets/Registry.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/scene/World.h"
#include "engine/ui/Register.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Mesh.h"

namespace Brindle::Login {
namespace {

using Link = cindral::User::Link;
using testing::ElementsAre;
using testing::IsEmpty;

// The answer for an account that already belongs to user 9, while the fixture's player is user 1.
// The token has to come back unchanged in the LinkConfirm request.
constexpr const char* kConflict = "type: LINKED_TO_LINKED confirm_link_token: 'ticket' user_id: 9";

// Plays the player and the game around them. A question is logged and its callback kept, so the
// test chooses when it is answered and what may happen before that.
struct Player : Object, ILinkingHandler, ILinkingStateListener, ILinkingRule {
    explicit Player(Lines& log) : log(log) {}

    Lines& log;
    std::function<void(Decision)> decide;
    // Null matches no link, so all of them are allowed until a test names one.
    ILink* forbidden = nullptr;

    void ConfirmLink(std::uint64_t userId, ILink*, LinkType, const LinkInfo&,
                     std::function<void(Decision)> callback) override {
        log.push_back("ask about " + std::to_string(userId));
        decide = std::move(callback);
    }
    // Closes an open question as a cancellation; without one it does nothing. The callback is
    // taken out before it is called, because an answer can bring up the next question at once, and
    // clearing decide afterwards would wipe that one's callback.
    void DropQuestion(ILink&) override {
        if (decide)
            std::exchange(decide, nullptr)(Link::CANCEL);
    }
    // The flag tells a link that went through by itself from one that needed the player's
    // decision.
    void OnLinkCompleted(ILink&, bool automatic) override { log.push_back(automatic ? "linked" : "decided"); }
    bool ValidateLink(ILink& link) override { return &link != forbidden; }
};

/// Tells only once that it has connected, and finds its friends after that.
struct QuietLink : EngineLink {
    // The order matters: the state changes first, the friends appear next and the callback comes
    // last, so whoever looks for friends at the state change finds none. When the link is
    // connected already, a further Login raises no state change at all.
    void Login(ErrorDelegate callback) override {
        if (isBroken)
            throw InvalidOperationException("no provider");
        if (State() == LinkState::Disconnected)
            ForceStateChange(LinkState::Connected);
        hasFriends = true;
        // Both branches need the type void, hence the cast.
        isSlow ? void(answer = std::move(callback)) : callback(nullptr);
    }
    void GetFriendsData(std::vector<Account>& accounts) override {
        if (hasFriends)
            EngineLink::GetFriendsData(accounts);
    }
    // Throws while the Link request is being filled in, so without a ticket no request can go out.
    void AddLinkData(Link::Request& request) override {
        if (!hasTicket)
            throw InvalidOperationException("no ticket");
        EngineLink::AddLinkData(request);
    }
    bool hasFriends = false;
    bool isSlow = false;
    bool isBroken = false;
    bool hasTicket = true;
    // Holds the callback of a slow login; the test calls it to finish the sign-in.
    ErrorDelegate answer;
};

struct Provided : DefaultEngineLinkDataProvider {
    std::shared_ptr<Texture> DefaultPhoto() const override { return photo; }
    // Null unless a test sets a photo of its own.
    std::shared_ptr<Texture> photo;
};

class LinkingTest : public LoginTest {
protected:
    // Runs within Start, so changing links, isQuiet, hasHandler or hasQueue later has no effect on
    // the services that were bound.
    void BindMore(Container& container) override {
        container.Bind<IEngineLinkDataProvider>().ToInstance(&provided);
        // Each round adds a binding of its own, so the links are separate objects with separate
        // states.
        for (int i = 0; i < links; ++i)
            isQuiet ? container.Bind<ILink>().ToSingle<QuietLink>() : container.Bind<ILink>().ToSingle<EngineLink>();
        if (hasHandler)
            container.Bind<ILinkingHandler>().ToInstance(&player);
        container.Bind<ILinkingRule>().ToInstance(&player);
        // The listener is looked up through the rule, which is bound in any case, and not through
        // the handler, which may be missing.
        container.Bind<ILinkingStateListener>().ToLookup<ILinkingRule>();
        if (hasQueue) {
            container.Bind<Scheduler::IUpdateScheduler>().ToInstance(&scheduler);
            container.Install<ServerSync::ServerSyncInstaller>();
        }
    }

    void LoginLinks() {
        Service<ILinkingService>().LoginLinks([this](const ErrorPtr& error) { outcome = error ? error->Msg : "done"; });
    }
    void StartAndLink() {
        Start();
        Users().SecurityToken(); // the device has one, or nobody was logged in
        // The id differs from the 9 in kConflict, so that the two sides of a conflict can be told
        // apart.
        Users().SetUserId(1);
        LoginLinks();
    }
    // Needs an open question, as calling an empty std::function throws. The callback is taken out
    // first for the same reason as in DropQuestion: the next question may arrive during the call.
    void Decide(Decision decision) { std::exchange(player.decide, nullptr)(decision); }
    // Goes one second past the waiting time and then runs what has become due. The clock is moved
    // by hand, so a failed call isn't repeated before a test asks for it.
    void LetCallsBeRepeated() {
        clock.Advance(GRPC::kSecondsToTryAgain + 1);
        MainThread::RunPosted();
    }
    // A wrong index throws through at() instead of reading past the end.
    static ILink& LinkAt(int index) { return *FindServices<ILink>().at(index); }

    ManualClock clock;
    int links = 1;
    bool isQuiet = false;
    bool hasHandler = true;
    bool hasQueue = false;
    Scheduler::UpdateScheduler scheduler;
    Provided provided;
    Player player{neighbours.log};
    std::string outcome;
};

TEST_F(LinkingTest, AFreeAccountIsLinkedAndItsFriendsAreFoundInBlocks) {
    // The five test friends are asked for in blocks of at most two, which gives requests of 2, 2
    // and 1. The photo size of 8 shows up in the file name 7_8.png and in the 8 * 8 = 64 pixels.
    settings.UserMappingsBlock = 2;
    settings.AutoupdateFriendsPhotoSize = 8;
    StartAndLink();
    EXPECT_EQ(outcome, "done");
    EXPECT_EQ(backend.Request<Link::Request>().engine().external_id(), "123456789");
    backend.Answer();

    std::vector<int> blocks;
    // A block is requested once the one before is answered, so the loop ends when none is left.
    while (backend.Waiting() == "LinkMapping") {
        blocks.push_back(backend.Request<Link::Mapping::Request>().accounts_size());
        backend.Answer("data { user_id: 7 accounts { provider: ENGINE external_id: '222222222' } }");
    }
    EXPECT_THAT(blocks, ElementsAre(2, 2, 1));
    EXPECT_THAT(Log(), ElementsAre("linked"));
    // All three blocks were answered with user 7, who is a friend once and not three times.
    ASSERT_EQ(Users().Friends().size(), 1);
    const User& found = *Users().Friends()[0];
    EXPECT_EQ(found.Name(), "Engine Test Friend 2");
    EXPECT_TRUE(found.PhotoPath().ends_with("/7_8.png"));
    EXPECT_EQ(found.PhotoTexture()->Pixels(), std::vector(64, Pixel{255, 0, 255, 255}));

    LoginLinks();
    EXPECT_EQ(backend.Waiting(), "LinkMapping") << "the link is known";
    // The mapping request is still open when the account is left. Its late answer must not bring
    // back friends who came with that account.
    LinkAt(0).Logout();
    EXPECT_THAT(Users().Friends(), IsEmpty());
    backend.Answer("data { user_id: 7 accounts { provider: ENGINE external_id: '222222222' } }");
    EXPECT_THAT(Users().Friends(), IsEmpty()) << "those of an account that was left";
    EXPECT_THAT(Log(), IsEmpty());
}

// answeredUser is the user the backend names after the decision. KEEP stays with user 1, even when
// 9 is named. CHANGE restarts the game if the named user is another one: 1 gives no restart, 9
// continues as user 9, and 0 starts as a new user. CANCEL tells the listener nothing and signs the
// link out.
TEST_F(LinkingTest, EachDecisionDoesWhatItSays) {
    const struct {
        Decision decision;
        int answeredUser;
        Lines log;
        int nextUser; // 0 for a new one
    } cases[] = {{Link::KEEP, 9, {"decided"}, 1},
                 {Link::CHANGE, 1, {"decided"}, 1},
                 {Link::CHANGE, 9, {"decided", "restart"}, 9},
                 {Link::CHANGE, 0, {"decided", "restart"}, 0},
                 {Link::CANCEL, 9, {}, 1}};
    for (const auto& [decision, answeredUser, log, nextUser] : cases) {
        SCOPED_TRACE(Link::Decision_Name(decision) + " " + std::to_string(answeredUser));
        StartAndLink();
        backend.Answer(kConflict);
        EXPECT_THAT(Log(), ElementsAre("ask about 9"));
        Decide(decision);
        EXPECT_EQ(backend.Request<Link::Confirm::Request>().confirm_link_token(), "ticket");
        EXPECT_EQ(backend.Request<Link::Confirm::Request>().decision(), decision);
        backend.Answer("user_id: " + std::to_string(answeredUser));
        // Where the account ends up linked, its friends may be looked up first. That request has
        // to be out of the way before the login below can be read.
        if (backend.Waiting() == "LinkMapping")
            backend.Answer();
        EXPECT_EQ(Log(), log);
        Service<ILoginService>().Login({});
        // A new user has no id to send, so an unregistered one counts as 0.
        EXPECT_EQ(Users().UserHasRegistered() ? backend.Request<cindral::User::Login::Request>().user_id() : 0,
                  nextUser);
        backend.Fail(Failures::CreateTimeoutErrorRpcException(""));
        // The login has just failed, so after a change to 9 the device still holds user 1. For a
        // new user, 1 is gone already.
        EXPECT_EQ(Users().UserId() == 1, answeredUser != 0) << "the other's progress hasn't come";
        // Drops the lines of the failed login before the next case reads the log.
        Log();
        EXPECT_EQ(LinkAt(0).State() == LinkState::Connected, decision != Link::CANCEL);
    }
}

// With a queue, a change sends the old account's progress as a Packet first, and LinkConfirm goes
// out after the backend has taken it. Confirming earlier would leave the account before its
// progress had arrived.
TEST_F(LinkingTest, TheOldAccountIsLeftOnceTheBackendHasItsProgressIfThereIsAny) {
    hasQueue = true;
    for (const bool isAway : {false, true}) {
        StartAndLink();
        Users().User()->SessionId = 7;
        backend.Answer(kConflict);
        Decide(Link::CHANGE);
        // The loop runs just for the unreachable backend. After the second failure nothing is
        // waiting, no LinkConfirm is sent, and the player stays in the old account without a
        // restart.
        for (int tries = 0; isAway && tries < 2; ++tries) {
            EXPECT_EQ(backend.Waiting(), "Packet");
            backend.Fail(Failures::CreateUnavailableErrorRpcException(""));
        }
        if (!isAway) {
            EXPECT_EQ(backend.Waiting(), "Packet");
            backend.Answer();
        }
        EXPECT_EQ(backend.Waiting(), isAway ? "" : "LinkConfirm");
        if (!isAway)
            backend.Answer("user_id: 9");
        EXPECT_EQ(Log(), isAway ? Lines{"ask about 9"} : (Lines{"ask about 9", "decided", "restart"}));
    }
}

// Both links get a conflict, but the second question waits until the first is settled. A decision
// alone doesn't settle it: the confirmation has to end too, and even its failure lets the next
// question through.
TEST_F(LinkingTest, ThePlayerIsAskedOneQuestionAtATime) {
    links = 2;
    StartAndLink();
    backend.Answer(kConflict);
    // This type is given as a bare number and still leads to a question.
    backend.Answer("type: 7 user_id: 10");
    Decide(Link::KEEP);
    EXPECT_THAT(Log(), ElementsAre("ask about 9"));
    backend.Fail(Failures::CreateTimeoutErrorRpcException(""));
    EXPECT_THAT(Log(), ElementsAre(testing::StartsWith("errors.link_confirm_error"), "ask about 10"));
}

TEST_F(LinkingTest, AQuestionThatARestartClosesHoldsNothingUp) {
    StartAndLink();
    backend.Answer(kConflict);
    appEvents.TriggerGameWillRestart();
    // The handler still holds the callback of the old question. After the restart it sends
    // nothing, and the question no longer blocks the one that follows the new login.
    Decide(Link::CHANGE);
    EXPECT_EQ(backend.Waiting(), "");
    LoginLinks();
    backend.Answer(kConflict);
    EXPECT_THAT(Log(), ElementsAre("ask about 9", "ask about 9"));
}

TEST_F(LinkingTest, NobodyIsAskedAboutAnAccountThatWasSignedOutMeanwhile) {
    StartAndLink();
    LinkAt(0).Logout();
    // Signing in again sends a second Link request while the first is still unanswered. The first
    // answer belongs to the sign-in that ended, so it is ignored, and the second one raises the
    // question.
    LinkAt(0).Login({});
    backend.Answer(kConflict);
    EXPECT_THAT(Log(), IsEmpty()) << "the next account has its own answer";
    backend.Answer("type: LINKED_TO_LINKED user_id: 10");
    EXPECT_THAT(Log(), ElementsAre("ask about 10"));
    Decide(Link::KEEP);
    // Signing out while the confirmation is on its way means that nobody is told "decided".
    LinkAt(0).Logout();
    backend.Answer("user_id: 10");
    EXPECT_THAT(Log(), IsEmpty()) << "it isn't linked any more";
}

TEST_F(LinkingTest, WhatWaitsForTheBackendEndsWhenThePlayerSignsOutOrTheGameRestarts) {
    const auto away = Failures::CreateUnavailableErrorRpcException("");
    StartAndLink();
    backend.Fail(away);
    // Shows that an unavailable backend is asked again after a wait. The same wait brings nothing
    // after the logout, so the repetition ended with the sign-in.
    LetCallsBeRepeated();
    EXPECT_EQ(backend.Waiting(), "Link");
    backend.Fail(away);
    LinkAt(0).Logout();
    LetCallsBeRepeated();
    EXPECT_EQ(backend.Waiting(), "");

    // This lookup belongs to no link, so a restart is what has to end its repetitions.
    Service<ILinkingService>().GetUsersById({7}, {});
    backend.Fail(away);
    appEvents.TriggerGameWillRestart();
    LetCallsBeRepeated();
    EXPECT_EQ(backend.Waiting(), "") << "the next run has another session";
    EXPECT_THAT(Log(), IsEmpty());
}

TEST_F(LinkingTest, AnAccountIsRequestedOnceHoweverOftenItIsLookedAt) {
    StartAndLink();
    // The first request is still open, so the second login must not send another. After the
    // cancellation the account counts as new and is requested again.
    LoginLinks();
    backend.Answer(kConflict);
    EXPECT_EQ(backend.Waiting(), "");
    Decide(Link::CANCEL);
    backend.Answer();
    LoginLinks();
    EXPECT_EQ(backend.Waiting(), "Link") << "signed in anew";
}

// A refusal is told to the player, while an unavailable backend is asked again without a word. The
// provider's sign-in isn't undone by it.
TEST_F(LinkingTest, ARefusedLinkIsToldAndStaysConnected) {
    const Tests::ExpectedLog log("'Link' rpc");
    StartAndLink();
    backend.Fail(Failures::CreateRpcErrorRpcException(""));
    EXPECT_THAT(Log(), ElementsAre(testing::StartsWith("errors.link_account_error")));
    EXPECT_EQ(LinkAt(0).State(), LinkState::Connected);
}

TEST_F(LinkingTest, WhoSignsOutBeforeTheyAnswerIsAskedAboutTheNextAccountOnly) {
    StartAndLink();
    backend.Answer(kConflict);
    // Closes the open question without sending a LinkConfirm, and the next sign-in can ask its
    // own.
    LinkAt(0).Logout();
    EXPECT_EQ(backend.Waiting(), "");
    LoginLinks();
    backend.Answer("type: LINKED_TO_LINKED user_id: 10");
    EXPECT_THAT(Log(), ElementsAre("ask about 9", "ask about 10"));
}

TEST_F(LinkingTest, ALateAnswerToACancellationSignsOutNoNewerAccount) {
    StartAndLink();
    backend.Answer(kConflict);
    Decide(Link::CANCEL);
    LinkAt(0).Logout();
    LinkAt(0).Login({});
    // This answers the cancellation, which would normally leave the link signed out. The account
    // was signed in anew meanwhile, so the answer no longer concerns it.
    backend.Answer();
    EXPECT_EQ(LinkAt(0).State(), LinkState::Connected);
}

// The quiet link is still connected after the restart and announces nothing when it logs in again.
// Its request has to be repeated all the same, so the service can't rely on a state change for
// that.
TEST_F(LinkingTest, AnAccountWhoseLinkARestartCutOffIsLinkedAfterwards) {
    for (const bool tellsOnce : {false, true}) {
        isQuiet = tellsOnce;
        StartAndLink();
        appEvents.TriggerGameWillRestart();
        backend.Fail(Failures::CreateCancelledErrorRpcException(""));
        Service<ILoginUserListener>().OnNewLocalUser(*Users().User());
        LoginLinks();
        EXPECT_EQ(backend.Waiting(), "Link");
        // Clears the request away, so that the next pass begins with none waiting.
        backend.Fail(Failures::CreateCancelledErrorRpcException(""));
    }
}

// The links log in one after another, and the second waits for the callback of the first. When
// that callback comes after the restart, the chain must end there, with neither a sign-in nor a
// request.
TEST_F(LinkingTest, ARestartEndsTheLoginsThatWereStillToCome) {
    isQuiet = true;
    links = 2;
    Start();
    auto& slow = dynamic_cast<QuietLink&>(LinkAt(0));
    slow.isSlow = true;
    LoginLinks();
    appEvents.TriggerGameWillRestart();
    slow.answer(nullptr);
    EXPECT_EQ(LinkAt(1).State(), LinkState::Disconnected);
    EXPECT_EQ(backend.Waiting(), "");
}

// The exception of the first link is logged, the second still gets its turn, and the whole login
// ends as done.
TEST_F(LinkingTest, ALinkThatRaisesAnErrorHoldsUpNoOther) {
    isQuiet = true;
    links = 2;
    Start();
    dynamic_cast<QuietLink&>(LinkAt(0)).isBroken = true;
    LoginLinks();
    EXPECT_EQ(outcome, "done");
    EXPECT_THAT(Log(), ElementsAre(testing::HasSubstr("no provider")));
    EXPECT_EQ(LinkAt(1).State(), LinkState::Connected);
    // The state change alone, without a further LoginLinks, is enough to get the link requested.
    // The answer below goes to the second link's request, which was waiting first.
    dynamic_cast<QuietLink&>(LinkAt(0)).ForceStateChange(LinkState::Connected);
    backend.Answer();
    EXPECT_EQ(backend.Waiting(), "Link") << "a later sign-in is linked";
}

// The first attempt fails while the request is being filled in. It must not count as made, or the
// second login, which changes no state, would send nothing.
TEST_F(LinkingTest, AnAccountIsRequestedAgainOnceItsProviderHasWhatThatTakes) {
    isQuiet = true;
    Start();
    auto& link = dynamic_cast<QuietLink&>(LinkAt(0));
    link.hasTicket = false;
    const Tests::ExpectedLog log("no ticket");
    LoginLinks();
    EXPECT_EQ(backend.Waiting(), "");
    link.hasTicket = true;
    LoginLinks();
    EXPECT_EQ(backend.Waiting(), "Link");
}

TEST_F(LinkingTest, FriendsThatComeWithinTheLoginAreFound) {
    isQuiet = true;
    Start();
    // With the link known beforehand no Link request is needed, and the login goes straight to the
    // friends. They appear after the state change, so they have to be looked for again when the
    // login's callback comes. All five then fit into one request.
    Users().User()->AddLink({Link::ENGINE, "123456789"});
    LoginLinks();
    EXPECT_EQ(backend.Request<Link::Mapping::Request>().accounts_size(), 5);
    backend.Answer();
    EXPECT_EQ(backend.Waiting(), "") << "they are asked for once";
}

// Starting at index 1 connects that link and the one after it but leaves index 0 alone. A link
// that was never bound is turned down with an error.
TEST_F(LinkingTest, ALoginCanBeginWithAnyLink) {
    links = 3;
    Start();
    const auto login = [this](ILink* link) {
        Service<ILinkingService>().LoginLink(link,
                                             [this](const ErrorPtr& error) { outcome = error ? error->Msg : ""; });
    };
    login(&LinkAt(1));
    EXPECT_EQ(outcome, "");
    EXPECT_EQ(LinkAt(0).State(), LinkState::Disconnected);
    EXPECT_EQ(LinkAt(1).State(), LinkState::Connected);
    EXPECT_EQ(LinkAt(2).State(), LinkState::Connected);
    EngineLink stranger;
    login(&stranger);
    EXPECT_EQ(outcome, "The link is not registered");
}

TEST_F(LinkingTest, WithoutAHandlerEveryConflictIsCancelled) {
    // Two conflicts are used to show that the first, with nobody to ask, doesn't stay open and
    // block the second.
    links = 2;
    hasHandler = false;
    StartAndLink();
    backend.Answer(kConflict);
    backend.Answer(kConflict);
    EXPECT_EQ(LinkAt(0).State(), LinkState::Disconnected);
    EXPECT_EQ(LinkAt(1).State(), LinkState::Disconnected);
}

TEST_F(LinkingTest, RulesAndOfflineSessionsKeepLinksOut) {
    links = 2;
    Start();
    neighbours.session = Connectivity::SessionMode::Offline;
    LoginLinks();
    // Offline the login ends with an error before any link is signed in.
    EXPECT_EQ(outcome, "Linking disabled in offline sessions");

    neighbours.session = Connectivity::SessionMode::Online;
    // The links exist from Start on, so the forbidden one can't be chosen earlier. Leaving it out
    // isn't an error: the outcome is still "done".
    player.forbidden = &LinkAt(0);
    LoginLinks();
    EXPECT_EQ(outcome, "done");
    EXPECT_EQ(LinkAt(0).State(), LinkState::Disconnected);
    EXPECT_EQ(LinkAt(1).State(), LinkState::Connected);
}

// With blocks of one, 42 and 7 take a request each, and the player's own id 1 takes none. The
// request for 7 fails, and the callback gets the error along with the users found, 1 and 42.
// Asking for 42 and 1 afterwards is answered at once from what is known, in the order of the
// question.
TEST_F(LinkingTest, UsersAreLookedUpOnce) {
    settings.UserMappingsBlock = 1;
    Start();
    Users().User()->Id = 1;
    const auto find = [this](std::vector<std::uint64_t> ids) {
        Service<ILinkingService>().GetUsersById(ids, [this](const UserList& users, const ErrorPtr& error) {
            outcome = error ? "failed:" : "found:";
            for (const UserPtr& user : users)
                outcome += " " + std::to_string(user->Id);
        });
    };
    find({42, 1, 7});
    EXPECT_EQ(backend.Request<Link::Mapping::Request>().accounts(0).ShortDebugString(), "external_id: \"42\"");
    backend.Answer("data { user_id: 42 }");
    backend.Fail(Failures::CreateRpcErrorRpcException(""));
    EXPECT_EQ(outcome, "failed: 1 42");
    find({42, 1});
    EXPECT_EQ(outcome, "found: 42 1");
}

TEST_F(LinkingTest, PhotosComeInTheWantedSize) {
    Start();
    User& user = *Users().User();
    user.Id = 1;
    user.AddLink({Link::ENGINE, "123456789"});
    // Takes the method as a pointer to member, so that lookups by Id and by TempId share the same
    // check. The path's file name is made of the user's id and the size.
    const auto photo = [&](auto method, auto ids, int size) {
        (Service<LinkingService>().*
         method)(ids, size, [this](const UserList& users, const ErrorPtr&) { outcome = users.at(0)->PhotoPath(); });
        return std::filesystem::path(outcome).filename();
    };
    EXPECT_EQ(photo(&LinkingService::GetUsersPhotosById, std::vector{user.Id}, 8), "1_8.png");
    // The new photo shows that size 4 isn't served from the 8 loaded before: the result has 4 * 4
    // = 16 pixels of the new colour. Size 6 then gives 6 * 6 = 36, so the smaller photo isn't kept
    // for a larger wish.
    provided.photo = Texture::FromPixels(1, 1, {{0, 0, 255, 255}});
    EXPECT_EQ(photo(&LinkingService::GetUsersPhotosByTempId, std::vector{user.TempId}, 4), "1_4.png");
    EXPECT_EQ(user.PhotoTexture()->Pixels(), std::vector(16, Pixel{0, 0, 255, 255}));
    EXPECT_EQ(photo(&LinkingService::GetUsersPhotosByTempId, std::vector{user.TempId}, 6), "1_6.png");
    EXPECT_EQ(user.PhotoTexture()->Pixels().size(), 36u) << "the larger one has come since";
}

TEST(LoginButtonsTest, HaveTheLooksThatProvidersAskFor) {
    World world;
    RegisterUi(Registry::Current());
    Registry::Current().Add<LoginButtonStyle>("LoginButtonStyle");
    Resources::Override("tests/circle", std::make_shared<Sprite>(Texture::FromPixels(1, 1, {{}})));
    // Builds a button from text, where ground is the name of the object that holds the background
    // image. OnStart is called by hand, as no frame runs here that could do it.
    const auto make = [](const std::string& style, const std::string& ground) -> SceneObject& {
        SceneObject& button = Template("button", "object button {\nLoginButtonStyle { " + style + R"( }
            object Border { size: 200 60, Image { color: #000000 } }
            object )" + ground + R"( { Image }
            object label { Text }
        })")
                                  .Instantiate();
        button.Get<LoginButtonStyle>()->OnStart();
        return button;
    };
    const struct {
        const char* style;
        bool hasBorder;
        Color ground, text;
    } looks[] = {{"style: White", false, kWhite, kBlack},
                 {"style: WhiteWithBlackBorder", true, kWhite, kBlack},
                 {"style: Black", false, kBlack, kWhite}};
    for (const auto& [style, hasBorder, ground, text] : looks) {
        SCOPED_TRACE(style);
        SceneObject& button = make(style, "Background");
        // The search includes inactive images, and their order is that of the template: Border
        // first, then the background.
        const auto images = button.GetAllInChildren<Image>(Search::WithInactive);
        Image &border = *images.at(0), &background = *images.at(1);
        EXPECT_EQ(border.IsEnabled(), hasBorder);
        // With a border the background is one unit narrower than the 200 of the button, which lets
        // the border show.
        EXPECT_EQ(background.GetTransform().Width(), hasBorder ? 199 : 200);
        EXPECT_EQ(button.GetInChildren<Text>()->GetColor(), text);
        // The colour is read from the drawn vertices, so the test sees what ends up on the screen.
        Mesh mesh;
        background.Draw(mesh, 1);
        ASSERT_FALSE(mesh.vertices.empty());
        EXPECT_EQ(mesh.vertices[0].color, ground);
    }
    const SceneObject& round =
        make("style: WhiteWithBlackBorder, roundedCorners: true, circleSprite: \"tests/circle\"", "Background");
    for (const Image* image : round.GetAllInChildren<Image>())
        EXPECT_TRUE(image->GetSprite());
    const Tests::ExpectedLog log("Couldn't find the images");
    // No child has the name of the background here, so the style logs an error and has to get by
    // without the image.
    make("style: Black", "Elsewhere");
}

// A provider whose state is set by hand. Changing a flag tells nobody; followers learn of it when
// changed is raised.
struct Provider : Object, ILoginStatus {
    bool isAvailable = true, isConnected = false, isConnecting = false;
    Event<> changed;

    bool IsAvailable() const override { return isAvailable; }
    bool IsConnected() const override { return isConnected; }
    bool IsConnecting() const override { return isConnecting; }
    Event<>& StateChangeEvent() override { return changed; }
};

TEST(LoginButtonsTest, FollowTheirProvider) {
    using Key = Locale::LocalizeTextKey;
    // The texts stand for unavailable, disconnected, connecting and connected, in this order.
    struct State : LoginButtonState<Provider> {
        State() : LoginButtonState({Key("a", "away"), Key("b", "come"), Key("c", "coming"), Key("d", "go")}) {}
    };
    struct Controller : LoginLogoutController<Provider> {
        void Login() override { calls += "in "; }
        void Logout() override { calls += "out "; }
        std::string calls;
    } controller;
    Provider provider;
    World world;
    const Tests::TestServices services(
        [&](auto& container) { container.template Bind<Provider>().ToInstance(&provider); });
    RegisterUi(Registry::Current());
    Registry::Current().Add<LoginButtonAvailability<Provider>>("Availability");
    SceneObject& button = Template("button", "object button {\nButton\nobject label { Text }\n}").Instantiate();
    button.Add<State>().OnStart();

    // Raises the event so that the button catches up, then lets the controller act on the same
    // state. The result joins the label with whether the button can be pressed.
    const auto press = [&] {
        provider.changed();
        controller.SwitchConnection();
        return button.GetInChildren<Text>()->GetText() + (button.Get<Button>()->Interactable() ? " on" : " off");
    };
    EXPECT_EQ(press(), "come on");
    provider.isConnecting = true;
    EXPECT_EQ(press(), "coming off");
    provider.isConnecting = false;
    provider.isConnected = true;
    EXPECT_EQ(press(), "go on");
    // isConnected is still true here, but being unavailable goes first: the label says so and the
    // button is off.
    provider.isAvailable = false;
    EXPECT_EQ(press(), "away off");
    // Four presses lead to two calls: a login when disconnected and a logout when connected. While
    // connecting or unavailable nothing is called.
    EXPECT_EQ(controller.calls, "in out ");

    SceneObject& other =
        Template("other", "object other {\nAvailability { unavailableAction: Inactive }\n}").Instantiate();
    other.Get<LoginButtonAvailability<Provider>>()->OnStart();
    // With the action Inactive the object is switched off but kept. Without a setting, as for the
    // button below, it is destroyed.
    EXPECT_FALSE(other.IsActive() || other.IsDying());
    button.Add<LoginButtonAvailability<Provider>>().OnStart();
    EXPECT_TRUE(button.IsDying());
}

} // namespace
} // namespace Brindle::Login
