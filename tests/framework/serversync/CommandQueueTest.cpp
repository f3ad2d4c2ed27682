/*
 * Tests the command queue against a fake backend. Commands are added to the queue, and Send,
 * passing time or an app event puts them into a packet; Next takes that call from the backend and
 * describes it as text, and the test then accepts, answers or fails it. Next has to come before
 * Accept, because it sets the call that Accept answers. What callbacks report is gathered in
 * heard, the ids of general errors in errors. Packets go one at a time, and what the backend
 * answered or pushed is acknowledged in the next packet, unless answers are ignored.
 */
#include "tests/framework/serversync/ServerSyncTest.h"

#include "framework/serversync/commands/CommandReceiver.h"

namespace {

using namespace Brindle;
using namespace Brindle::ServerSync;
using GRPC::StatusCode;
using Texts = std::vector<std::string>;

class CommandQueueTest : public Tests::ServerSyncTest {
protected:
    void SetUp() override {
        events->Settings.UseEmpty = true;
        Install();
        // Reads the text at the moment the queue asks for the state. While it is empty there is no
        // state to send, so tests that don't set it see their own commands alone.
        Queue().SetAutoSync([this] { return state.empty() ? nullptr : GRPC::AnyExtensions::FromJsonText(state); });
        Queue().GeneralError().Add([this](const ErrorPtr& error) {
            errors.push_back(GRPC::ErrorExtensions::RpcError(error)->data().tracking_information().id());
        });
        Load();
    }

    static ICommandQueue& Queue() { return Service<ICommandQueue>(); }

    static std::shared_ptr<Command> Custom(const std::string& name, Command::Unique unique = Command::Unique::No,
                                           Command::Atomic atomic = Command::Atomic::Yes,
                                           Command::Deferred deferred = Command::Deferred::No) {
        return std::make_shared<CustomCommand>(name, nullptr, unique, atomic, deferred);
    }

    CommandFinished Note(const std::string& text) {
        return
            [this, text](const AnyPtr&, const ErrorPtr& error) { heard.push_back(text + (error ? error->Msg : "")); };
    }

    void Send() {
        // One entry per Send, telling whether it succeeded; it may come much later, when the
        // packet is answered or fails.
        Queue().Send([this](bool success) { heard.push_back(success ? "sent" : "unsent"); });
    }

    /// "pid name name +acks"
    std::string Next() {
        call = backend->Take("Packet");
        const auto request = call->RequestAs<Wire::Request>();
        std::string text = std::to_string(request.data().pid());
        for (const auto& command : request.data().commands())
            text += " " + command.common_data().name();
        return text + (request.acks().empty() ? "" : " +" + std::to_string(request.acks_size()));
    }

    void Accept() { call->Answer(Accepting(*call)); }

    std::string state;
    std::shared_ptr<Tests::FakeCallInvoker::Waiting> call;
    Texts heard;
    Texts errors;
};

TEST_F(CommandQueueTest, TheStateGoesRegularlyWhenItHasChanged) {
    state = "{}";
    Pass(19);
    EXPECT_EQ(backend->Count("Packet"), 0);
    // The regular send falls due between 19 and 20.5 seconds.
    Pass(1.5);
    EXPECT_EQ(Next(), "1 sync");
    Accept();
    Pass(20);
    // The state hasn't changed since packet 1, so this one carries nothing but the acknowledgement
    // of the answer to "sync".
    EXPECT_EQ(Next(), "2 +1");
    Accept();

    state = R"({"level":2})";
    // Going to the background sends at once, without waiting for the interval.
    app->TriggerWillGoBackground();
    EXPECT_EQ(Next(), "3 sync");
}

TEST_F(CommandQueueTest, AnIntervalOfNothingIsASecond) {
    Queue().Stop();
    // An interval of 0 counts as one second: nothing has left after 0.75 seconds, one packet after
    // 1.25.
    Queue().SetSendInterval(0);
    Queue().Start();
    Pass(0.75);
    EXPECT_EQ(backend->Count("Packet"), 0);
    Pass(0.5);
    EXPECT_EQ(backend->Count("Packet"), 1);
}

TEST_F(CommandQueueTest, TheStateGoesAsItWasWhenItWasSentAlsoBehindAnotherPacket) {
    Queue().Add(Custom("slow"));
    Send();
    EXPECT_EQ(Next(), "1 slow");
    state = R"({"checkpoint":1})";
    // With the regular state switched off, the "sync" in packet 2 can only come from
    // SendPlayersState.
    Queue().SetAutoSyncEnabled(false);
    SendPlayersState(Queue());
    // Packet 1 still blocks the way. The state was captured when it was asked for, so this later
    // change must not show up in packet 2.
    state = R"({"checkpoint":2})";
    Accept();
    EXPECT_EQ(Next(), "2 sync +1");
    const auto sent = call->RequestAs<Wire::Request>().data().commands(0).sync_command().data();
    EXPECT_EQ(GRPC::AnyExtensions::TryGetPayload(sent), R"({"checkpoint":1})");
}

TEST_F(CommandQueueTest, ANonAtomicCommandWaitsForAFlushWhilePingsGoOn) {
    Queue().Add(Custom("slow", Command::Unique::No, Command::Atomic::No));
    Send();
    // A non-atomic command alone doesn't make a packet, so the Send ends without one.
    EXPECT_EQ(heard, Texts{"unsent"});
    Pass(20.5);
    // A ping: it has a number but no commands, and its answer leaves nothing to acknowledge in
    // packet 2.
    EXPECT_EQ(Next(), "1");
    Accept();
    // Marks what has been gathered as ready to go; the mark is used up by the packet that leaves
    // next.
    Queue().Flush();
    EXPECT_TRUE(Service<CommandQueue>().CurrentPacketFlushed());
    Send();
    EXPECT_EQ(Next(), "2 slow");
    EXPECT_FALSE(Service<CommandQueue>().CurrentPacketFlushed());
}

TEST_F(CommandQueueTest, AnUnansweredPacketGoesAgainAsItWasBeforeTheNextOne) {
    Queue().Add(Custom("first"));
    Send();
    Next();
    Accept();
    Queue().Add(Custom("second"));
    Send();
    EXPECT_EQ(Next(), "2 second +1");
    const std::string lost = call->request;
    Queue().Add(Custom("third"));
    Send();
    EXPECT_EQ(backend->Count("Packet"), 0) << "one at a time";
    EXPECT_TRUE(Service<CommandQueue>().PendingSend());

    call->Fail(StatusCode::Unavailable);
    // The third command's Send is still pending, so the lost packet goes again by itself. Its
    // request must be identical, since the backend may have handled it already; the third command
    // has to wait for packet 3.
    Next();
    EXPECT_EQ(call->request, lost);
    Accept();
    EXPECT_EQ(Next(), "3 third +1");
    Accept();
    // The second Send ends as unsent when its call fails, even though its packet arrives later. A
    // lost connection is not reported as a general error either.
    EXPECT_EQ(heard, (Texts{"sent", "unsent", "sent"}));
    EXPECT_EQ(errors, Texts{});
}

TEST_F(CommandQueueTest, AStateThatIsAskedForDuringACallGoesAfterItAsItWasThen) {
    Queue().Add(Custom("first"));
    Send();
    Next();
    // Set while packet 1 is on its way. The Send below captures it, so switching the regular state
    // off afterwards no longer holds it back.
    state = R"({"checkpoint":1})";
    Send();
    Queue().SetAutoSyncEnabled(false); // as a tutorial does between its checkpoints
    Accept();
    EXPECT_EQ(Next(), "2 sync +1");
}

TEST_F(CommandQueueTest, SeriousFailuresAreRaisedAndTracked) {
    Service<ServerEvents::IEventTracker>();
    Queue().Add(Custom("any"));
    Send();
    Next();
    call->Fail(GRPC::RpcExceptionExtensions::CreateSessionLostErrorRpcException("gone"));
    EXPECT_EQ(tracker.events,
              Texts{R"(errors.sync {"error":{"sync":{"error_id":"session_lost","error_desc":"gone"}}})"});

    app->TriggerWillGoBackground();
    // Packet 1 was never accepted, so it keeps its number and its command.
    EXPECT_EQ(Next(), "1 any");
    // The clock goes back 5 seconds while the app is away, which is noticed on the return.
    clock.PassOutsideFrames(-5);
    app->TriggerWasOnBackground();
    EXPECT_EQ(errors, (Texts{"session_lost", "clock_change"}));
}

TEST_F(CommandQueueTest, AUniqueCommandReplacesAnOlderOneButNoNewerOne) {
    Queue().Add(Custom("name", Command::Unique::Yes), Note("older"));
    Queue().Add(Custom("name", Command::Unique::Yes), Note("newer"));
    // Makes the next command 5 seconds older than the one in the queue. It is dropped, its
    // callback is not heard, and a clock change is reported.
    clock.PassOutsideFrames(-5);
    Queue().Add(Custom("name", Command::Unique::Yes), Note("from the past"));
    Queue().Send();
    EXPECT_EQ(Next(), "1 name");
    Accept();
    // The surviving command answers for the one it replaced, so both callbacks are heard, its own
    // first.
    EXPECT_EQ(heard, (Texts{"newer", "older"}));
    EXPECT_EQ(errors, Texts{"clock_change"});
}

TEST_F(CommandQueueTest, ADeferredCommandHoldsItsPacket) {
    const auto command = Custom("late", Command::Unique::No, Command::Atomic::Yes, Command::Deferred::Yes);
    Queue().Add(command);
    Send();
    EXPECT_EQ(backend->Count("Packet"), 0);
    EXPECT_TRUE(command->IsDeferred());
    EXPECT_TRUE(Service<CommandQueue>().WaitingForDeferredCommands());
    // Filled in while the packet is held: what leaves is the command as it stands when it is
    // resolved.
    command->Cmd().mutable_common_data()->set_name("complete");
    // Releases the Send made before; no second one is needed.
    command->ResolveDeferred();
    EXPECT_EQ(Next(), "1 complete");
    EXPECT_NE(command->ToString().find("complete"), std::string::npos);
}

TEST_F(CommandQueueTest, AThrowingHandlerLeavesTheRestOfTheAnswerHandledAndAcknowledged) {
    // Takes any arguments, so it serves both as handler of a pushed command and as callback of a
    // sent one.
    const auto fail = [](auto&&...) { throw InvalidOperationException("a handler's fault"); };
    Service<ICommandReceiver>().RegisterCommand("bad", ICommandReceiver::CommandCallback(fail));
    Service<ICommandReceiver>().RegisterCommand("good", [this](const STCCommand& push) {
        EXPECT_EQ(push.Command().name(), push.Name());
        heard.push_back(push.Id() + " of " + std::to_string(push.Timestamp()));
    });
    EXPECT_THROW(Service<ICommandReceiver>().RegisterCommand("good", [](const STCCommand&) {}),
                 InvalidOperationException);
    Queue().Add(Custom("a"), fail);
    Queue().Add(Custom("b"), Note("b: "));
    Send();
    Next();

    Wire::Response response = Accepting(*call);
    Wire::Command::Error refusal;
    refusal.set_message("refused");
    // Turns the answer to "b" into a refusal, while "a" stays accepted but has a callback that
    // throws.
    response.mutable_data(0)->mutable_commands(1)->mutable_response()->PackFrom(refusal);
    // An answer to a packet that was never sent; it must not disturb the others.
    response.add_data()->set_pid(99);
    for (const char* name : {"bad", "unknown", "good"}) {
        auto& push = *response.mutable_push()->add_commands();
        push.set_name(name);
        push.set_id(name);
        push.mutable_ts()->set_seconds(17);
    }
    const Tests::ExpectedLog log("a handler's fault");
    call->Answer(response);
    EXPECT_EQ(heard, (Texts{"b: refused", "good of 17", "unsent"}));
    Pass(20.5);
    // Five acknowledgements: the answers to "a" and "b" and the three pushed commands, including
    // the one that threw and the one without a handler. Packet 99 holds no commands and adds none.
    EXPECT_EQ(Next(), "2 +5");
}

TEST_F(CommandQueueTest, TheBackendsCommandsAreAcknowledgedAlsoAcrossARestart) {
    const auto note = [this](const STCCommand& push) { heard.push_back(push.Id()); };
    Service<ICommandReceiver>().RegisterCommand("gift", note);
    Service<ICommandReceiver>().RegisterCommand("restart", [&](const STCCommand& push) {
        note(push);
        // Restarts the game in the middle of an answer, with "gift" still unhandled behind it.
        app->TriggerGameWillRestart();
    });
    const auto ask = [this] {
        Queue().Flush();
        Queue().Send();
        return Next();
    };
    const auto answer = [this](std::initializer_list<const char*> names) {
        Wire::Response response;
        for (const char* name : names) {
            auto& push = *response.mutable_push()->add_commands();
            push.set_name(name);
            push.set_id(name);
        }
        call->Answer(response);
    };
    ask();
    answer({"restart", "gift"});
    // Numbers begin again at 1, but the acknowledgement of "restart" is carried over into the new
    // run. "gift" was not handled, so it isn't acknowledged yet.
    EXPECT_EQ(ask(), "1 +1");
    answer({"gift"}); // again, since the old run left it
    EXPECT_EQ(heard, (Texts{"restart", "gift"}));

    Load();
    app->TriggerGameWillRestart();
    EXPECT_EQ(Next(), "2 +1") << "the next run may be another account's";
}

TEST_F(CommandQueueTest, AnswersMayBeIgnored) {
    // SetUp has already installed the services with other settings, so they are ended and set up
    // anew.
    End();
    sync->Settings.IgnoreResponses = true;
    SetUp();
    EXPECT_TRUE(Service<CommandQueue>().HasCommandReceiver());
    const auto send = [this](const std::string& name) {
        Queue().Add(Custom(name), [this, name](const AnyPtr& data, const ErrorPtr& error) {
            // Would show if any data or error reached the callback; a refusal and a lost call must
            // both look like plain completion.
            heard.push_back(name + (data || error ? " with an answer" : ""));
        });
        Send();
    };
    send("refused");
    EXPECT_EQ(Next(), "1 refused");
    Wire::Response refusal = Accepting(*call);
    refusal.mutable_data(0)->mutable_commands(0)->mutable_response()->PackFrom(Wire::Command::Error());
    call->Answer(refusal);
    send("lost");
    EXPECT_EQ(Next(), "2 lost");
    call->Fail(StatusCode::Unavailable);
    send("next");
    // The lost packet is not repeated, and none of these packets carries acknowledgements.
    EXPECT_EQ(Next(), "3 next");
    EXPECT_EQ(heard, (Texts{"refused", "sent", "lost", "unsent"}));
}

TEST_F(CommandQueueTest, AfterAResetTheStateGoesAgainAndOldCallsTouchNothing) {
    state = "{}";
    Queue().Add(Custom("old"), Note("old"));
    Queue().Send();
    Next();
    const auto old = call;
    Queue().Reset();
    EXPECT_TRUE(old->IsCancelled());

    // The reset also forgets that the state was sent, so it goes again unchanged, in a packet
    // numbered 1.
    Queue().Send();
    EXPECT_EQ(Next(), "1 sync");
    // A late answer to the cancelled call must not end the one under way now, nor call the
    // callback of "old".
    old->Answer(Accepting(*old));
    EXPECT_TRUE(Service<CommandQueue>().Sending());
    call->Fail(StatusCode::Unavailable);
    Queue().Send();
    EXPECT_EQ(Next(), "1 sync");
    EXPECT_EQ(heard, Texts{});
}

TEST_F(CommandQueueTest, NothingLeavesWithoutASessionAndARestartSendsNoState) {
    state = "{}";
    // 0 stands for no session here: the Send ends as unsent and the backend sees nothing.
    user.user->SessionId = 0;
    Send();
    user.user->SessionId = 7;
    Queue().Reset();
    app->TriggerGameWillRestart();
    // Longer than the regular interval; neither the restart nor the time after it sends the state.
    Pass(30);
    EXPECT_EQ(backend->Count("Packet"), 0);
    EXPECT_EQ(heard, Texts{"unsent"});
    EXPECT_TRUE(Queue().AutoSyncEnabled());
}

TEST_F(CommandQueueTest, ARestartLetsTheLastCommandsArrive) {
    Queue().Add(Custom("gift", Command::Unique::No, Command::Atomic::No), Note("gift"));
    // A restart sends even a non-atomic command that nobody has flushed, as there is no later
    // chance for it.
    app->TriggerGameWillRestart();
    EXPECT_EQ(Next(), "1 gift");
    // Unlike Reset, a restart leaves the last call alone, so the new run's first packet travels
    // beside it.
    EXPECT_FALSE(call->IsCancelled());
    const auto last = call;
    Queue().Add(Custom("new"));
    Queue().Send();
    EXPECT_EQ(Next(), "1 new");
    // The old answer must not be taken for the answer to the new packet, though both are numbered
    // 1.
    last->Answer(Accepting(*last));
    EXPECT_EQ(heard, Texts{}) << "whoever would hear it is gone";
    EXPECT_TRUE(Service<CommandQueue>().Sending());
}

TEST_F(CommandQueueTest, WhoSendsBeforeARestartHearsOfItBeforeAllIsGone) {
    Queue().Add(Custom("gift"));
    Send();
    Next();
    Send();
    app->TriggerGameWillRestart();
    // Both the Send under way and the one waiting behind it are told during the restart. Emptying
    // the list here shows that the later answer calls nobody.
    EXPECT_EQ(std::exchange(heard, {}), (Texts{"unsent", "unsent"}));
    call->Answer(Accepting(*call));
    EXPECT_EQ(heard, Texts{});
}

TEST_F(CommandQueueTest, WithoutPingsARegularSendNeedsSomethingToCarry) {
    Queue().SetPingEnabled(false);
    Queue().Add(Custom("later", Command::Unique::No, Command::Atomic::No));
    // The interval passes without a packet, since a command that waits for a flush doesn't count
    // as something to carry.
    Pass(20.5);
    EXPECT_EQ(backend->Count("Packet"), 0);
    Queue().Flush();
    Pass(20.5);
    EXPECT_EQ(Next(), "1 later");
}

TEST_F(CommandQueueTest, BothCallbacksOfAReplacedCommandAreHeardThoughOneFails) {
    const Tests::ExpectedLog fault("InvalidOperationException");
    Queue().Add(Custom("state", Command::Unique::Yes), Note("older"));
    // The error goes to the log and stops neither the replaced command's callback nor the report
    // of the Send.
    Queue().Add(Custom("state", Command::Unique::Yes),
                [](const AnyPtr&, const ErrorPtr&) { throw InvalidOperationException("faulty"); });
    Send();
    Next();
    Accept();
    EXPECT_EQ(heard, (Texts{"older", "sent"}));
}

TEST(CommandReceiverTest, EachCommandHasOneFactoryAndTheListenerHearsItFirst) {
    CommandReceiver receiver;
    Texts heard;
    const auto note = [&](const STCCommand& command) { heard.push_back("run " + command.Name()); };
    // Both ways of registering refuse an empty name.
    EXPECT_THROW(receiver.RegisterCommand("", std::shared_ptr<ISTCCommandFactory>()), ArgumentException);
    EXPECT_THROW(receiver.RegisterCommand("", note), ArgumentException);
    receiver.RegisterCommand("gift", note);
    EXPECT_THROW(receiver.RegisterCommand("gift", note), InvalidOperationException);
    EXPECT_EQ(receiver.RegisteredCommands(), Texts{"gift"});

    receiver.SetListener([&](const STCCommand& command) { heard.push_back("see " + command.Name()); });
    br::rpc::cindral::Packet::PushCommand command;
    command.set_name("gift");
    // True means that a handler was found; after UnregisterCommand the same command gives false.
    EXPECT_TRUE(receiver.Receive(command));
    EXPECT_EQ(heard, (Texts{"see gift", "run gift"}));
    receiver.UnregisterCommand("gift");
    EXPECT_FALSE(receiver.Receive(command));
}

TEST_F(CommandQueueTest, TheLocalQueueLetsEverythingSucceed) {
    End();
    sync->Settings.UseEmpty = true;
    Install();
    const Tests::ExpectedLog fault("InvalidOperationException");
    Queue().Add(Custom("any"), [](const AnyPtr&, const ErrorPtr&) { throw InvalidOperationException("faulty"); });
    Queue().Add(Custom("withdrawn"), Note("withdrawn"));
    Queue().Add(Custom("any"), Note("done"));
    // Remove returns how many entries it took out. The callback of "withdrawn" is dropped with its
    // entry and is not heard as a failure.
    EXPECT_EQ(Queue().Remove([](const PackedCommand& entry) { return entry.Command->Name() == "withdrawn"; }), 1);
    // The local queue completes its commands as time passes. The first callback throws, and "done"
    // must be heard all the same.
    Pass(20.5);
    Send();
    EXPECT_EQ(heard, (Texts{"done", "sent"}));

    app->TriggerGameWillRestart();
    // After the restart the queue needs the loaded event before it works again; the backend has
    // still seen no packet.
    app->TriggerGameWasLoaded();
    Queue().Add(Custom("any"), Note("done again"));
    Pass(20.5);
    EXPECT_EQ(heard.back(), "done again");
    EXPECT_EQ(backend->Count("Packet"), 0);
}

} // namespace
