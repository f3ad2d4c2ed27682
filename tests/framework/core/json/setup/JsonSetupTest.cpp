/*
 * Drives the JSON serializer through converters, contract listeners and type-tagged members,
 * mostly by reading a text, writing it back and comparing exact strings. Some tests get the
 * serializer from a container after JsonInstaller has run; the others build a JsonSerializer and
 * add converters or listeners by hand. Class names for Tagged members go through the static
 * TypeJsonConverterSetup::Register, which takes no serializer, so tests state the names they rely
 * on before they read. Many checks are steps in one sequence: Populate works on the object the
 * previous step left behind, so their order matters.
 */
#include "framework/core/json/setup/FixedTypeJsonConverter.h"
#include "framework/core/json/setup/JsonInstaller.h"
#include "framework/core/json/setup/Tagged.h"
#include "framework/dependency/DependencyContainer.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/FieldJson.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

using namespace Brindle;
using namespace Brindle::Json;

namespace {

enum class Age { Old, New };
ENUM_NAMES(Age, Old, New)

struct Shape {
    // The virtual destructor lets owners delete a subclass through Shape, and the virtual
    // functions make the dynamic_cast checks below possible.
    virtual ~Shape() = default;
    virtual void VisitFields(FieldVisitor& fields) = 0;
};
// Starts at radius 1, so a 5, 6 or 7 found later must have come from the JSON or from a copy.
struct Circle : Shape {
    int Radius = 1;
    void VisitFields(FieldVisitor& fields) override { fields.Field("radius", Radius); }
};
// Has no fields, so its value is written as {}.
struct Square : Shape {
    void VisitFields(FieldVisitor&) override {}
};
struct Line : Shape {
    void VisitFields(FieldVisitor&) override {}
};
struct Picture {
    Tagged<Shape> Outline;
    void VisitFields(FieldVisitor& fields) { fields.Field("outline", Outline); }
};

// Without a converter this is written as an object, {"text":"x"}; the tests tell from that form
// whether SecretConverter took part.
struct Secret {
    std::string Text;
    void VisitFields(FieldVisitor& fields) { fields.Field("text", Text); }
};
// Writes the fixed text "hidden" and reads nothing: ReadJson leaves the target as it was, so a
// member that went through it keeps its earlier text.
class SecretConverter : public Object, public JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == typeid(Secret); }
    void ReadJson(const JsonToken&, void*, const JsonSerializer&) const override {}
    JsonToken WriteJson(const void*, const JsonSerializer&) const override { return "hidden"; }
};

// Writes New as "II" and Old as "I". Reading takes any token but "II" for Old, even null, which
// matters for the null check on optional members.
class Roman : public Object, public JsonConverter {
public:
    bool CanConvert(const std::type_info& type) const override { return type == typeid(Age); }
    // The cast relies on CanConvert having matched Age, since the pointer carries no type of its
    // own.
    void ReadJson(const JsonToken& token, void* value, const JsonSerializer&) const override {
        *static_cast<Age*>(value) = token == "II" ? Age::New : Age::Old;
    }
    JsonToken WriteJson(const void* value, const JsonSerializer&) const override {
        return *static_cast<const Age*>(value) == Age::New ? "II" : "I";
    }
};

} // namespace

TEST(JsonInstaller, GivesEverybodyTheBoundConverters) {
    Dependency::DependencyContainer container;
    container.Install<JsonInstaller>();
    // Bound after the installer has run and still used, because the provider is resolved only on
    // the next line.
    container.Bind<JsonConverter>().ToSingle<SecretConverter>();
    EXPECT_EQ(container.Resolve<IJsonSerializerProvider>()->Serializer().SerializeToToken(Secret{"x"}), "hidden");
}

TEST(JsonInstaller, AListenerChangesSingleMembers) {
    struct Account {
        int Id = 1;
        Secret Password{"x"}, Note{"y"};
        void VisitFields(FieldVisitor& fields) {
            fields.Field("id", Id);
            fields.Field("password", Password);
            fields.Field("note", Note);
        }
    };
    // Changes members one at a time: hides the int called "id" and gives "password" a converter.
    // "note" has the same type as "password" but stays a plain object, so the choice hangs on the
    // member and not on its type.
    class Discretion : public Object, public IJsonContractListener {
    public:
        void OnProperty(JsonProperty& property) const override {
            property.IsIgnored = property.Name == "id" && property.Type == typeid(int);
            if (property.Name == "password")
                property.Converter = &_converter;
        }

    private:
        // The property keeps a pointer to this converter, so the listener has to live as long as
        // the contracts it has changed.
        SecretConverter _converter;
    };
    Dependency::DependencyContainer container;
    container.Install<JsonInstaller>();
    container.Bind<IJsonContractListener>().ToSingle<Discretion>();
    const JsonSerializer& serializer = container.Resolve<IJsonSerializerProvider>()->Serializer();
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(Account())), R"({"password":"hidden","note":{"text":"y"}})");
    // The ignored id stays 1 although the text says 2. The password goes to
    // SecretConverter::ReadJson, which does nothing, so "x" stays, while the note is read
    // normally.
    const auto read = serializer.DeserializeText<Account>(R"({"id":2,"note":{"text":"z"},"password":{"text":"z"}})");
    EXPECT_EQ(read.Id, 1);
    EXPECT_EQ(read.Password.Text, "x");
    EXPECT_EQ(read.Note.Text, "z");
}

TEST(JsonInstaller, ConvertersAlsoServeWhatMayBeMissing) {
    struct Card {
        std::optional<Secret> Back;
        std::optional<JsonText> Rules;
        std::optional<Age> Printed;
        std::optional<Color> Ink;
        void VisitFields(FieldVisitor& fields) {
            fields.Field("back", Back);
            fields.Field("rules", Rules);
            fields.Field("printed", Printed);
            fields.Field("ink", Ink);
        }
    };
    Dependency::DependencyContainer container;
    container.Install<JsonInstaller>();
    // Two converters share one contract; CanConvert decides which of them serves a member, here
    // looking through the std::optional to the type inside.
    container.Bind<JsonConverter>().ToSingle<SecretConverter>();
    container.Bind<JsonConverter>().ToSingle<Roman>();
    const JsonSerializer& serializer = container.Resolve<IJsonSerializerProvider>()->Serializer();
    const std::string json = R"({"back":"hidden","rules":{"max":2},"printed":"II",)"
                             R"("ink":{"r":0,"g":255,"b":0,"a":0}})";
    // Reading "back" fills the optional even though the converter ignores the text, so it is
    // written as "hidden" afterwards. "ink" names only g, and the other channels of the new color
    // come out as 0.
    auto card = serializer.DeserializeText<Card>(R"({"back":"x","rules":{"max":2},"printed":"II","ink":{"g":255}})");
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(card)), json);

    // The ink already holds g = 1, so adding r = 255 gives {1, 1, 0, 0}: 255 in the JSON is 1 in
    // the Color.
    serializer.Populate(ParseToken(R"({"ink":{"r":255}})"), card);
    EXPECT_EQ(card.Ink, (Color{1, 1, 0, 0})) << "what isn't named stays";
    // Null empties the optional without asking the converter for the inner type. Roman would have
    // turned null into Old, and "printed" would then be written as "I".
    serializer.Populate(ParseToken(R"({"back":null,"rules":null,"printed":null,"ink":null})"), card);
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(card)), R"({"back":null,"rules":null,"printed":null,"ink":null})");
}

TEST(Tagged, ItsTypeIsNoMemberForOthersToChange) {
    // Would drop both halves of a tagged value if they were offered to listeners as properties.
    struct Discretion : IJsonContractListener {
        void OnProperty(JsonProperty& property) const override {
            property.IsIgnored = property.Name == "type" || property.Name == "value";
        }
    } const listener;
    // Claims std::string, so the type name would be written as "!" if it went through the
    // converters. The round trip below has to come out unchanged despite both.
    struct Loud : JsonConverter {
        bool CanConvert(const std::type_info& type) const override { return type == typeid(std::string); }
        void ReadJson(const JsonToken&, void*, const JsonSerializer&) const override {}
        JsonToken WriteJson(const void*, const JsonSerializer&) const override { return "!"; }
    } const converter;
    TypeJsonConverterSetup::Register<Shape, Circle>();
    JsonSerializer serializer;
    serializer.AddListener(listener);
    serializer.AddConverter(converter);
    const std::string json = R"({"outline":{"type":"Circle","value":{"radius":5}}})";
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(serializer.DeserializeText<Picture>(json))), json);
}

TEST(Tagged, HoldsAnySubclassByItsName) {
    TypeJsonConverterSetup::Register<Shape, Circle>();
    TypeJsonConverterSetup::Register<Shape, Square>("quad");
    const JsonSerializer serializer;
    // The value stands before its type here, so the reader can't depend on their order; writing
    // puts the type first.
    auto picture = serializer.DeserializeText<Picture>(R"({"outline":{"value":{"radius":5},"type":"Circle"}})");
    const std::string json = WriteToken(serializer.SerializeToToken(picture));
    EXPECT_EQ(json, R"({"outline":{"type":"Circle","value":{"radius":5}}})");

    // Populates the one shared picture and returns the object it then holds. Comparing that
    // pointer with an earlier one shows whether the object was kept or replaced.
    const auto read = [&](const std::string& outline) {
        serializer.Populate(ParseToken("{\"outline\":" + outline + "}"), picture);
        return picture.Outline.Get();
    };
    const Shape* circle = picture.Outline.Get();
    // Reading accepts the engine's full type name as well as the registered one. The class is the
    // same as before, so the existing Circle is filled and no new one made.
    EXPECT_EQ(read("{\"type\":\"" + Engine::TypeName<Circle>() + R"(","value":{"radius":6}})"), circle);
    EXPECT_EQ(dynamic_cast<const Circle&>(*circle).Radius, 6) << "filled in place";
    EXPECT_EQ(read(R"({"type":"quad"})"), circle) << "only half of it";
    // An empty list is taken for an empty object here, and since the type differs from the held
    // Circle, a new Square takes its place.
    EXPECT_TRUE(dynamic_cast<Square*>(read(R"({"type":"quad","value":[]})")));
    EXPECT_THROW(read(R"({"type":"Square","value":{}})"), SerializationException) << "it has a name of its own";
    EXPECT_THROW(read(R"({"type":"","value":{}})"), SerializationException);
    EXPECT_THROW(read("[]"), JsonException);
    EXPECT_FALSE(read("null"));
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(picture)), R"({"outline":null})");

    // A name may be any JSON value, not just a text. When read, its keys may come in another
    // order; when written, it has the order in which it was registered.
    TypeJsonConverterSetup::Register<Shape, Line>(ParseToken(R"({"kind":"line","version":2})"));
    EXPECT_TRUE(dynamic_cast<Line*>(read(R"({"type":{"version":2,"kind":"line"},"value":{}})")));
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(picture)),
              R"({"outline":{"type":{"kind":"line","version":2},"value":{}}})");

    // 2.0 doesn't match the registered 2, so an integer and a floating-point number count as
    // different names.
    EXPECT_THROW(read(R"({"type":{"kind":"line","version":2.0},"value":{}})"), SerializationException);

    // The picture still holds the Line read above; registering the class again changes how that
    // existing object is written.
    TypeJsonConverterSetup::Register<Shape, Line>("dash");
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(picture)), R"({"outline":{"type":"dash","value":{}}})")
        << "the later name counts";
}

TEST(Tagged, KeepsItsObjectUntilTheNextOneIsWhole) {
    TypeJsonConverterSetup::Register<Shape, Circle>("Circle");
    TypeJsonConverterSetup::Register<Shape, Square>("quad");
    const JsonSerializer serializer;
    auto picture = serializer.DeserializeText<Picture>(R"({"outline":{"type":"quad","value":{}}})");
    const Shape* square = picture.Outline.Get();
    const auto read = [&](const char* json) { serializer.Populate(ParseToken(json), picture); };
    // The name is known and the class differs, so a new Circle is begun and fails on its radius.
    // The picture must not have let go of the Square by then.
    EXPECT_THROW(read(R"({"outline":{"type":"Circle","value":{"radius":"wide"}}})"), FormatException);
    EXPECT_EQ(picture.Outline.Get(), square);
    // An unknown name is an error even when the value is null; with a known name, as further
    // below, null empties the member.
    EXPECT_THROW(read(R"({"outline":{"type":"oval","value":null}})"), SerializationException);
    EXPECT_EQ(picture.Outline.Get(), square);
    read(R"({"outline":{"type":"Circle","value":null}})");
    EXPECT_FALSE(picture.Outline);
}

TEST(Tagged, IsReadAsSuchBeforeAnyClassIsRegistered) {
    // Has no VisitFields and no registered subclass, yet Tagged<Sound> must be treated as a tagged
    // value: null when empty, and a list is refused.
    struct Sound {
        virtual ~Sound() = default;
    };
    const JsonSerializer serializer;
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(Tagged<Sound>())), "null");
    EXPECT_THROW(serializer.DeserializeText<Tagged<Sound>>("[]"), JsonException);
}

TEST(Tagged, GivesAnEmptyListToClassesThatReadLists) {
    struct Polygon : Shape {
        // Starts with one corner, so an empty list afterwards proves that the converter was run.
        std::vector<int> Corners{1};
        void VisitFields(FieldVisitor&) override {}
    };
    struct PolygonConverter : JsonConverter {
        bool CanConvert(const std::type_info& type) const override { return type == typeid(Polygon); }
        // Leaves writing to the serializer; WriteJson exists because the interface asks for it.
        bool CanWrite() const override { return false; }
        void ReadJson(const JsonToken& token, void* value, const JsonSerializer&) const override {
            // Would throw if the empty list arrived here as an empty object, the way a class
            // without a converter accepts it.
            if (!token.is_array())
                throw JsonException("A polygon is a list of its corners");
            static_cast<Polygon*>(value)->Corners = token.get<std::vector<int>>();
        }
        JsonToken WriteJson(const void*, const JsonSerializer&) const override { return nullptr; }
    } const converter;
    TypeJsonConverterSetup::Register<Shape, Polygon>();
    JsonSerializer serializer;
    serializer.AddConverter(converter);
    const auto picture = serializer.DeserializeText<Picture>(R"({"outline":{"type":"Polygon","value":[]}})");
    EXPECT_TRUE(dynamic_cast<Polygon&>(*picture.Outline.Get()).Corners.empty());
}

TEST(Tagged, IsTheSameInTheJsonOfFields) {
    struct Album : EngineObject {
        Tagged<Shape> Cover;
        void VisitFields(FieldVisitor& fields) override { fields.Field("cover", Cover); }
    };
    TypeJsonConverterSetup::Register<Shape, Circle>();
    const std::string json = R"({"cover":{"type":"Circle","value":{"radius":5}}})";
    // The type here is a text that itself holds JSON: decoded once it is "Circle" with its quotes.
    // Both forms are read, but the plain one is written.
    const std::string savedBefore = R"({"cover":{"type":"\"Circle\"","value":{"radius":5}}})";
    for (const std::string& text : {json, savedBefore}) {
        Album album;
        ReadFieldJson(album, text);
        EXPECT_EQ(WriteFieldJson(album), json) << text;
    }
}

// Follows one album through CopyOf and CopyFields: the tagged Cover gets an object of its own,
// while the shared_ptr to a plain Shape goes on pointing at the same one.
TEST(Tagged, IsCopiedWithItsClass) {
    struct Album : DataAsset {
        Tagged<Shape> Cover;
        std::shared_ptr<Shape> Shared;
        void VisitFields(FieldVisitor& fields) override {
            fields.Field("cover", Cover);
            fields.Field("shared", Shared);
        }
    };
    DataAssetRegistry::Current().Add<Album>("Album");
    TypeJsonConverterSetup::Register<Shape, Circle>("a circle with a name too long to lie inside a text");
    TypeJsonConverterSetup::Register<Shape, Square>();
    auto circle = std::make_unique<Circle>();
    circle->Radius = 7;
    Album album;
    album.Cover = Tagged<Shape>(std::move(circle));
    album.Shared = std::make_shared<Square>();
    const auto copy = CopyOf(album);
    ASSERT_TRUE(dynamic_cast<Circle*>(copy->Cover.Get()));
    EXPECT_NE(copy->Cover.Get(), album.Cover.Get());
    EXPECT_EQ(dynamic_cast<Circle&>(*copy->Cover.Get()).Radius, 7);
    EXPECT_EQ(copy->Shared, album.Shared) << "nobody can copy what is no asset";

    // The copy holds a Circle by now, so CopyFields has to change the class of the held object,
    // and in the next step drop it altogether.
    album.Cover = Tagged<Shape>(std::make_unique<Square>());
    CopyFields(*copy, album, SameReferences());
    EXPECT_TRUE(dynamic_cast<Square*>(copy->Cover.Get()));
    album.Cover = {};
    CopyFields(*copy, album, SameReferences());
    EXPECT_FALSE(copy->Cover);
}

// The converter stands for Shape but makes Circles, so the JSON carries no type name. That works
// in one direction only: a Square found in the member can't be written.
TEST(FixedTypeJsonConverter, GivesAnInterfaceOneClass) {
    struct Button {
        std::shared_ptr<Shape> Area;
        void VisitFields(FieldVisitor& fields) { fields.Field("area", Area); }
    };
    const FixedTypeJsonConverter<Shape, Circle> circles;
    JsonSerializer serializer;
    serializer.AddConverter(circles);
    auto button = serializer.DeserializeText<Button>(R"({"area":{"radius":5}})");
    const Shape* area = button.Area.get();
    // An empty object names no field, so the same Circle stays with its radius of 5.
    serializer.Populate(ParseToken(R"({"area":{}})"), button);
    EXPECT_EQ(button.Area.get(), area) << "filled in place";
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(button)), R"({"area":{"radius":5}})");

    button.Area = std::make_shared<Square>();
    EXPECT_THROW(serializer.SerializeToToken(button), SerializationException);
    const Shape* square = button.Area.get();
    EXPECT_THROW(serializer.Populate(ParseToken(R"({"area":{"radius":"wide"}})"), button), FormatException);
    EXPECT_EQ(button.Area.get(), square) << "kept until the next one is whole";
    // The member holds a Square, which can't be filled as a Circle, so a new Circle replaces it.
    serializer.Populate(ParseToken(R"({"area":{}})"), button);
    EXPECT_TRUE(dynamic_cast<Circle*>(button.Area.get()));
    serializer.Populate(ParseToken(R"({"area":null})"), button);
    EXPECT_EQ(WriteToken(serializer.SerializeToToken(button)), R"({"area":null})");
}
