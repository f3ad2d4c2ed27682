#pragma once

#include "game/board/collectibles/Prizes.h"

namespace Lexmoor {

/// The butterfly on its tile. A copy of it flies away, since the tile's own goes with the tile.
class DailyPuzzleGoalController : public Component, public IDailyPuzzleGoalVisual {
public:
    void Appear() override;
    void StartTravel(Vector3 destination, Callback<> onComplete) override;
    /// The goal's sparkles swell and settle.
    void DoHighlightAnimation();
    // The sparkles, also those to come.
    void Show() { _fxContainer->SetActive(true); }
    void Hide() { _fxContainer->SetActive(false); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void SpawnTileParticles(const std::shared_ptr<Template>& particles, float lifetime);

    Ref<CanvasGroup> _visuals;
    Ref<SceneObject> _fxContainer;
    std::shared_ptr<Template> _travelingGoal;
    std::shared_ptr<Template> _idleFx;
    std::shared_ptr<Template> _popFx;
};

} // namespace Lexmoor
