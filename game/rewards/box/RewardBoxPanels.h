#pragma once

// What stands above the closed box after a bonus game, and after a tournament.

#include "game/contracts/events/Rankings.h"
#include "game/ui/Forward.h"

#include "engine/animation/Sequence.h"
#include "engine/scene/Component.h"

namespace Lexmoor {

class BonusGameRewardPanel : public Component {
public:
    /// Adds to the sequence: the slots fill, and each right answer adds `bonusReward`.
    void ShowAnswers(Sequence& sequence, const std::vector<bool>& answers, std::int64_t bonusReward);
    void SendCoinsTo(Vector3 box);

    void VisitFields(FieldVisitor& fields) override;

private:
    void MakeSlots(size_t count);

    std::vector<Ref<Image>> _slots;
    Ref<Text> _bonusLabel;
    Ref<Text> _bonusText;
    std::shared_ptr<Sprite> _tickSprite;
    std::shared_ptr<Sprite> _crossSprite;
    Ref<SceneObject> _coinsTransform;
};

class TournamentRewardPanel : public Component {
public:
    void Show(const EventsRankingCellData& row);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _rankText;
    Ref<IRankingsPortrait> _userPortrait;
    Ref<SceneObject> _positionContainer;
    Ref<Text> _positionField;
    Ref<Image> _positionMedal;
};

} // namespace Lexmoor
