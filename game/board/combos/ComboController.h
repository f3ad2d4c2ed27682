#pragma once

// Words of the board found without a wrong one between them: praise, sparks, and extra points.

#include "game/board/Forward.h"
#include "game/board/combos/Scoring.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"
#include "engine/scene/Component.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class TravelParticleController;

/// The badge that shows what the streak is worth.
class ComboScoreController : public Component {
public:
    void Init(bool isEnabled);
    void OnCombo(int level);
    void OnComboStop(bool comboBreak);
    int MaxComboScore() const { return static_cast<int>(_scoreVisualImages.size()); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void SetVisualState(int index);

    Ref<SceneObject> _visualsContainer;
    Ref<SceneObject> _comboLabel;
    std::vector<Ref<SceneObject>> _scoreVisualImages;
    /// With the clips "combo_intro", "combo_exit" and "combo_break".
    Ref<ClipAnimation> _body;
    Ref<ClipAnimation> _newValue;
    bool _comboActive = false;
};

/// One word of praise; it destroys itself.
class ComboMessagesController : public Component {
public:
    void Animate(int level);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _messageBackground;
    Ref<Locale::LocalizedTextMesh> _messageLabel;
    std::vector<Color> _comboColors;
};

class ComboController : public Component {
public:
    Event<> OnStartComboAnimation;
    /// A combo's points have arrived.
    Event<> OnEndComboAnimation;

    void SetBoard(BaseBoardController& board);
    bool Enabled() const { return _areCombosEnabled; }
    void SetCombosEnabled(bool isEnabled);

    void ValidWords(int wordsCount);
    void ResetCombo() { StopCombo(false); }
    void BreakCombo() { StopCombo(true); }
    /// One word, which gives way to the next one and to the player's next touch.
    void Praise(int level);

    /// A feature's button may take its place for a while.
    void SetScoreShown(bool isShown) { _comboScoreController->Object().SetActive(isShown); }

    /// Points are in flight.
    bool IsAnimating() const { return _particlesInFlight > 0; }
    int MaxComboScore() const { return _comboScoreController->MaxComboScore(); }
    /// Of a `TravelPointsComboParticleController`.
    const std::shared_ptr<Template>& TravelPointsParticle() const { return _travelPointsParticle; }

    void VisitFields(FieldVisitor& fields) override;

private:
    void ComboAnimation(int travelPoints);
    void ParticleFinishAnimation(TravelParticleController& particle);
    void StopCombo(bool comboBreak);
    void StopFx();
    void HidePraise();

    Ref<ComboScoreController> _comboScoreController;
    std::shared_ptr<Template> _message;
    std::shared_ptr<Template> _travelPointsParticle;
    Ref<SceneObject> _particleOrigin;
    /// By level; the last one serves all higher levels.
    std::vector<std::shared_ptr<Template>> _fxTemplates;

    Ref<BaseBoardController> _board;
    bool _areCombosEnabled = false;
    ComboStreak _streak;
    Ref<SceneObject> _currentFx;
    Ref<SceneObject> _praise;
    int _particlesInFlight = 0;
};

} // namespace Lexmoor
