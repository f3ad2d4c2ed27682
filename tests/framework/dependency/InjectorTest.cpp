/*
 * Checks how a container fills the members that an object asks for through an Injector. Most tests
 * pass a lambda to the fixture, which puts it into a Subject and has the container inject that, so
 * the requests stand next to the variables they fill. The others call a container directly with
 * types of their own, to watch initializers, listeners and the wrapping of errors. A binding has
 * to be in the container before the injection that asks for it.
 */
#include "framework/dependency/DependencyContainer.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/Injector.h"

#include <gmock/gmock.h>

using namespace Brindle;
using namespace Brindle::Dependency;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct Part : Object {
    explicit Part(int size = 0) : size(size) {}
    int size;
};

/// An object that injects whatever the test lists.
struct Subject : Object, IInjectable {
    // Does nothing by default, because calling an empty std::function would throw.
    std::function<void(Injector&)> inject = [](Injector&) {};
    void InjectMembers(Injector& injector) override { inject(injector); }
};

class Injection : public testing::Test {
protected:
    // The subject lives for this one call, so the lambda must write into variables of the test or
    // the fixture. An exception from the injection goes through to the caller, as the EXPECT_THROW
    // checks need.
    void Inject(std::function<void(Injector&)> members) {
        Subject subject;
        subject.inject = std::move(members);
        _container.Inject(subject);
    }

    DependencyContainer _container;
    Part* _part = nullptr;
    std::vector<Part*> _parts;
};

} // namespace

TEST_F(Injection, FillsMembersByTypeAndTag) {
    Part plain, tagged;
    int size = 0;
    _container.Bind<Part>().ToInstance(&plain);
    _container.Bind<Part>("big").ToInstance(&tagged);
    _container.Bind<int>("size").ToInstance(5);
    // kept starts with the tagged part, not the one that an untagged request would give, so an
    // overwrite would show.
    Part *first = nullptr, *second = nullptr, *kept = &tagged;
    Inject([&](Injector& injector) {
        injector.Required(first);
        injector.Optional(second, "big");
        injector.Required(kept);
        injector.Required(size, "size");
        injector.RequiredList(_parts);
    });
    EXPECT_EQ(first, &plain);
    EXPECT_EQ(second, &tagged);
    EXPECT_EQ(kept, &tagged) << "a member that is set stays as it is";
    EXPECT_EQ(size, 5);
    // The part bound with the tag "big" is missing here: an untagged list request leaves tagged
    // bindings out.
    EXPECT_THAT(_parts, ElementsAre(&plain));
}

TEST_F(Injection, OnlyRequiredMembersNeedABinding) {
    int size = 3;
    Inject([&](Injector& injector) {
        injector.Optional(_part);
        injector.OptionalList(_parts);
        injector.Optional(size);
    });
    EXPECT_EQ(_part, nullptr);
    EXPECT_EQ(size, 3);
    EXPECT_THROW(Inject([&](Injector& injector) { injector.Required(_part); }), MissingDependencyException);
    // A number has no unset state as a pointer has: size holds 3, and the request still needs a
    // binding.
    EXPECT_THROW(Inject([&](Injector& injector) { injector.Required(size); }), MissingDependencyException);
    EXPECT_THROW(Inject([&](Injector& injector) { injector.RequiredList(_parts); }), MissingDependencyException);
}

TEST_F(Injection, RunsInitializersWhenAllMembersAreFilledDerivedClassFirst) {
    struct Base : Object, IInjectable {
        void InjectMembers(Injector& injector) override {
            injector.Required(part);
            injector.Initializer<&Base::OnBase>(this);
        }
        void OnBase() { log.push_back("base"); }
        Part* part = nullptr;
        std::vector<std::string> log;
    };
    struct Derived : Base {
        void InjectMembers(Injector& injector) override {
            // Registered before the base class asks for part, yet OnDerived must find part filled.
            // So initializers have to wait until InjectMembers is through, and they run in the
            // order of registration, which puts "derived" before "base".
            injector.Initializer<&Derived::OnDerived>(this);
            Base::InjectMembers(injector);
        }
        void OnDerived() { log.push_back(part ? "derived" : "too early"); }
    };
    _container.Bind<Part>().ToSingle();
    Derived derived;
    _container.Inject(derived);
    EXPECT_THAT(derived.log, ElementsAre("derived", "base"));
}

TEST_F(Injection, SaysWhatFailedAndTellsListenersOnlyOfSuccess) {
    struct Log : IInjectionListener {
        void BeforeInject(Object&) override { calls.push_back("before"); }
        void AfterInject(Object&) override { calls.push_back("after"); }
        std::vector<std::string> calls;
    };
    struct Failing : Object, IInjectable {
        void InjectMembers(Injector& injector) override { injector.Initializer<&Failing::OnInjected>(this); }
        void OnInjected() { throw FormatException("the cause"); }
    } failing;
    const auto log = std::make_shared<Log>();
    _container.AddInjectListener(log);
    Part part;
    // A Part injects nothing itself, but the listener still hears of both the start and the end.
    _container.Inject(part);
    try {
        _container.Inject(failing);
        FAIL();
    } catch (const DependencyInjectionException& error) {
        EXPECT_THAT(error.what(), HasSubstr("Failing'. Failed while running initializer method 'OnInjected'"));
        EXPECT_EQ(MessageOf(error.Inner()), "the cause");
    }
    // The last "before" has no "after", since the initializer of the failing object threw.
    EXPECT_THAT(log->calls, ElementsAre("before", "after", "before"));
}

TEST_F(Injection, WrapsForeignErrorsOfADependencyButNotTheContainersOwn) {
    // The return type is written out because a body that just throws would be deduced as void.
    _container.Bind<Part>("broken").ToMethod([]() -> Part* { throw FormatException("the cause"); });
    // Resolving a Subject injects it in turn, and its request for "missing" fails. That exception
    // has to pass through the outer injection with its own type, as the last check expects.
    _container.Bind<Subject>().ToMethod([] {
        auto subject = std::make_unique<Subject>();
        subject->inject = [](Injector& injector) {
            Part* missing = nullptr;
            injector.Required(missing, "missing");
        };
        return subject;
    });
    EXPECT_THROW(Inject([&](Injector& injector) { injector.Required(_part, "broken"); }), DependencyInjectionException);

    Subject noPart;
    // The function answers each key with the same Subject, so the request for a Part gets an
    // object of another type. The injection must fail then instead of storing a wrong pointer.
    DependencyContainer guessing([&](const BindingKey&) { return &noPart; });
    noPart.inject = [this](Injector& injector) { injector.Required(_part); };
    EXPECT_THROW(guessing.Inject(noPart), DependencyInjectionException);
    EXPECT_THROW(Inject([&](Injector& injector) {
                     Subject* nested = nullptr;
                     injector.Required(nested);
                 }),
                 MissingDependencyException);
}
