#include "framework/ui/events/EventProcessor.h"

#include "engine/base/Exception.h"

#include <gtest/gtest.h>

using namespace Brindle;
using namespace Brindle::Lifecycle;

namespace {

struct Move : Object {
    int steps = 0;
    explicit Move(int count) : steps(count) {}
};
struct Jump : Move {
    using Move::Move;
};

class EventProcessorTest : public testing::Test {
protected:
    /// Writes the handler's name down.
    template <class K>
    Callback<const K&> Says(std::string name) {
        return [this, name](const K&) { _trace += name + " "; };
    }

    std::string TakeTrace() { return std::exchange(_trace, ""); }

    EventProcessor<> _events;
    std::string _trace;
};

TEST_F(EventProcessorTest, ValidatorsDecideWhichHandlersRun) {
    _events.RegisterValidator<Move>([](const Move& move) { return move.steps < 10; });
    EXPECT_FALSE(_events.Process(Move(1)));
    _events.RegisterHandler<Move>(Says<Move>("go"));
    _events.RegisterFailureHandler<Move>(Says<Move>("stay"));
    EXPECT_TRUE(_events.Process(Move(1)));
    EXPECT_EQ(TakeTrace(), "go ");
    EXPECT_TRUE(_events.Process(Move(10)));
    EXPECT_EQ(TakeTrace(), "stay ");
}

TEST_F(EventProcessorTest, DerivedEventsReachTheirBaseTypesWhenAskedTo) {
    _events.RegisterHandler<Object>(Says<Object>("any"));
    _events.RegisterHandler<Jump>(Says<Jump>("jump"));
    _events.RegisterHandler<Move>(Says<Move>("move"));
    _events.Process(Jump(1));
    EXPECT_EQ(TakeTrace(), "jump ");
    _events.DerivedEventSupport = true;
    _events.Process(Jump(1));
    EXPECT_EQ(TakeTrace(), "any jump move ");
    _events.RegisterValidator<Move>([](const Move&) { return false; });
    _events.Process(Jump(1));
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(EventProcessorTest, RegistrationsCountFromTheNextOutermostEvent) {
    const auto late = Says<Move>("late");
    const auto outer = Says<Jump>("jump");
    _events.RegisterHandler<Jump>(outer);
    _events.RegisterHandler<Move>([&](const Move&) {
        _events.RegisterHandler<Move>(late);
        _events.UnregisterHandlers<Jump>();
        _events.Process(Jump(1));
    });
    _events.Process(Move(1));
    EXPECT_EQ(TakeTrace(), "jump ");
    _events.Process(Move(1));
    EXPECT_EQ(TakeTrace(), "late ");
}

TEST_F(EventProcessorTest, AnErrorLeavesTheProcessorReady) {
    const Callback<const Move&> broken = [](const Move&) { throw InvalidOperationException("broken"); };
    _events.RegisterHandler<Move>(broken);
    EXPECT_THROW(_events.Process(Move(1)), InvalidOperationException);
    _events.UnregisterHandler<Move>(broken);
    _events.RegisterHandler<Move>(Says<Move>("go"));
    _events.Process(Move(1));
    EXPECT_EQ(TakeTrace(), "go ") << "the tables were refreshed";
    _events.RegisterHandler<Move>([&](const Move&) { _events.Dispose(); });
    _events.Process(Move(1));
    EXPECT_FALSE(_events.Process(Move(1)));
}

TEST_F(EventProcessorTest, AnEqualHandlerFindsTheRegistration) {
    struct Counter {
        int count = 0;
        void Add(const Move&) { ++count; }
    } counter;
    _events.RegisterHandler<Move>(Bind<&Counter::Add>(&counter));
    _events.RegisterFailureHandler<Move>(Bind<&Counter::Add>(&counter)); // ignored: it is there
    _events.Process(Move(1));
    EXPECT_EQ(counter.count, 1);
    EXPECT_TRUE(_events.UnregisterHandler<Move>(Bind<&Counter::Add>(&counter)));
    EXPECT_FALSE(_events.UnregisterHandler<Move>(Bind<&Counter::Add>(&counter)));
    EXPECT_FALSE(_events.Process(Move(1)));
}

TEST_F(EventProcessorTest, HandsStateAndResultThrough) {
    struct Board {
        int size;
    } board{8};
    EventProcessor<const Board*, int, std::string> events;
    using Events = decltype(events);
    events.RegisterStateHandler<int>([&](const Board* state, const int&) { _trace += std::to_string(state->size); });
    events.RegisterResultHandler<int>([&](const int&, const std::string& result) { _trace += result; });
    events.RegisterFailureResultHandler<int>([&](const int&, const std::string& result) { _trace += "!" + result; });
    events.Process(&board, 3);
    EXPECT_EQ(TakeTrace(), "8") << "without a result its handlers stay silent";

    events.DoRegisterValidator<int>("size", [](const Board* state, const int& field, Events::Result& result) {
        result = field < state->size ? "inside" : "outside";
        return field < state->size;
    });
    events.Process(&board, 3);
    events.Process(&board, 9);
    EXPECT_EQ(TakeTrace(), "8inside!outside");

    events.RegisterValidator<int>([](const int&) { return true; });
    Events::Result result = "stale";
    events.Process(&board, 3, result);
    EXPECT_FALSE(result) << "the last validator decides";
}

TEST_F(EventProcessorTest, HandlersAskForResultsOfADerivedType) {
    struct Coins : Object {};
    using CoinsPtr = std::shared_ptr<Coins>;
    EventProcessor<int, Move, std::shared_ptr<Object>> events;
    struct Treasure : IEventValidator<Move, CoinsPtr>, IResultEventHandler<Move, CoinsPtr> {
        std::string& trace;
        explicit Treasure(std::string& text) : trace(text) {}
        bool Validate(const Move& move, std::optional<CoinsPtr>& found) override {
            if (move.steps > 1)
                found = std::make_shared<Coins>();
            return move.steps < 3;
        }
        void Handle(const Move&, const CoinsPtr& coins) override { trace += coins ? "coins " : "nothing "; }
    } treasure(_trace);
    events.RegisterValidator<Move>(&treasure);
    events.RegisterHandler<Move>(&treasure);
    events.RegisterResultHandler<Move>(
        Callback<const Move&, bool, const CoinsPtr&>([&](const Move&, bool, const CoinsPtr&) { _trace += "any "; }));
    events.RegisterFailureResultHandler<Move>(
        Callback<const Move&, const CoinsPtr&>([&](const Move&, const CoinsPtr&) { _trace += "too far "; }));
    for (const int steps : {1, 2, 3})
        events.Process(Move(steps));
    EXPECT_EQ(TakeTrace(), "coins any any too far ");

    events.RegisterValidator<Move>([](const Move&, std::optional<std::shared_ptr<Object>>& found) {
        found = std::make_shared<Move>(1);
        return true;
    });
    events.Process(Move(2));
    EXPECT_EQ(TakeTrace(), "") << "no coins this time";

    events.RegisterResultHandler<Move>([&](const Move&, const std::shared_ptr<Object>&) { _trace += "something "; });
    events.Process(Move(2));
    EXPECT_EQ(TakeTrace(), "something ");
    events.RegisterValidator<Move>([](const Move&, std::optional<std::shared_ptr<Object>>& found) {
        found = nullptr;
        return true;
    });
    events.Process(Move(2));
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(EventProcessorTest, EverybodyTakesWhatTheyWantToKnow) {
    using Events = EventProcessor<int, std::string, int>;
    struct Table : IStateValidatedEventHandler<int, std::string, int>, IStateEventValidator<int, std::string, int> {
        std::string& trace;
        explicit Table(std::string& text) : trace(text) {}
        bool Validate(int width, const std::string& word, Events::Result& space) override {
            space = width - static_cast<int>(word.size());
            return *space >= 0;
        }
        void Handle(int width, const std::string& word, bool fits, const int& space) override {
            trace += word + (fits ? " fits " : " is too long for ") + std::to_string(width) + " by " +
                     std::to_string(space) + ", ";
        }
    } table(_trace);
    Events events;
    events.RegisterHandler<std::string>(&table);
    events.RegisterHandler<std::string>([&](int width, const std::string&, int space) {
        _trace += std::to_string(width) + ">" + std::to_string(space) + " ";
    });
    const Callback<const std::string&, bool, const int&> note = [&](const std::string&, bool fits, int) {
        _trace += fits ? "yes " : "no ";
    };
    events.RegisterResultHandler<std::string>(note);
    events.Process(5, "moor");
    EXPECT_EQ(TakeTrace(), "") << "nobody has found anything out yet";
    events.RegisterValidator<std::string>(&table);
    events.Process(5, "moor");
    events.Process(5, "heather");
    EXPECT_EQ(TakeTrace(), "moor fits 5 by 1, 5>1 yes heather is too long for 5 by -2, no ");

    EXPECT_TRUE(events.UnregisterHandler<std::string>(&table));
    EXPECT_TRUE(events.UnregisterValidator<std::string>(&table));
    EXPECT_TRUE(events.UnregisterResultHandler<std::string>(note));
    events.RegisterValidator<std::string>([](int width, const std::string&) { return width > 0; });
    events.RegisterFailureHandler<std::string>([&](const std::string&) { _trace += "flat "; });
    events.Process(0, "moor");
    EXPECT_EQ(TakeTrace(), "flat ");
}

TEST_F(EventProcessorTest, AnObjectMayTakeSeveralTypesOfEvents) {
    struct Win : Object {};
    struct Referee : IEventHandler<Move>, IEventHandler<Win>, IEventValidator<Move>, IEventValidator<Win> {
        std::string trace;
        void Handle(const Move&) override { trace += "move "; }
        void Handle(const Win&) override { trace += "win "; }
        bool Validate(const Move& move) override { return move.steps > 0; }
        bool Validate(const Win&) override { return true; }
    } referee;
    _events.RegisterValidator<Move>(&referee);
    _events.RegisterValidator<Win>(&referee);
    _events.RegisterHandler<Move>(&referee);
    _events.RegisterHandler<Win>(&referee);
    _events.Process(Move(1));
    _events.Process(Move(0));
    _events.Process(Win());
    EXPECT_EQ(referee.trace, "move win ");
    EXPECT_TRUE(_events.UnregisterHandler<Move>(&referee));
    _events.Process(Move(1));
    EXPECT_EQ(referee.trace, "move win ");
    EXPECT_TRUE(_events.UnregisterValidator<Win>(&referee));
}

TEST_F(EventProcessorTest, EachFormIsFoundAgain) {
    StateEventProcessor<int> events;
    struct Rower : IStateEventHandler<int, Move>, IStateEventValidator<int, Move> {
        int strokes = 0;
        void Handle(int boats, const Move& move) override { strokes += boats * move.steps; }
        bool Validate(int boats, const Move&) override { return boats > 0; }
    } rower;
    const Callback<int, const Move&> note = [this](int boats, const Move&) { _trace += std::to_string(boats) + " "; };
    events.RegisterHandler<Move>(&rower);
    events.RegisterValidator<Move>(&rower);
    events.RegisterFailureStateHandler<Move>(note);
    events.Process(2, Move(3));
    events.Process(0, Move(3));
    EXPECT_EQ(rower.strokes, 6);
    EXPECT_EQ(TakeTrace(), "0 ");
    EXPECT_TRUE(events.UnregisterStateHandler<Move>(note));
    events.UnregisterValidators<Move>();
    events.Process(-1, Move(1));
    EXPECT_EQ(rower.strokes, 5);
    events.Unregister<Move>();
    EXPECT_FALSE(events.Process(1, Move(1)));
}

TEST_F(EventProcessorTest, OneProcessorHandlesTheEventsOfAnother) {
    EventProcessor<> game;
    game.RegisterHandler<Move>(&_events);
    _events.RegisterHandler<Move>(Says<Move>("go"));
    game.Process(Move(1));
    EXPECT_EQ(TakeTrace(), "go ");
    EXPECT_TRUE(game.UnregisterHandler<Move>(&_events));
    EXPECT_FALSE(game.Process(Move(1)));
}

} // namespace
