/*
 * Checks that one VisitFields method serves both copying and calling by name. Each type tells a
 * visitor its fields and operations, a derived class its own first and then its base's, and
 * CopyFields and CallOperation work from what is told. References met while copying go through a
 * CloneMap, so links to the original lead to the copy. The last test checks that a Ref notices the
 * end of its object.
 */
#include "engine/base/Fields.h"

#include <gtest/gtest.h>

using namespace Engine;

namespace {

struct Part {
    Ref<EngineObject> target;
    int weight = 0;
    void VisitFields(FieldVisitor& fields) {
        fields.Field("target", target);
        fields.Field("weight", weight);
    }
};

class Base : public EngineObject {
public:
    std::string title;
    int closed = 0;
    void Close() { ++closed; }
    void Add(int amount) { closed += amount; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Required("title", title);
        fields.Operation<&Base::Close>("Close", this);
        fields.Operation<&Base::Add>("Add", this);
    }
};

class Derived : public Base {
public:
    std::vector<Part> parts;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("parts", parts);
        Base::VisitFields(fields);
    }
};

class OneToOther : public CloneMap {
public:
    OneToOther(EngineObject* from, EngineObject* to) : _from(from), _to(to) {}
    // Anything but the mapped object has to come back as itself, or the copy would lose its
    // references to objects outside.
    EngineObject* Find(EngineObject* original) const override { return original == _from ? _to : original; }

private:
    EngineObject* _from;
    EngineObject* _to;
};

} // namespace

TEST(Fields, CopiesEveryFieldAndLeadsInnerReferencesToTheCopy) {
    Derived original, copy;
    Base outside;
    original.title = "Hello";
    original.parts = {{&original, 3}, {&outside, 4}};
    CopyFields(copy, original, OneToOther(&original, &copy));
    EXPECT_EQ(copy.title, "Hello");
    ASSERT_EQ(copy.parts.size(), 2u);
    EXPECT_EQ(copy.parts[0].target.Get(), &copy);
    EXPECT_EQ(copy.parts[1].target.Get(), &outside);
    EXPECT_EQ(copy.parts[1].weight, 4);
}

TEST(Fields, CallsOperationsByName) {
    Derived object;
    EXPECT_TRUE(CallOperation(object, "Close"));
    // The argument comes as text and reaches Add as an int: Close makes closed 1, Add with 4 makes
    // it 5, and the unknown name changes nothing.
    EXPECT_TRUE(CallOperation(object, "Add", "4"));
    EXPECT_FALSE(CallOperation(object, "Open"));
    EXPECT_EQ(object.closed, 5);
}

TEST(Ref, ReadsAsNoneOnceTheObjectIsGone) {
    auto object = std::make_unique<Base>();
    const Ref<Base> ref = object.get();
    const Ref<EngineObject> wider = ref;
    EXPECT_EQ(wider.Get(), object.get());
    object.reset();
    EXPECT_FALSE(ref);
    EXPECT_TRUE(wider.IsDestroyed());
}
