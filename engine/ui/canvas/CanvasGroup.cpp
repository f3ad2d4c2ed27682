/*
 * Applies a group's settings in two ways: alpha and pointer blocking go to the stage walk, while
 * interactability is looked up through the parents when asked.
 */
#include "engine/ui/canvas/CanvasGroup.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/StageWalk.h"

namespace Engine {

bool CanvasGroup::IsInteractable(const SceneObject& object) {
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        const auto* group = above->Get<CanvasGroup>();
        // Disabled groups have no say; among the enabled ones a single refusal is enough, and with
        // none the answer is yes.
        if (!group || !group->IsEnabled())
            continue;
        if (!group->_isInteractable)
            return false;
    }
    return true;
}

void CanvasGroup::VisitFields(FieldVisitor& fields) {
    fields.Field("alpha", _alpha);
    fields.Field("interactable", _isInteractable);
    fields.Field("blocksRaycasts", _blocksRaycasts);
}

void CanvasGroup::Join(StageWalk& walk) { walk.Group(_alpha, _blocksRaycasts); }

} // namespace Engine
