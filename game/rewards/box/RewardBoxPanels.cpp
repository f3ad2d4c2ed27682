/*
 * Fills the panels that accompany a reward box: ticks and crosses with a growing bonus after a
 * bonus game, or a medal or place number after a tournament. ShowAnswers prepares one slot for
 * each answer at once, but queues the fills on the caller's sequence, so they appear as that
 * sequence plays. SendCoinsTo is a separate step for when the answers are done. The tournament
 * panel has no such steps and sets its whole view in one call.
 */
#include "game/rewards/box/RewardBoxPanels.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/layout/GridLayout.h"

namespace Lexmoor {
namespace {

// Shared by all the answers: five get 0.2 s each, ten get 0.1 s.
constexpr float kAnswersSeconds = 1;
constexpr float kCoinsFlightSeconds = 1.2f;
constexpr int kMedals = 3;

} // namespace

void BonusGameRewardPanel::ShowAnswers(Sequence& sequence, const std::vector<bool>& answers, std::int64_t bonusReward) {
    MakeSlots(answers.size());
    std::int64_t bonus = 0;
    for (size_t i = 0; i < answers.size(); ++i) {
        const bool isRight = answers[i];
        bonus += isRight ? bonusReward : 0;
        // The running total is captured by value, so each step shows the sum up to its own slot:
        // right, wrong, right at 50 each gives +50, +50, +100.
        sequence.Wait(kAnswersSeconds / static_cast<float>(answers.size())).Call([this, i, isRight, bonus] {
            _slots[i]->SetSprite(isRight ? _tickSprite : _crossSprite);
            _bonusText->SetText("+" + std::to_string(bonus));
        });
    }
}

// Copies the first slot, so the list must hold at least one, even for a count of zero.
void BonusGameRewardPanel::MakeSlots(size_t count) {
    const SceneObject& first = _slots.front()->Object();
    while (_slots.size() < count)
        _slots.emplace_back(first.Clone(first.Parent()).Get<Image>());
    for (size_t i = count; i < _slots.size(); ++i)
        _slots[i]->Object().SetActive(false);

    auto& grid = *Ref(first.Parent()->Get<GridLayout>());
    if (std::cmp_greater(count, grid.Columns())) { // smaller ones, in two rows
        // Rounds up, so 7 answers give 4 columns, in rows of 4 and 3.
        const int columns = static_cast<int>(count + 1) / 2;
        // The gaps come off first: a width of 460 with 4 columns and a spacing of 20 leaves 400,
        // so cells of 100.
        const float room = grid.GetTransform().Width() - grid.Spacing().x * static_cast<float>(columns - 1);
        const float size = room / static_cast<float>(columns);
        grid.SetColumns(columns);
        grid.SetCellSize({size, size});
    }
}

void BonusGameRewardPanel::SendCoinsTo(Vector3 box) {
    // The move is fast at first and the shrinking fast at the end, so the coins are still large
    // for much of the way.
    Tween::MoveTo(*_coinsTransform, box, kCoinsFlightSeconds).SetEase(Ease::OutCubic);
    Tween::ScaleTo(*_coinsTransform, 0, kCoinsFlightSeconds).SetEase(Ease::InCubic);
    _bonusLabel->SetAlpha(0);
}

void BonusGameRewardPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("slots", _slots);
    fields.Required("bonusLabel", _bonusLabel);
    fields.Required("bonusText", _bonusText);
    fields.Required("tickSprite", _tickSprite);
    fields.Required("crossSprite", _crossSprite);
    fields.Required("coinsTransform", _coinsTransform);
}

void TournamentRewardPanel::Show(const EventsRankingCellData& row) {
    // Places 1 to 3 get the medal; others, zero and below included, show the number.
    const bool hasMedal = row.Position > 0 && row.Position <= kMedals;
    _positionField->SetText(std::to_string(row.Position));
    _positionContainer->SetActive(!hasMedal);
    _positionMedal->SetSprite(row.PositionIcon);
    _positionMedal->Object().SetActive(hasMedal);
    if (_userPortrait)
        _userPortrait->SetData(row.UserData, row.PositionFrame);
    // Other places keep the text that the label already has.
    if (row.Position == 1)
        _rankText->SetTextKey("tournament_reward_winner");
}

void TournamentRewardPanel::VisitFields(FieldVisitor& fields) {
    fields.Required("rankText", _rankText);
    fields.Field("userPortrait", _userPortrait);
    fields.Required("positionContainer", _positionContainer);
    fields.Required("positionField", _positionField);
    fields.Required("positionMedal", _positionMedal);
}

} // namespace Lexmoor
