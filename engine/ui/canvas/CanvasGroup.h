#pragma once

// Fades, and switches off, an object with everything below it.

#include "engine/ui/canvas/CanvasPart.h"

namespace Engine {

class CanvasGroup : public CanvasPart {
public:
    /// Whether the groups on the object and above let its controls work.
    static bool IsInteractable(const SceneObject& object);

    /// Multiplied down the tree. What is fully faded takes no pointer events.
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha) { Set(_alpha, alpha); }
    /// Off: the controls below do nothing. They look as before, since every screen on the move is switched off.
    bool Interactable() const { return _isInteractable; }
    void SetInteractable(bool isInteractable) { _isInteractable = isInteractable; }
    /// Off: the pointer goes through to what lies behind.
    void SetBlocksRaycasts(bool blocks) { Set(_blocksRaycasts, blocks); }

    void VisitFields(FieldVisitor& fields) override;
    void Join(StageWalk& walk) override;

private:
    float _alpha = 1;
    bool _isInteractable = true;
    bool _blocksRaycasts = true;
};

} // namespace Engine
