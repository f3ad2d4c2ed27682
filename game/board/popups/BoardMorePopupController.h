/*
 * Holds the scene references and click handlers of the board's menu, which can be opened through
 * either the popup base class or the IBoardMorePopup interface.
 */
#pragma once

#include "game/hud/TopBarView.h"
#include "game/ui/popups/PopupBehaviours.h"

namespace Lexmoor {

/// The board's menu: home, the words' definitions, achievements, settings.
class BoardMorePopupController : public InOutAnimatedPopupController, public IBoardMorePopup {
public:
    void Init(SceneObject* fromTransform, SceneObject* toTransform) override;
    // The anchor becomes the transform to start from, with no target, so both ways of opening
    // share one set-up.
    void Init(SceneObject& anchor) override { Init(&anchor, nullptr); }

    void OnHomeButtonClick();
    void OnDictionaryButtonClick();
    void OnAchievementsButtonClick();
    void OnSettingsButtonClick();

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateAchievementsButton();

    Ref<SceneObject> _home;
    Ref<SceneObject> _dictionaryContainer;
    Ref<SceneObject> _dictionaryBadge;
    Ref<SceneObject> _achievementsContainer;
    Ref<SceneObject> _achievementsBadge;
    Ref<Text> _achievementsBadgeNumber;
};

} // namespace Lexmoor
