/*
 * Writes the values listed under a state's name to their objects. SetState stores the name and
 * shows it at once if the component is active, otherwise OnEnable catches up. The flag _isShown
 * links the two and starts out true, so enabling writes nothing before a state has been set.
 */
#include "engine/animation/StateAnimation.h"

#include "engine/base/Fields.h"

#include <utility>

namespace Engine {

void StateAnimation::SetState(std::string name) {
    _state = std::move(name);
    _isShown = false;
    if (IsActiveAndEnabled())
        Show();
}

void StateAnimation::OnEnable() {
    if (!_isShown)
        Show();
}

void StateAnimation::Show() {
    _isShown = true;
    for (const Look& look : _states) {
        // The search doesn't stop at a match: looks that share a name are applied in order, and
        // later settings win.
        if (look.name != _state)
            continue;
        for (const Setting& setting : look.values)
            if (const ValueAccess access = Find(setting.value, setting.object ? *setting.object : Object()))
                access.set(setting.For(setting.value));
    }
}

void StateAnimation::VisitFields(FieldVisitor& fields) {
    fields.Field("states", _states);
    fields.Operation<&StateAnimation::SetState>("SetState", this);
}

void StateAnimation::Setting::VisitFields(FieldVisitor& fields) {
    fields.Field("object", object);
    fields.Field("value", value);
    WrittenValue::VisitFields(fields);
}

void StateAnimation::Look::VisitFields(FieldVisitor& fields) {
    fields.Field("name", name);
    fields.Field("values", values);
}

} // namespace Engine
