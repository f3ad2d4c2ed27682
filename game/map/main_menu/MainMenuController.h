#pragma once

// A title screen in front of the map, "MainMenu". The game as it ships starts on the map and does without it.

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

class MainMenuController : public Component, public IStableForTutorialVerifierComponent, public ITitleScreen {
public:
    Lexmoor::PopupPool PopupPool;

    /// To the map, or in fast play to the next level.
    void Play();
    void OpenDailyPuzzle();
    void PlayAfterUserAgreementPopup();
    void TryPlayGdprBonusGame();

    /// Whether the menu has been shown at least once.
    bool Loaded() const { return _loaded; }
    std::shared_ptr<Texture> Background() const override;
    bool IsStableForTutorial() const override { return PopupPool.NoActivePopups(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnUpdate() override;

private:
    void OnShown();
    bool IsOnTop() const;
    void UpdateButtonState();
    Routine PlayWhenOnTop();

    Ref<SceneObject> _noLoginSignal;
    Ref<RawImage> _background;
    Ref<SceneObject> _dailyStateNotConnected;
    Ref<SceneObject> _dailyButton;

    bool _loaded = false;
};

} // namespace Lexmoor
