/*
 * Writes reference pages by running an object's own VisitFields with a visitor that prints instead
 * of loading. For each field, Describer first has the value written into a DefaultWriter to get
 * the default, then has the field read from a ShapeReader, which notes what kind of value is asked
 * for and answers with a placeholder. Groups nest a further Describer inside the reader. Since
 * reading overwrites fields, the object is of no use for its defaults afterwards.
 */
#include "engine/assets/language/Describe.h"

#include "engine/assets/DataAssets.h"
#include "engine/base/ColorText.h"
#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace Engine {
namespace {

/// Writes a value the way a template would give it; empty for what says nothing.
class DefaultWriter : public FieldWriter {
public:
    std::string text;

    void WriteBool(bool value) override { text = value ? "true" : "false"; }
    void WriteInteger(std::int64_t value) override { text = std::to_string(value); }
    void WriteNumber(double value) override { Add(value); }
    void WriteText(std::string_view value) override { text = value.empty() ? "" : "\"" + std::string(value) + "\""; }
    void WriteEnum(std::int64_t, std::string_view name) override { text = name; }
    // Numbers are joined by spaces: 1, 0.5 and 2 become "1 0.5 2".
    void WriteNumbers(const float* numbers, size_t count) override {
        for (size_t i = 0; i < count; ++i)
            Add(Detail::ShortestDouble(numbers[i]));
    }
    void WriteColor(const Color& value) override { text = ColorText(value); }
    // References, assets, bindings, lists and groups leave the text empty, so no default is
    // printed for them.
    void WriteReference(EngineObject*) override {}
    void WriteAsset(const std::shared_ptr<Asset>&) override {}
    void WriteBinding(const Binding&) override {}
    void WriteList(size_t, const std::function<void(size_t, FieldWriter&)>&) override {}
    void WriteGroup(const std::function<void(FieldVisitor&)>&) override {}

private:
    void Add(double number) {
        std::ostringstream out;
        out << (text.empty() ? "" : " ") << number;
        text += out.str();
    }
};

// Prints one line per field or operation, indented by four spaces per level: 4 * (0 + 1) = 4 at
// the top, 8 inside a group.
class Describer : public FieldVisitor {
public:
    /// `around` are the types of the groups that this one stands in.
    Describer(std::string& out, std::vector<const FieldType*> around)
        : _out(out), _around(std::move(around)), _indent(4 * (_around.size() + 1), ' ') {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) override;
    void VisitOperation(std::string_view name, EngineObject*, const OperationType& type) override {
        const bool takesNone = type.argument == typeid(void);
        _out += _indent + std::string(name) + "(" + (takesNone ? "" : ShortTypeName(type.argument)) + ")\n";
    }

private:
    std::string& _out;
    std::vector<const FieldType*> _around;
    // Computed from `_around`, so it must stay declared after it: members are initialised in the
    // order of declaration.
    std::string _indent;
};

/// Learns what a field takes from what it asks for.
class ShapeReader : public FieldReader {
public:
    explicit ShapeReader(std::vector<const FieldType*> around) : _around(std::move(around)) {}

    std::string shape;
    std::string members; // of a group, on lines of their own

    bool ReadBool() override { return Is("true or false", false); }
    std::int64_t ReadInteger() override { return Is("whole number", 0); }
    double ReadNumber() override { return Is("number", 0.0); }
    std::string ReadText() override { return Is("text", std::string()); }
    // Joins the names as "A | B", relying on an empty shape at the start. The first entry's value
    // is returned because the field needs one that belongs to the enumeration.
    std::int64_t ReadEnum(std::span<const EnumEntry<std::int64_t>> entries) override {
        for (const auto& entry : entries)
            shape.append(shape.empty() ? "" : " | ").append(entry.name);
        return entries.empty() ? 0 : entries.front().value;
    }
    void ReadNumbers(float*, size_t count) override { shape = std::to_string(count) + " numbers"; }
    Color ReadColor() override { return Is("colour", Color()); }
    EngineObject* ReadReference(const std::type_info& type, bool (*)(EngineObject*)) override {
        return Is("path of " + ShortTypeName(type), nullptr);
    }
    std::shared_ptr<Asset> ReadAsset(const std::type_info& type) override { return Is(ShortTypeName(type), nullptr); }
    Binding ReadBinding() override { return Is("operation", Binding()); }
    // Reading a single item with this same reader leaves the item's shape behind, which then gets
    // its prefix: "number" becomes "list of number", and a list of those "list of list of number".
    void ReadList(const std::function<void(FieldReader&)>& item) override {
        item(*this);
        shape = "list of " + shape;
    }
    void ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) override {
        shape = "group";
        // `_around` ends with the type of the field being read, since VisitField pushes it before
        // reading. If a list type V holds items with a V field, the outer one counts 1 and prints
        // its members; the inner one sees V twice and stops. Without this the descent would never
        // end.
        if (std::count(_around.begin(), _around.end(), _around.back()) > 1)
            return; // a group in itself: its members stand above
        Describer describer(members, _around);
        visitFields(describer);
    }
    [[noreturn]] void Fail(const std::string& message) override { throw FormatException(message); }

private:
    // Notes the shape and returns a harmless placeholder for the field to take.
    template <class T>
    T Is(std::string what, T value) {
        shape = std::move(what);
        return value;
    }

    std::vector<const FieldType*> _around;
};

void Describer::VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) {
    // Writing has to come before reading, which replaces the field's value with a placeholder and
    // would lose the default.
    DefaultWriter standard;
    type.write(value, standard);
    auto around = _around;
    around.push_back(&type);
    ShapeReader reader(std::move(around));
    type.read(value, reader);
    _out += _indent + std::string(name) + ": " + reader.shape;
    // A required field shows no default, since a template has to give the value anyway. An
    // optional truth value that starts as true ends in ": true or false = true".
    if (use == FieldUse::Required)
        _out += " (required)";
    else if (!standard.text.empty())
        _out += " = " + standard.text;
    // Members already carry their deeper indent and line ends, so they follow directly below their
    // group's line.
    _out += "\n" + reader.members;
}

} // namespace

std::string Describe(std::string_view name, EngineObject& object) {
    std::string out = std::string(name) + "\n";
    Describer describer(out, {});
    object.VisitFields(describer);
    return out;
}

std::string DescribeClasses(const std::string& name) {
    std::string out;
    const auto add = [&](const std::string& className, EngineObject& object) {
        // An empty name matches every class. The line break goes only between pages, so a single
        // page starts without a blank line.
        if (name.empty() || name == className)
            out += (out.empty() ? "" : "\n") + Describe(className, object);
    };
    const auto& components = ComponentRegistry::Current();
    // The detached object is a temporary that lives until `add` returns, so the component must not
    // be kept beyond that call.
    for (const std::string& className : components.Names())
        add(className, SceneObject::CreateDetached({})->Add(*components.Find(className)));
    const auto& assets = DataAssetRegistry::Current();
    for (const std::string& className : assets.Names())
        add(className, *assets.Make(className));
    return out;
}

} // namespace Engine
