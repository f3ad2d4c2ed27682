#pragma once

// Named looks of an object: each state sets some values at once.
//
//     StateAnimation {
//         states: [{
//             name: "Normal"
//             values: [{ object: title, value: Position, point: 0 200 }, { object: tick, value: Active, number: 1 }]
//         }]
//     }
//
// The state outlives the object's inactive times. Switched off, the component writes nothing.

#include "engine/animation/AnimatedValue.h"
#include "engine/scene/Component.h"

#include <string>
#include <vector>

namespace Engine {

class StateAnimation : public Component {
public:
    /// Empty before the first one.
    const std::string& State() const { return _state; }
    /// At once, or as soon as the component is active. A state without a name here changes nothing.
    void SetState(std::string name);

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;

private:
    struct Setting : WrittenValue {
        Ref<SceneObject> object; // none is the component's own
        AnimatedValue value = AnimatedValue::Active;

        void VisitFields(FieldVisitor& fields);
    };
    struct Look {
        std::string name;
        std::vector<Setting> values;

        void VisitFields(FieldVisitor& fields);
    };

    void Show();

    std::vector<Look> _states;
    std::string _state;
    bool _isShown = true;
};

} // namespace Engine
