/*
 * Switches parts of a screen on or off according to the screen's state and to whether it is in
 * collection mode.
 */
#pragma once

#include "game/Forward.h"

#include "engine/base/Fields.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace Lexmoor {

/// Shows its object in some states of a screen.
template <class State>
class ShownInStates : public Component {
public:
    // Both tests must pass: with `isCollection` only `_hideInCollectionMode` counts, otherwise
    // only `_hideInRegularMode`, and the state must be listed. A part with an empty list is
    // therefore hidden in every state.
    static void UpdateAll(const SceneObject& screen, State state, bool isCollection = false) {
        // Inactive objects are searched too, else a part hidden once would not be found again to
        // be shown.
        for (ShownInStates* part : screen.GetAllInChildren<ShownInStates>(Search::WithInactive))
            part->Object().SetActive(!(isCollection ? part->_hideInCollectionMode : part->_hideInRegularMode) &&
                                     std::ranges::count(part->_activeStates, state));
    }

    void VisitFields(FieldVisitor& fields) override {
        fields.Field("activeStates", _activeStates);
        fields.Field("hideInCollectionMode", _hideInCollectionMode);
        fields.Field("hideInRegularMode", _hideInRegularMode);
    }

private:
    std::vector<State> _activeStates;
    bool _hideInCollectionMode = false;
    bool _hideInRegularMode = false;
};

} // namespace Lexmoor
