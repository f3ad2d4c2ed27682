/*
 * Keeps a list of named values and puts them in place of the `$name` parts of other values. Its
 * text is parsed once, in the constructor. Expanding copies a value and looks each name up, first
 * in this theme and then in the shared one; what is found is expanded in turn, since it may use
 * names itself.
 */
#include "engine/assets/language/Theme.h"

#include "engine/assets/AssetKinds.h"
#include "engine/base/Exception.h"

#include <algorithm>

namespace Engine {
namespace {

/// What every game has, unless its own theme says otherwise.
constexpr const char* kShared = "keystone/theme";

/// Faults in a named value are faults of the place that uses it.
void SetLine(Value& value, int line) {
    value.line = line;
    for (Value& item : value.items)
        SetLine(item, line);
    for (Statement& member : value.members) {
        member.line = line;
        SetLine(member.value, line);
    }
}

} // namespace

// The parsed values point into _text, so it is filled before parsing and must not change while the
// theme lives.
Theme::Theme(const std::string& path, std::string text) : _text(std::move(text)) {
    Faults faults(path + ".values");
    _values = ParseSyntax(_text, faults);
    for (const Statement& value : _values)
        if (value.kind != Statement::Kind::Property)
            faults.Add(value.line, "only values can stand here");
    faults.Log();
}

std::shared_ptr<const Theme> Theme::Current() {
    if (auto theme = Resources::Load<Theme>("theme"))
        return theme;
    static const auto empty = std::make_shared<const Theme>("theme", "");
    return empty;
}

const Value* Theme::FindOwn(std::string_view name) const {
    const auto found = std::ranges::find(_values, name, &Statement::name);
    return found == _values.end() ? nullptr : &found->value;
}

const Value& Theme::Find(std::string_view name) const {
    if (const Value* own = FindOwn(name))
        return *own;
    const auto shared = Resources::Load<Theme>(kShared); // stays in the cache
    if (const Value* value = shared ? shared->FindOwn(name) : nullptr)
        return *value;
    std::vector<std::string> known;
    for (const Theme* theme : {this, static_cast<const Theme*>(shared.get())})
        if (theme)
            for (const Statement& value : theme->_values)
                known.emplace_back(value.name);
    throw FormatException("the theme has no '" + std::string(name) + "'" + NearestOf(name, known));
}

Value Theme::Expand(const Value& value) const {
    Value expanded = Expand(value, 0);
    SetLine(expanded, value.line);
    return expanded;
}

Value Theme::Expand(const Value& value, int depth) const {
    // Seventeen steps from name to name count as a circle: with "a: $b" and "b: $a", the depth
    // climbs past 16 and ends here.
    if (depth > 16)
        throw FormatException("the value of '" + std::string(value.parts.front().source) + "' leads back to itself");
    // Only the parts are resolved. Names within list items wait until ReadList makes a reader for
    // each item.
    Value expanded = value;
    expanded.parts.clear();
    for (const Token& part : value.parts) {
        if (part.kind != Token::Kind::Named) {
            expanded.parts.push_back(part);
            continue;
        }
        Value named = Expand(Find(part.source.substr(1)), depth + 1);
        // A name on its own may bring in a whole list or group. Next to other parts it must be
        // plain: with "gap: 24", "$gap $gap" becomes "24 24".
        if (value.parts.size() == 1 && value.shape == Value::Shape::Plain)
            return named;
        if (named.shape != Value::Shape::Plain)
            throw FormatException("'" + std::string(part.source) + "' must stand alone");
        expanded.parts.insert(expanded.parts.end(), named.parts.begin(), named.parts.end());
    }
    return expanded;
}

} // namespace Engine
