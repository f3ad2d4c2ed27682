/*
 * Checks how a DependencyContainer binds, makes, finishes, decorates and disposes services. The
 * tests share a fixture with a container and a string log: factories, callbacks, listeners and
 * destructors append to the log, and the order of its entries is what many tests compare. A
 * request runs the binding's factory and any decorators; set-up, member injection and listeners
 * follow, in that order. The failure tests ask again after an error, to show which failures last
 * and which can be overcome.
 */
#include "tests/support/Warnings.h"

#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/Injector.h"

#include "engine/base/Exception.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class IAnimal {
public:
    virtual ~IAnimal() = default;
    virtual std::string Name() const = 0;
};

class IPet {
public:
    virtual ~IPet() = default;
};

class Animal : public Object, public IAnimal, public IPet {
public:
    explicit Animal(std::string name = "animal") : _name(std::move(name)) {}
    std::string Name() const override { return _name; }

private:
    std::string _name;
};

/// Puts a name in front of another animal's.
class Titled : public Object, public IAnimal {
public:
    // The pointer is kept without ownership, so the wrapped animal has to outlive any call of
    // Name(). Null does no harm until Name() is called.
    Titled(std::string title, IAnimal* animal) : _title(std::move(title)), _animal(animal) {}
    std::string Name() const override { return _title + " " + _animal->Name(); }

private:
    std::string _title;
    IAnimal* _animal;
};

// Returns a factory that makes a new Animal per call. The name is captured by value, as the
// factory runs after the argument is gone.
auto Make(std::string name) {
    return [name] { return std::make_unique<Animal>(name); };
}

// Writes "none" for a null entry, so that a list slot whose factory made nothing still shows in a
// comparison.
std::vector<std::string> NamesOf(const std::vector<IAnimal*>& animals) {
    std::vector<std::string> names;
    for (const IAnimal* animal : animals)
        names.push_back(animal ? animal->Name() : "none");
    return names;
}

class Container : public testing::Test {
protected:
    // Declared before the container and so destroyed after it: services that the container owns
    // can still write here from their destructors.
    std::vector<std::string> _log;
    DependencyContainer _container;
};

} // namespace

// Bind outranks BindDefault, so "default" is left out of the single result and of the list.
// "first" and "second" share the top rank: Resolve takes the one bound earlier, ResolveList
// returns both. Under "alone" nothing outranks the default, so it is used.
TEST_F(Container, HandsOutTheTopPriorityInTheOrderBound) {
    _container.BindDefault<IAnimal>().ToMethod(Make("default"));
    _container.Bind<IAnimal>().ToMethod(Make("first"));
    _container.Bind<IAnimal>().ToMethod(Make("second"));
    _container.BindDefault<IAnimal>("alone").ToMethod(Make("alone"));

    EXPECT_EQ(_container.Resolve<IAnimal>()->Name(), "first");
    EXPECT_EQ(_container.Resolve<IAnimal>(), _container.Resolve<IAnimal>());
    EXPECT_THAT(NamesOf(_container.ResolveList<IAnimal>()), ElementsAre("first", "second"));
    EXPECT_EQ(_container.Resolve<IAnimal>("alone")->Name(), "alone");
    EXPECT_EQ(_container.Resolve<IAnimal>(""), nullptr) << "an empty tag is not the same as none";
}

// A factory that returns null still counts as the binding's answer. The search doesn't move on to
// "lower", and the list holds one null entry instead of being empty.
TEST_F(Container, ATopBindingWithoutAnObjectHidesLowerOnes) {
    _container.BindDefault<IAnimal>().ToMethod(Make("lower"));
    _container.Bind<IAnimal>().ToMethod([] { return std::unique_ptr<Animal>(); });
    EXPECT_EQ(_container.Resolve<IAnimal>(), nullptr);
    EXPECT_THAT(NamesOf(_container.ResolveList<IAnimal>()), ElementsAre("none"));
}

TEST_F(Container, HoldsValuesAndForeignTypes) {
    struct Plain {
        int number;
    } plain{7};
    _container.Bind<bool>("debug").ToInstance(true);
    _container.Bind<Plain>().ToInstance(&plain);
    // Resolve answers with a pointer to the stored value. Without the dereference the check would
    // pass for a stored false too.
    EXPECT_TRUE(*_container.Resolve<bool>("debug"));
    EXPECT_EQ(_container.Resolve<Plain>(), &plain);
}

TEST_F(Container, AsksItsFallbackLast) {
    Animal stray("stray");
    // The fallback is asked with the requested key, not with what its object could be cast to. The
    // stray is an IPet as well, yet a request for IPet gets null.
    DependencyContainer container(
        [&](const BindingKey& key) { return key == BindingKey::Create<IAnimal>() ? &stray : nullptr; });
    EXPECT_EQ(container.Resolve<IAnimal>(), &stray);
    EXPECT_EQ(container.Resolve<IPet>(), nullptr);
    container.BindDefault<IAnimal>().ToMethod(Make("own"));
    EXPECT_EQ(container.Resolve<IAnimal>()->Name(), "own");
}

TEST_F(Container, ReportsALoopAndGoesOnWorking) {
    // The factory asks for the very key it is being run for, which would recurse without end if
    // the container didn't track what is being made.
    _container.Bind<IAnimal>().ToMethodWithRequiredInstantResolution(
        [](IResolutionContainer& container) { return std::make_unique<Titled>("Sir", container.Resolve<IAnimal>()); });
    EXPECT_THROW(_container.Resolve<IAnimal>(), DependencyLoopException);
    _container.Bind<IPet>().ToSingle<Animal>();
    EXPECT_TRUE(_container.Resolve<IPet>());
}

TEST_F(Container, AListLeavesOutWhatIsStillBeingMade) {
    _container.Bind<IAnimal>().ToMethod(Make("done"));
    // Asks for the list while its second entry is still in its factory. Resolve would report a
    // loop here; ResolveList skips the entry, so the log gets "done" alone. The outer call returns
    // after the factory and has both.
    _container.Bind<IAnimal>().ToMethodWithRequiredInstantResolution([this](IResolutionContainer& container) {
        _log = NamesOf(container.ResolveList<IAnimal>());
        return std::make_unique<Animal>("last");
    });
    EXPECT_THAT(NamesOf(_container.ResolveList<IAnimal>()), ElementsAre("done", "last"));
    EXPECT_THAT(_log, ElementsAre("done"));
}

// Finishing: set-up, injection, notification

TEST_F(Container, FinishesServicesOfOneChainNewestFirstOnceAllAreMade) {
    class Logging : public Animal, public IInjectable {
    public:
        Logging(std::vector<std::string>& log, std::string name) : Animal(name), _log(&log) {}
        void InjectMembers(Injector&) override { _log->push_back("inject " + Name()); }

    private:
        std::vector<std::string>* _log;
    };
    const auto heard = [this](auto&, IAnimal* animal) { _log.push_back("hear of " + animal->Name()); };
    _container.Listen<IAnimal>("outer").Then(heard);
    _container.Bind<IAnimal>("inner").ToMethod([this] { return std::make_unique<Logging>(_log, "inner"); });
    _container.Bind<IAnimal>("outer").ToMethodWithRequiredInstantResolution([this](IResolutionContainer& container) {
        // Makes "inner" within the factory of "outer". What comes back is constructed but not
        // injected yet, since finishing waits until the whole chain is made.
        container.Resolve<IAnimal>("inner");
        _log.push_back("make outer");
        return std::make_unique<Logging>(_log, "outer");
    });
    _container.Listen<IAnimal>("inner").Then(heard);

    _container.Resolve<IAnimal>("outer");
    // "inner" was requested last and is finished first. It gets its injection and its listeners
    // before "outer" has its turn, so "outer" is injected when "inner" is complete.
    EXPECT_THAT(_log, ElementsAre("make outer", "inject inner", "hear of inner", "inject outer", "hear of outer"));
}

TEST_F(Container, SetsUpASingleBeforeItsMembersAreFilled) {
    struct Pet : Animal, IInjectable {
        void InjectMembers(Injector& injector) override { injector.Optional(friendOfPet); }
        IAnimal* friendOfPet = nullptr;
    };
    _container.Bind<IAnimal>().ToMethod(Make("friend"));
    IAnimal* seen = nullptr;
    // The callback runs between construction and injection, so it reads the member's initial null.
    // Set-up code can't rely on injected members.
    _container.Bind<IPet>().ToSingle<Pet>([&](IResolutionContainer&, Pet& pet) { seen = pet.friendOfPet; });
    EXPECT_TRUE(static_cast<Pet*>(_container.Resolve<IPet>())->friendOfPet);
    EXPECT_EQ(seen, nullptr);
}

TEST_F(Container, TellsListenersOfAliasesAboutAnObjectOnce) {
    // Neither of the two keys is requested before the first check. "all" leads to IPet and IPet to
    // IAnimal, so making the animal is news for the listeners of both aliases.
    _container.Listen<IPet>().Then([this](auto&, IPet*) { _log.push_back("pet"); });
    _container.Listen<Object>("all").Then([this](auto&, Object*) { _log.push_back("all"); });
    _container.Bind<IAnimal>().ToSingle<Animal>();
    _container.Bind<IPet>().ToLookup<IAnimal>();
    _container.Bind<Object>("all").ToLookup<IPet>();

    IAnimal* animal = _container.Resolve<IAnimal>();
    EXPECT_THAT(_log, ElementsAre("pet", "all"));
    // The pointers refer to different bases of one object, so one is cast before they are
    // compared. This request must not announce the object again.
    EXPECT_EQ(dynamic_cast<IAnimal*>(_container.Resolve<Object>("all")), animal);
    EXPECT_THAT(_log, ElementsAre("pet", "all"));
}

TEST_F(Container, RefusesAnAliasOfSomethingElse) {
    _container.Bind<IAnimal>().ToMethod([] { return std::make_unique<Titled>("Sir", nullptr); });
    _container.Bind<IPet>().ToLookup<IAnimal>();
    EXPECT_THROW(_container.Resolve<IPet>(), InvalidCastException);

    _container.Bind<IAnimal>("rock").ToMethod(Make("rock"));
    _container.Bind<IDisposable>().ToLookup<IAnimal>("rock");
    // The target is asked for here, not the alias: an alias that the object can't satisfy is
    // noticed as soon as the object is made.
    EXPECT_THROW(_container.Resolve<IAnimal>("rock"), InvalidCastException) << "not only when everything ends";

    // Implements both interfaces but has no Object base, which the container needs to get from one
    // interface to the other. A plain dynamic_cast between the two would work.
    struct Foreign : IAnimal, IPet {
        std::string Name() const override { return "foreign"; }
    } foreign;
    _container.Bind<IAnimal>("foreign").ToInstance(static_cast<IAnimal*>(&foreign));
    _container.Bind<IPet>("foreign").ToLookup<IAnimal>("foreign");
    // EXPECT_THROW checks the type alone, and the failed casts above throw the same type. The text
    // tells the reasons apart.
    try {
        _container.Resolve<IPet>("foreign");
        FAIL();
    } catch (const InvalidCastException& error) {
        EXPECT_THAT(error.what(), testing::HasSubstr("doesn't derive from Engine::Object"));
    }
}

TEST_F(Container, ReportsEveryPairOnceInWhicheverOrder) {
    _container.Listen<IAnimal, IPet>("", "").Then([this](auto&, IAnimal* animal, IPet* pet) {
        _log.push_back(animal->Name() + "+" + dynamic_cast<Animal*>(pet)->Name());
    });
    for (const char* name : {"a", "b"})
        _container.Bind<IAnimal>("").ToMethod(Make(name));
    for (const char* name : {"x", "y"})
        _container.Bind<IPet>("").ToMethod(Make(name));

    _container.Resolve<IPet>("");
    EXPECT_THAT(_log, IsEmpty());
    _container.ResolveList<IAnimal>("");
    EXPECT_THAT(_log, ElementsAre("a+x", "b+x"));
    // Adds "y". The pet "x" has already met both animals and isn't paired again, so two animals
    // and two pets give four entries.
    _container.ResolveList<IPet>("");
    EXPECT_THAT(_log, ElementsAre("a+x", "b+x", "a+y", "b+y"));
}

TEST_F(Container, BringsAServiceToLifeAlongWithAnother) {
    _container.Bind<IAnimal>().ToMethod(Make("leader"));
    _container.Bind<IPet>().ToMethod([this] {
        _log.push_back("follower");
        return std::make_unique<Animal>();
    });
    _container.Listen<IAnimal>().ThenResolve<IPet>();
    _container.Resolve<IAnimal>();
    EXPECT_THAT(_log, ElementsAre("follower"));
}

TEST_F(Container, BringsAServiceToLifeOnceTwoOthersAreThere) {
    _container.Bind<IAnimal>().ToMethod(Make("one"));
    _container.Bind<IPet>().ToSingle<Animal>();
    _container.Bind<IAnimal>("follower").ToMethod([this] {
        _log.push_back("follower");
        return std::make_unique<Animal>();
    });
    // The first Resolve makes one half of the pair, which must not wake the follower; the second
    // completes it.
    _container.Listen<IAnimal, IPet>().ThenResolve<IAnimal>("follower");
    _container.Resolve<IAnimal>();
    EXPECT_THAT(_log, IsEmpty());
    _container.Resolve<IPet>();
    EXPECT_THAT(_log, ElementsAre("follower"));
}

TEST_F(Container, EveryErrorOfAPairIsHeardOf) {
    for (const char* name : {"first", "second"})
        _container.Bind<IAnimal>("").ToMethod(Make(name));
    _container.Bind<IPet>("").ToSingle<Animal>();
    _container.Listen<IAnimal, IPet>("", "").Then(
        [](auto&, IAnimal* animal, IPet*) { throw FormatException(animal->Name() + " broke"); });
    // Makes both animals while there is no pet, so nothing throws yet. The pet then completes two
    // pairs in a single request.
    _container.ResolveList<IAnimal>("");
    // The listener throws for both pairs, but Resolve can pass on one exception. The other is
    // expected in the log, so this object has to exist before the request.
    const Tests::ExpectedLog further("second broke");
    EXPECT_THROW(_container.Resolve<IPet>(""), FormatException);
}

// Decorators

TEST_F(Container, DecoratesByPriorityAndFindsTheDecoratedTypeToo) {
    const auto title = [](std::string title) {
        return [title](IAnimal* animal) { return std::make_unique<Titled>(title, animal); };
    };
    _container.Bind<IAnimal>().ToMethod(Make("Rex"));
    _container.Decorate<IAnimal>().WithMethod(title("outer"), "outer");
    // The arguments are the tag of the decorated service, here none, and a priority. The decorator
    // with priority 2 sits closer to the service than the one added without a number: Rex becomes
    // "inner Rex" and then "outer inner Rex".
    _container.Decorate<IAnimal>({}, 2).WithMethod(title("inner"), "inner");
    _container.Listen<Titled>("outer").Then([this](auto&, Titled* titled) { _log.push_back(titled->Name()); });

    EXPECT_EQ(_container.Resolve<Titled>("inner")->Name(), "inner Rex");
    EXPECT_EQ(_container.Resolve<IAnimal>()->Name(), "outer inner Rex");
    EXPECT_THAT(NamesOf(_container.ResolveList<IAnimal>()), ElementsAre("outer inner Rex"));
    EXPECT_THAT(_container.ResolveList<Titled>("outer"), ElementsAre(_container.Resolve<Titled>("outer")));
    EXPECT_THAT(_log, ElementsAre("outer inner Rex"));
}

TEST_F(Container, SetsUpADecoratorBeforeItsMembersAreFilled) {
    struct Knight : Titled, IInjectable {
        using Titled::Titled;
        // Needs a tag of its own, because the untagged IAnimal is the decorated service that this
        // object is itself a part of.
        void InjectMembers(Injector& injector) override { injector.Required(friendOfPet, "friend"); }
        IAnimal* friendOfPet = nullptr;
    };
    _container.Bind<IAnimal>("friend").ToMethod(Make("friend"));
    _container.Bind<IAnimal>().ToMethod(Make("Rex"));
    _container.Decorate<IAnimal>().WithMethod(
        [](IAnimal* animal) { return std::make_unique<Knight>("Sir", animal); },
        [this](auto&, Knight& knight) { _log.push_back(knight.Name() + (knight.friendOfPet ? " filled" : "")); });
    EXPECT_EQ(_container.Resolve<IAnimal>()->Name(), "Sir Rex");
    EXPECT_THAT(_log, ElementsAre("Sir Rex"));
    EXPECT_TRUE(_container.Resolve<Knight>()->friendOfPet);
}

TEST_F(Container, AnnouncesADecoratedServiceOnceTheDecoratorHasItsMembers) {
    struct Knight : Titled, IInjectable {
        using Titled::Titled;
        void InjectMembers(Injector& injector) override { injector.Required(Horse, "horse"); }
        IAnimal* Horse = nullptr;
    };
    // Listeners hear of the decorator, not of the service inside. The log would show "Rex" if the
    // bare service were announced, and "a knight without a horse" if the announcement came before
    // injection.
    _container.Listen<IAnimal>().Then([this](auto&, IAnimal* animal) {
        const auto* knight = dynamic_cast<Knight*>(animal);
        _log.push_back(!knight ? animal->Name() : knight->Horse ? "a knight" : "a knight without a horse");
    });
    _container.Bind<IAnimal>("horse").ToMethod(Make("horse"));
    _container.Bind<IAnimal>().ToMethod(Make("Rex"));
    _container.Decorate<IAnimal>().WithMethod([](IAnimal* animal) { return std::make_unique<Knight>("Sir", animal); });
    _container.Resolve<IAnimal>();
    EXPECT_THAT(_log, ElementsAre("a knight"));
}

TEST_F(Container, AFailingDecoratorLosesNoGivenInstance) {
    bool isBroken = true;
    // The container owns this object and has no factory to make another. If the decorator's
    // exception destroyed it, the second request would have nothing to decorate.
    _container.Bind<IAnimal>().ToInstance(std::make_unique<Animal>("Rex"));
    _container.Decorate<IAnimal>().WithMethod([&](IAnimal* animal) {
        if (isBroken)
            throw InvalidOperationException("broken");
        return animal;
    });
    EXPECT_THROW(_container.Resolve<IAnimal>(), InvalidOperationException);
    isBroken = false;
    EXPECT_EQ(_container.Resolve<IAnimal>()->Name(), "Rex");
}

// Failures

TEST_F(Container, AFailingFactoryLeavesTheRestOfTheChainFinished) {
    bool isBroken = true;
    _container.Listen<IPet>().Then([this](auto&, IPet*) { _log.push_back("finished"); });
    _container.Bind<IPet>().ToSingle<Animal>();
    _container.Bind<IAnimal>().ToMethodWithRequiredInstantResolution([&](IResolutionContainer& container) {
        // The pet is made inside the failing factory but is complete in itself, so its listeners
        // are called although the outer request throws.
        container.Resolve<IPet>();
        if (isBroken)
            throw InvalidOperationException("broken");
        return std::make_unique<Animal>("mended");
    });
    EXPECT_THROW(_container.Resolve<IAnimal>(), InvalidOperationException);
    EXPECT_THAT(_log, ElementsAre("finished"));
    isBroken = false;
    // The failed factory left no result behind, so this request runs it again.
    EXPECT_EQ(_container.Resolve<IAnimal>()->Name(), "mended");
}

TEST_F(Container, AFailingSetUpKeepsNobodyElseFromTheirs) {
    // Fails for the service made in the inner request. The error is held back while the rest of
    // the chain is finished, and reaches the caller afterwards.
    const auto fail = [](auto&, Animal&) { throw InvalidOperationException("broken set-up"); };
    _container.Listen<IPet>().Then([](auto&, IPet*) { throw FormatException("broken listener"); });
    _container.Listen<IPet>().Then([this](auto&, IPet*) { _log.push_back("second listener"); });
    _container.Bind<IAnimal>("broken").ToSingle<Animal>(fail);
    _container.Bind<IPet>().ToMethodWithRequiredInstantResolution([](IResolutionContainer& container) {
        container.Resolve<IAnimal>("broken");
        return std::make_unique<Animal>();
    });
    const Tests::ExpectedLog further("broken listener");
    EXPECT_THROW(_container.Resolve<IPet>(), InvalidOperationException) << "the first error counts";
    EXPECT_THAT(_log, ElementsAre("second listener"));
}

TEST_F(Container, AServiceWhoseSetUpFailedIsNeverHandedOut) {
    // A failed factory can be tried again, but a failed set-up leaves an object that was made and
    // not finished. Later requests throw too: through the alias, directly and in a list.
    _container.Bind<IAnimal>().ToSingle<Animal>([](auto&, Animal&) { throw FormatException("broken set-up"); });
    _container.Bind<IPet>().ToLookup<IAnimal>();
    EXPECT_THROW(_container.Resolve<IPet>(), FormatException);
    EXPECT_THROW(_container.Resolve<IPet>(), FormatException);
    EXPECT_THROW(_container.Resolve<IAnimal>(), FormatException);
    EXPECT_THROW(_container.ResolveList<IAnimal>(), FormatException);
}

TEST_F(Container, ADecoratorThatLacksAServiceIsNeverHandedOut) {
    struct Knight : Titled, IInjectable {
        using Titled::Titled;
        void InjectMembers(Injector& injector) override { injector.Required(_horse, "horse"); }
        IAnimal* _horse = nullptr;
    };
    // With isWrapped, an intact decorator goes around the one that lacks its horse. It must not be
    // handed out either, as it points to the unfinished one.
    for (const bool isWrapped : {false, true}) {
        DependencyContainer container;
        container.Listen<IAnimal>().Then([](auto&, IAnimal* animal) { ADD_FAILURE() << animal->Name(); });
        container.Bind<IAnimal>().ToMethod(Make("Rex"));
        container.Decorate<IAnimal>({}, 2).WithMethod(
            [](IAnimal* animal) { return std::make_unique<Knight>("Sir", animal); });
        if (isWrapped)
            container.Decorate<IAnimal>().WithMethod(
                [](IAnimal* animal) { return std::make_unique<Titled>("old", animal); });
        // The second round shows that the error lasts and that objects left from the first attempt
        // aren't returned.
        for (int i = 0; i < 2; ++i) {
            EXPECT_THROW(container.Resolve<IAnimal>(), MissingDependencyException) << isWrapped << i;
            EXPECT_THROW(container.ResolveList<IAnimal>(), MissingDependencyException) << isWrapped << i;
            EXPECT_THROW(container.Resolve<Knight>(), MissingDependencyException) << isWrapped << i;
            EXPECT_THROW(container.ResolveList<Knight>(), MissingDependencyException) << isWrapped << i;
        }
    }
}

// The end

TEST_F(Container, FreesADecoratorBeforeWhatItDecorates) {
    struct Ribbon : Titled {
        Ribbon(IAnimal* animal, std::vector<std::string>& log) : Titled("my", animal), _log(log) {}
        // Name() reads through the decorated animal, so the log entry depends on that animal being
        // alive still.
        ~Ribbon() override { _log.push_back(Name()); }
        std::vector<std::string>& _log;
    };
    const auto ribbon = [this](IAnimal* animal) { return std::make_unique<Ribbon>(animal, _log); };
    _container.Bind<IAnimal>().ToMethod(Make("Rex"));
    _container.Decorate<IAnimal>().WithMethod(ribbon);
    _container.Decorate<IAnimal>({}, 2).WithMethod(ribbon);
    _container.Resolve<IAnimal>();
    // The outer ribbon goes first and can still read through the inner one to Rex: "my my Rex".
    // The inner one follows with "my Rex".
    _container.Clear();
    EXPECT_THAT(_log, ElementsAre("my my Rex", "my Rex"));
}

TEST_F(Container, DisposesAllServicesBeforeItFreesThoseFirstThatUseOthers) {
    class Mourning : public Object, public IDisposable, public IInjectable {
    public:
        Mourning(std::vector<std::string>& log, std::string name, Tag needs = {})
            : _log(&log), _name(std::move(name)), _needs(std::move(needs)) {}
        ~Mourning() override { _log->push_back("free " + _name); }
        void Dispose() override { _log->push_back("dispose " + _name); }
        void InjectMembers(Injector& injector) override {
            if (_needs)
                injector.Required(_needed, _needs);
        }

    private:
        std::vector<std::string>* _log;
        std::string _name;
        Tag _needs;
        Mourning* _needed = nullptr;
    };
    const auto bind = [this](std::string name, Tag needs) {
        _container.Bind<Mourning>(name).ToMethod([=, this] { return std::make_unique<Mourning>(_log, name, needs); });
        _container.Bind<IDisposable>(name).ToLookup<Mourning>(name);
        // Puts the service into the untagged IDisposable list by way of its tagged alias, so
        // "user" and "used" become two entries of one list.
        _container.Bind<IDisposable>().ToLookup<IDisposable>(name);
    };
    bind("user", "used");
    bind("used", {});
    _container.Resolve<Mourning>("user");
    _container.Clear();
    // Both are disposed before either is freed, so Dispose can still reach other services. "user"
    // holds a pointer to "used" and is therefore freed first.
    EXPECT_THAT(_log, ElementsAre("dispose user", "dispose used", "free user", "free used"));
    EXPECT_EQ(_container.Resolve<Mourning>("user"), nullptr);
}

TEST_F(Container, DisposesByTheBindingsPriorities) {
    struct Farewell : Object, IDisposable {
        void Dispose() override { say(); }
        std::function<void()> say;
    } farewells[3];
    const auto key = BindingKey::Create<IDisposable>();
    // Added in the order 1, 2, 0, so that neither this order nor its reverse gives the expected 2,
    // 1, 0. The result has to come from the priorities.
    for (const int i : {1, 2, 0}) {
        farewells[i].say = [this, i] { _log.push_back(std::to_string(i)); };
        auto binding = std::make_unique<ServiceBinding>(key);
        // Wraps the binding before its unique_ptr is moved away. The move leaves the object at its
        // address, so this handle can still set the instance afterwards.
        const Binding<IDisposable> added(*binding);
        _container.AddBinding(std::move(binding), key, 1, i);
        added.ToInstance(&farewells[i]);
    }
    _container.Initialize();
    _container.Clear();
    EXPECT_THAT(_log, ElementsAre("2", "1", "0"));
}

TEST_F(Container, ListenersGoOnAfterItWasCleared) {
    _container.Listen<IAnimal, IPet>().Then([this](auto&, IAnimal* animal, IPet*) { _log.push_back(animal->Name()); });
    for (const char* name : {"before", "after"}) {
        // Keeps the listener but has to forget "before" and its pet in the second round: pairing
        // either of them with a new service would add entries to the log.
        _container.Clear();
        _container.Bind<IAnimal>().ToMethod(Make(name));
        _container.Bind<IPet>().ToSingle<Animal>();
        _container.Resolve<IAnimal>();
        _container.Resolve<IPet>();
    }
    EXPECT_THAT(_log, ElementsAre("before", "after"));
}

TEST_F(Container, ADestroyedEngineObjectReadsAsNone) {
    auto asset = std::make_unique<EngineObject>();
    _container.Bind<EngineObject>().ToInstance(asset.get());
    EXPECT_EQ(_container.Resolve<EngineObject>(), asset.get());
    asset.reset();
    // The test owned the asset and the container held a plain pointer. The binding is still there,
    // but it must read as null instead of returning a dangling pointer.
    EXPECT_EQ(_container.Resolve<EngineObject>(), nullptr);
}
