/*
 * Turns one parsed value into what a field or property needs, such as a number, a colour, an
 * asset, a reference or a binding. The constructor resolves theme names in the value's parts, so
 * the reading methods work on the result. They check shape and parts and raise an error when these
 * don't fit. Lists and groups pass their contents on to further readers or a filler, all with the
 * same scope, which finds paths and gathers faults.
 */
#include "engine/assets/language/ValueReader.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/DataAssetReader.h"
#include "engine/assets/language/FieldFiller.h"
#include "engine/assets/language/Members.h"
#include "engine/assets/language/Theme.h"
#include "engine/scene/SceneObject.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <set>

namespace Engine {
namespace {

// Leaves out the quotes at both ends. An escaped n or t becomes a line end or a tab; another
// escaped character stands for itself, so two backslashes give one.
std::string Unquote(std::string_view source) {
    std::string text;
    for (size_t i = 1; i + 1 < source.size(); ++i) {
        // A backslash right before the closing quote has nothing to escape and stays in the text.
        const bool isEscape = source[i] == '\\' && i + 2 < source.size();
        const char c = isEscape ? source[++i] : source[i];
        text += !isEscape ? c : c == 'n' ? '\n' : c == 't' ? '\t' : c;
    }
    return text;
}

template <class T>
std::optional<T> ParseNumber(std::string_view word) {
    T number = 0;
    // from_chars would read the words "inf" and "nan" as a double, so the first character is
    // checked as well.
    const bool isNumber =
        !word.empty() && std::string_view("+-.0123456789").find(word.front()) != std::string_view::npos;
    const auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    // The whole word must be used up: "12px" stops at the p, and "3.5" is no integer. A number too
    // large for T comes back as an error and gives nothing either.
    return isNumber && error == std::errc() && end == word.data() + word.size() ? std::optional(number) : std::nullopt;
}

bool NeedsTheme(const Value& value) {
    return std::any_of(value.parts.begin(), value.parts.end(),
                       [](const Token& part) { return part.kind == Token::Kind::Named; });
}

} // namespace

// A path to an object may stand for one of its components. The part itself is tried first, then
// its components in order, and the first that fits wins.
EngineObject* AcceptedPart(EngineObject& part, bool (*accepts)(EngineObject*)) {
    if (accepts(&part))
        return &part;
    if (const auto* object = As<SceneObject>(&part))
        for (const auto& component : object->Components())
            if (accepts(component.get()))
                return component.get();
    return nullptr;
}

// The theme is loaded only if a part is a `$name`. _expanded must be declared before _value,
// because members are initialised in the order of declaration and _value is set from it.
ValueReader::ValueReader(const Value& value, PathScope& scope)
    : _expanded(NeedsTheme(value) ? std::optional(Theme::Current()->Expand(value)) : std::nullopt),
      _value(_expanded ? *_expanded : value), _scope(scope) {}

void ValueReader::Fail(const std::string& message) { throw FormatException(message); }

// Empty for anything but a single plain word, so callers can compare or parse the result without
// checking the shape first.
std::string_view ValueReader::Word() const {
    const bool isWord = IsPlain() && _value.parts.size() == 1 && _value.parts[0].kind == Token::Kind::Word;
    return isWord ? _value.parts[0].source : std::string_view();
}

const Token& ValueReader::OnlyPart(Token::Kind kind, const char* what) {
    if (!IsPlain() || _value.parts.size() != 1 || _value.parts[0].kind != kind)
        Fail(std::string("here should stand ") + what);
    return _value.parts[0];
}

bool ValueReader::ReadBool() {
    if (Word() != "true" && Word() != "false")
        Fail("here should stand true or false");
    return Word() == "true";
}

std::int64_t ValueReader::ReadInteger() {
    const auto number = ParseNumber<std::int64_t>(Word());
    if (!number)
        Fail("here should stand a whole number");
    return *number;
}

// Both callers check the number of parts beforehand, so the index exists.
double ValueReader::NumberAt(size_t index) {
    const auto number = ParseNumber<double>(_value.parts[index].source);
    if (!number)
        Fail("'" + std::string(_value.parts[index].source) + "' is no number");
    return *number;
}

double ValueReader::ReadNumber() {
    OnlyPart(Token::Kind::Word, "a number");
    return NumberAt(0);
}

std::string ValueReader::ReadText() { return Unquote(OnlyPart(Token::Kind::Text, "a text in \"quotes\"").source); }

std::int64_t ValueReader::ReadEnum(std::span<const EnumEntry<std::int64_t>> members) {
    const std::string_view name = OnlyPart(Token::Kind::Word, "a name").source;
    std::vector<std::string> known;
    for (const auto& member : members) {
        if (member.name == name)
            return member.value;
        known.emplace_back(member.name);
    }
    Fail("there is no '" + std::string(name) + "'" + NearestOf(name, known));
}

void ValueReader::ReadNumbers(float* numbers, size_t count) {
    const size_t least = count == 3 ? 2 : count; // the depth of a point may be left out
    if (PartCount() < least || PartCount() > count)
        Fail("here should stand " + std::to_string(least) + " numbers");
    // Numbers left out are not touched: with two of three, the last keeps what the caller put
    // there, as the z of SetScale does.
    for (size_t i = 0; i < PartCount(); ++i)
        numbers[i] = static_cast<float>(NumberAt(i));
}

Color ValueReader::ReadColor() {
    const std::string_view digits = OnlyPart(Token::Kind::Color, "a colour").source.substr(1);
    std::uint32_t bits = 0;
    const auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), bits, 16);
    if (end != digits.data() + digits.size() || (digits.size() != 6 && digits.size() != 8))
        Fail("'#" + std::string(digits) + "' is no colour: write #RRGGBB or #RRGGBBAA");
    // Six digits get full opacity: F2A33A becomes F2A33AFF. Red is then the top byte, F2, which
    // gives 242 / 255 or about 0.95.
    if (digits.size() == 6)
        bits = bits << 8 | 0xFF;
    const auto channel = [&](int shift) { return static_cast<float>(bits >> shift & 0xFF) / 255; };
    return {channel(24), channel(16), channel(8), channel(0)};
}

/// A path in quotes; before it may stand the word "template".
std::string ValueReader::AssetPath() {
    const auto& parts = _value.parts;
    const bool isNamed = IsPlain() && parts.size() == 2 && parts[0].source == "template";
    if (!IsPlain() || parts.size() != (isNamed ? 2 : 1) || parts.back().kind != Token::Kind::Text)
        Fail("here should stand a path in \"quotes\"");
    return Unquote(parts.back().source);
}

EngineObject* ValueReader::ReadReference(const std::type_info& type, bool (*accepts)(EngineObject*)) {
    if (IsNone())
        return nullptr;
    // A quoted path leads to the root of a template; a bare word is looked up in the scope.
    const bool isTemplate = IsPlain() && _value.parts.back().kind == Token::Kind::Text;
    if (!isTemplate && Word().empty())
        Fail("here should stand the path of one object");
    EngineObject* target = isTemplate ? &static_cast<Template&>(KeptAsset(typeid(Template), AssetPath())).Root()
                                      : _scope.Find(Word(), PathScope::PathKind::Part).part;
    EngineObject* part = AcceptedPart(*target, accepts);
    if (!part)
        Fail("'" + std::string(_value.parts.back().source) + "' is no " + ShortTypeName(type));
    return part;
}

/// References keep nothing alive: the asset that one leads to stays for good.
Asset& ValueReader::KeptAsset(const std::type_info& type, const std::string& path) {
    // Allocated once and never freed, so the assets outlive the destruction of other statics at
    // exit. As it is a set, a second reference to the same asset adds nothing.
    static auto& kept = *new std::set<std::shared_ptr<Asset>>;
    return **kept.insert(LoadAsset(type, path)).first;
}

std::shared_ptr<Asset> ValueReader::LoadAsset(const std::type_info& type, const std::string& path) {
    auto asset = Resources::Load(type, path);
    const AssetKind& kind = AssetKind::Of(type);
    // A path that the kind knows but that didn't load is called damaged; any other is unknown, and
    // the message offers a near one.
    if (!asset && kind.Find(path))
        Fail("'" + path + "' is damaged");
    if (!asset)
        Fail("there is no " + ShortTypeName(type) + " '" + path + "'" + NearestOf(path, kind.Paths()));
    return asset;
}

std::shared_ptr<Asset> ValueReader::ReadAsset(const std::type_info& type) {
    if (IsNone())
        return nullptr;
    // A class name in front of the group means an asset written in place. It gets the scope's
    // faults, so they are gathered with those of this value.
    if (_value.shape == Value::Shape::Group && _value.parts.size() == 1)
        return MakeDataAsset(_value.parts[0].source, _value.members, _value.line, _scope.faults);
    return LoadAsset(type, AssetPath());
}

Binding ValueReader::ReadBinding() {
    if (IsNone())
        return {};
    const auto& parts = _value.parts;
    // "panel.Close" is one word, but "events/reload".Raise makes two tokens, a text and a word
    // that begins with a point. A possible argument is therefore the second or the third part.
    const bool isOfAsset = parts.size() > 1 && parts[0].kind == Token::Kind::Text && parts[1].source.starts_with('.');
    const size_t argumentAt = isOfAsset ? 2 : 1;
    if (!IsPlain() || (parts[0].kind != Token::Kind::Word && !isOfAsset) || parts.size() > argumentAt + 1)
        Fail("here should stand an operation: panel.Close, tabs.Select 3 or \"events/reload\".Raise");
    const PathScope::Target target =
        isOfAsset
            ? PathScope::Target{&KeptAsset(typeid(DataAsset), Unquote(parts[0].source)), parts[1].source.substr(1)}
            : _scope.Find(parts[0].source, PathScope::PathKind::WithMember);
    const std::string name(target.member);
    const auto [owner, operation] = FindOperation(*target.part, name);
    if (parts.size() == argumentAt) {
        // An operation that takes a text may be bound without one and then gets an empty argument.
        // Other argument types have to be written out.
        if (operation->argument != typeid(void) && operation->argument != typeid(std::string))
            Fail("'" + name + "' needs an argument");
        return {owner, name, {}};
    }
    if (operation->argument == typeid(void))
        Fail("'" + name + "' takes no argument");
    const Token& last = parts.back();
    std::string argument = last.kind == Token::Kind::Text ? Unquote(last.source) : std::string(last.source);
    // Called without an object before the binding is returned, so an error it raises about the
    // argument counts as a fault of this value.
    operation->call(nullptr, argument);
    return {owner, name, std::move(argument)};
}

/// The operation of the part, or of the first component of the object that lists it.
std::pair<EngineObject*, const OperationType*> ValueReader::FindOperation(EngineObject& part, const std::string& name) {
    std::vector<EngineObject*> owners{&part};
    if (const auto* object = As<SceneObject>(&part))
        for (const auto& component : object->Components())
            owners.push_back(component.get());
    // Gathers the names of the owners passed over, so the suggestion may come from the part or
    // from one of its components.
    std::vector<std::string> known;
    for (EngineObject* owner : owners) {
        // Lives for one round of the loop only, which is why the result carries the operation's
        // type and not the entry found here.
        const Members members(*owner);
        if (const auto* found = FindNamed(members.operations, name))
            return {owner, found->type};
        const auto names = NamesOf(members.operations);
        known.insert(known.end(), names.begin(), names.end());
    }
    Fail("there is no operation '" + name + "'" + NearestOf(name, known));
}

void ValueReader::ReadList(const std::function<void(FieldReader&)>& item) {
    const auto read = [&](const Value& value) {
        // Each item has a collector of its own: if "[1, x, 3]" is read as numbers, x is reported,
        // while 1 and 3 still arrive.
        _scope.faults.Collect(value.line, [&] {
            ValueReader reader(value, _scope);
            item(reader);
        });
    };
    if (_value.shape == Value::Shape::List)
        std::for_each(_value.items.begin(), _value.items.end(), read);
    else
        read(_value); // one item needs no brackets
}

void ValueReader::ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) {
    // A class name before the bracket is refused, since that form means an asset.
    if (_value.shape != Value::Shape::Group || !_value.parts.empty())
        Fail("here should stand a group: { ... }");
    FieldFiller filler(_value.members, _scope);
    // Has to run before the two reports below, which rest on what the visited fields asked for.
    visitFields(filler);
    filler.ReportUnknown("the group");
    // Missing names are added as faults instead of thrown, so each one is reported and the fields
    // already read stay.
    for (const std::string& name : filler.Missing())
        _scope.faults.Add(_value.line, "the group needs '" + name + "'");
}

} // namespace Engine
