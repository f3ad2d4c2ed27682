/*
 * Turns the fields of an object into JSON and back. GroupWriter visits the fields of one object
 * and hands each value to a Writer, which starts another GroupWriter for a nested group;
 * GroupReader and Reader mirror this. Reading changes the object in place, and a field that the
 * text doesn't have keeps its value. Object references are written as instance ids but not looked
 * up again, so fields that hold them are skipped in reading. A value that doesn't fit either ends
 * the reading or is put on a list of misfits.
 */
#include "engine/assets/FieldJson.h"

#include "engine/assets/DataAssets.h"
#include "engine/base/Fields.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

using Json = nlohmann::ordered_json;

constexpr const char* kReference = "instanceID";
constexpr const char* kClass = "$class"; // of a data asset that is written in place

/// The parts of a point, a point in space or a rectangle.
const char* NumberName(size_t index, size_t count) {
    constexpr const char* kPoint[] = {"x", "y", "z"};
    constexpr const char* kRect[] = {"x", "y", "width", "height"};
    // Four numbers are a rectangle; two or three take their names from the start of x, y, z.
    return count == 4 ? kRect[index] : kPoint[index];
}

/// Whoever walks a value calls itself for each level, so a text must not choose how many there are.
constexpr int kMaxDepth = 64;

// An id of 0 stands for no object. LeadsToObjects relies on this to tell an empty reference from
// one that is lost.
Json ReferenceTo(const EngineObject* object) { return {{kReference, object ? object->InstanceId() : 0}}; }

// Adds one member to a JSON object for each field visited. The JSON belongs to the caller and must
// outlive the writer.
class GroupWriter : public FieldVisitor {
public:
    GroupWriter(Json& group, IsWrittenApart isApart) : _group(group), _isApart(isApart) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override;
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    Json& _group;
    IsWrittenApart _isApart;
};

// Writes a single value into the place in the JSON that it was given, whatever its type.
class Writer : public FieldWriter {
public:
    Writer(Json& out, IsWrittenApart isApart) : _out(out), _isApart(isApart) {}

    void WriteBool(bool value) override { _out = value; }
    void WriteInteger(std::int64_t value) override { _out = value; }
    void WriteUnsigned(std::uint64_t value) override { _out = value; }
    void WriteNumber(double value) override { _out = value; }
    void WriteText(std::string_view value) override { _out = value; }
    // The number is written, not the name; ReadEnum takes both.
    void WriteEnum(std::int64_t value, std::string_view) override { _out = value; }
    void WriteNumbers(const float* numbers, size_t count) override {
        // Widened directly to a double, the float 0.1 would appear as 0.10000000149011612.
        for (size_t i = 0; i < count; ++i)
            _out[NumberName(i, count)] = Detail::ShortestDouble(numbers[i]);
    }
    void WriteColor(const Color& value) override {
        const auto channel = [](float part) { return Detail::ShortestDouble(part); };
        _out = {{"r", channel(value.r)}, {"g", channel(value.g)}, {"b", channel(value.b)}, {"a", channel(value.a)}};
    }
    void WriteReference(EngineObject* object) override { _out = ReferenceTo(object); }
    void WriteAsset(const std::shared_ptr<Asset>& asset) override {
        const auto data = std::dynamic_pointer_cast<DataAsset>(asset);
        const std::string_view name = data ? DataAssetRegistry::Current().NameOf(*data) : std::string_view();
        // Only a registered data asset without a name is written in place, unless the caller wants
        // it apart. For anything that is no data asset `name` is empty, so `data` is not touched
        // when it is null.
        if (name.empty() || !data->Name().empty() || (_isApart && _isApart(*data))) {
            _out = ReferenceTo(asset.get());
        } else {
            // This makes the value an object with the class as its first member, and WriteGroup
            // then adds the fields to it. ReadAsset needs the class to know what to make.
            _out[kClass] = name;
            // Must run before the fields are visited, so that they are written as it leaves them.
            data->BeforeWrite();
            WriteGroup([&](FieldVisitor& fields) { data->VisitFields(fields); });
        }
    }
    void WriteBinding(const Binding& binding) override {
        _out = {
            {"target", ReferenceTo(binding.target)}, {"operation", binding.operation}, {"argument", binding.argument}};
    }
    void WriteNull() override { _out = nullptr; }
    void WriteList(size_t count, const std::function<void(size_t, FieldWriter&)>& item) override {
        // Set first, so that an empty list is written as [] and not as null.
        _out = Json::array();
        for (size_t i = 0; i < count; ++i) {
            // The reference to the new element holds only until the next one is added, so each
            // writer lives for one round.
            Writer writer(_out.emplace_back(), _isApart);
            item(i, writer);
        }
    }
    void WriteGroup(const std::function<void(FieldVisitor&)>& visitFields) override {
        // An object that already has members, such as the class of an asset, is kept. A group
        // without fields becomes {}.
        if (_out.is_null())
            _out = Json::object();
        GroupWriter group(_out, _isApart);
        visitFields(group);
    }

private:
    Json& _out;
    IsWrittenApart _isApart;
};

void GroupWriter::VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) {
    // Looking up a new name creates the member as null, and the writer then fills it.
    Writer writer(_group[std::string(name)], _isApart);
    type.write(value, writer);
}

/// Gathers what doesn't fit, so that the rest can be read. None where it ends the reading.
using Misfits = std::vector<std::string>*;

// Fills the fields of one object from the members of a JSON object. The JSON is only referred to
// and must outlive the reader.
class GroupReader : public FieldVisitor {
public:
    GroupReader(const Json& group, std::string path, Misfits misfits)
        : _group(group), _path(std::move(path)), _misfits(misfits) {}

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) override;
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    const Json& _group;
    std::string _path;
    Misfits _misfits;
};

// Reads a single value. The path, such as "keys[2].time", serves only to name the place in
// messages.
class Reader : public FieldReader {
public:
    Reader(const Json& value, std::string path, Misfits misfits = nullptr)
        : _value(value), _path(std::move(path)), _misfits(misfits) {}

    bool ReadBool() override {
        Expect(_value.is_boolean(), "true or false");
        return _value.get<bool>();
    }
    std::int64_t ReadInteger() override {
        const double number = ReadNumber();
        // Unsigned values are tested as integers, because a double can't hold them all:
        // 9223372036854775807 would round up to 2^63 and be refused. For the others the upper
        // bound is exclusive, since 2^63 itself doesn't fit.
        const bool fits = _value.is_number_unsigned() ? std::in_range<std::int64_t>(_value.get<std::uint64_t>())
                                                      : number >= -0x1p63 && number < 0x1p63;
        // A number written as 3.0 passes as 3, while 3.5 fails. The range is tested before the
        // conversion, which would be undefined for a double that is too large.
        Expect(fits && (_value.is_number_integer() || number == std::floor(number)), "a whole number");
        return _value.get<std::int64_t>();
    }
    std::uint64_t ReadUnsigned() override {
        // Values from 2^63 upwards can be read only here, as ReadInteger refuses them.
        return _value.is_number_unsigned() ? _value.get<std::uint64_t>() : FieldReader::ReadUnsigned();
    }
    double ReadNumber() override {
        Expect(_value.is_number(), "a number");
        return _value.get<double>();
    }
    std::string ReadText() override {
        Expect(_value.is_string(), "a text");
        return _value.get<std::string>();
    }
    std::int64_t ReadEnum(std::span<const EnumEntry<std::int64_t>> members) override {
        if (_value.is_number())
            return ReadInteger();
        const std::string name = ReadText();
        for (const auto& member : members)
            if (member.name == name)
                return member.value;
        Fail("there is no '" + name + "'");
    }
    void ReadNumbers(float* numbers, size_t count) override {
        // A part that is missing leaves its number as the caller had it.
        for (size_t i = 0; i < count; ++i)
            ReadPart(NumberName(i, count), numbers[i]);
    }
    Color ReadColor() override {
        // A missing part gets the default of a new Color, not what the field held before.
        Color color;
        ReadPart("r", color.r);
        ReadPart("g", color.g);
        ReadPart("b", color.b);
        ReadPart("a", color.a);
        return color;
    }
    // References that mean something are skipped before they get here.
    EngineObject* ReadReference(const std::type_info&, bool (*)(EngineObject*)) override { return nullptr; }
    std::shared_ptr<Asset> ReadAsset(const std::type_info&) override {
        // What remains here is an empty reference or something that is no asset written in place;
        // both give none.
        if (!_value.is_object() || !_value.contains(kClass))
            return nullptr;
        const std::string name = Reader(_value[kClass], _path).ReadText();
        auto asset = DataAssetRegistry::Current().Make(name);
        Expect(asset != nullptr, "a known class");
        // The asset is new, so fields that the text leaves out have the defaults of the class.
        ReadGroup([&](FieldVisitor& fields) { asset->VisitFields(fields); });
        asset->AfterRead();
        return asset;
    }
    Binding ReadBinding() override { return {}; }
    bool IsNull() override { return _value.is_null(); }
    void ReadList(const std::function<void(FieldReader&)>& item) override {
        Expect(_value.is_array(), "a list");
        for (size_t i = 0; i < _value.size(); ++i) {
            Reader reader(_value[i], _path + "[" + std::to_string(i) + "]", _misfits);
            try {
                item(reader);
            } catch (const Exception& misfit) {
                // A faulty object in the list is noted and the reading goes on with the next item.
                // Any other faulty item ends the list, and the whole field then counts as one
                // misfit.
                if (!_misfits || !_value[i].is_object()) // among numbers the place may count
                    throw;
                _misfits->emplace_back(misfit.what());
            }
        }
    }
    void ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) override {
        Expect(_value.is_object(), "an object");
        GroupReader group(_value, _path, _misfits);
        visitFields(group);
    }
    [[noreturn]] void Fail(const std::string& message) override { throw JsonException(_path + ": " + message); }

private:
    void Expect(bool isMet, const char* what) {
        // Quotes at most 40 characters of the value, so that a large one doesn't flood the
        // message.
        if (!isMet)
            Fail(std::string("here should stand ") + what + ", not " + _value.dump().substr(0, 40));
    }
    void ReadPart(const char* name, float& number) {
        Expect(_value.is_object(), "an object");
        if (const auto part = _value.find(name); part != _value.end())
            number = static_cast<float>(Reader(*part, _path + "." + name).ReadNumber());
    }

    const Json& _value;
    std::string _path;
    Misfits _misfits;
};

/// Only an optional field takes a null, which empties it.
class NullReader : public Reader {
public:
    using Reader::Reader;
    // Reader would answer these three with an empty result and so clear the field. Failing instead
    // lets GroupReader keep the old value; the other kinds fail on a null by themselves.
    EngineObject* ReadReference(const std::type_info&, bool (*)(EngineObject*)) override { Fail("null"); }
    std::shared_ptr<Asset> ReadAsset(const std::type_info&) override { Fail("null"); }
    Binding ReadBinding() override { Fail("null"); }
};

/// A reference to an object, or a list of such: what it led to can't be found again.
bool LeadsToObjects(const Json& value) {
    // One lost reference is enough to skip the whole list, which would otherwise be read with
    // gaps.
    if (value.is_array())
        return std::ranges::any_of(value, LeadsToObjects);
    // {"instanceID": 12} is skipped and the field keeps what it has, whereas {"instanceID": 0} is
    // read and empties it.
    return value.is_object() && value.size() == 1 && value.contains(kReference) && value[kReference] != 0;
}

void GroupReader::VisitField(std::string_view name, void* value, const FieldType& type, FieldUse) {
    const auto found = _group.find(std::string(name));
    if (found == _group.end() || LeadsToObjects(*found))
        return;
    if (found->is_null()) {
        try {
            // The path can stay empty, because the message is dropped below.
            NullReader reader(*found, {});
            type.read(value, reader);
        } catch (const JsonException&) { // all others keep their value
        }
        return;
    }
    // The path grows with each level: "value" inside "keys[2]" becomes "keys[2].value".
    Reader reader(*found, _path.empty() ? std::string(name) : _path + "." + std::string(name), _misfits);
    try {
        type.read(value, reader);
    } catch (const Exception& misfit) {
        // Without a list of misfits the exception climbs through all levels to the caller. With
        // one, only this field is given up and the next is visited.
        if (!_misfits)
            throw;
        _misfits->emplace_back(misfit.what());
    }
}

void Read(EngineObject& object, std::string_view text, Misfits misfits) {
    // Called by the parser while it reads, so a text that is nested too deeply is stopped before
    // the whole tree is built.
    const auto checkDepth = [](int depth, Json::parse_event_t, const Json&) {
        if (depth > kMaxDepth)
            throw JsonException("Nested deeper than " + std::to_string(kMaxDepth) + " levels");
        return true;
    };
    // The last argument turns off exceptions for broken syntax. The result is then a discarded
    // value, which is no object and so fails the next test.
    const Json json = Json::parse(text, checkDepth, false);
    if (!json.is_object())
        throw JsonException("This is no JSON object: " + std::string(text.substr(0, 40)));
    GroupReader group(json, {}, misfits);
    object.VisitFields(group);
    // Runs only after all fields have been visited, and not at all when one of them threw.
    if (auto* asset = As<DataAsset>(&object))
        asset->AfterRead();
}

} // namespace

std::string WriteFieldJson(EngineObject& object, JsonLayout layout, IsWrittenApart isApart) {
    if (auto* asset = As<DataAsset>(&object))
        asset->BeforeWrite();
    // Starts as an object, so that one without fields gives {} and not null.
    Json json = Json::object();
    GroupWriter group(json, isApart);
    object.VisitFields(group);
    // An indent of -1 puts everything on one line. Bytes that are no valid UTF-8 are replaced,
    // where the default would be to throw.
    return json.dump(layout == JsonLayout::Indented ? 4 : -1, ' ', false, Json::error_handler_t::replace);
}

// Throws at the first value that doesn't fit. Fields visited before it have their new values by
// then.
void ReadFieldJson(EngineObject& object, std::string_view json) { Read(object, json, nullptr); }

// Only values that don't fit are gathered. A text that is broken, nested too deeply or no object
// still throws, before any field has changed.
std::vector<std::string> ReadFittingFieldJson(EngineObject& object, std::string_view json) {
    std::vector<std::string> misfits;
    Read(object, json, &misfits);
    return misfits;
}

} // namespace Engine
