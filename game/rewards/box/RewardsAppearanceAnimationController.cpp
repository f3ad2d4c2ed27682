#include "game/rewards/box/RewardsAppearanceAnimationController.h"

#include "game/contracts/store/VanityShop.h"
#include "game/cosmetics/VanityManager.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/core/collections/ListExtensions.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

// The length of one flight: 0.2 s to rise, 0.3 s to rest and 0.3 s to settle. The next reward
// starts when this time is over, so the three must keep adding up to it.
constexpr float kDurationFull = 0.8f;
constexpr float kDurationShowAnimation = 0.2f;
constexpr float kDelayDestinationAnimation = 0.3f;
constexpr float kDurationDestinationAnimation = 0.3f;
constexpr float kDurationWidgetAppearance = 0.4f;
constexpr float kScaleShowWidget = 2.5f;
constexpr float kScaleFinalWidget = 1.5f;
constexpr float kScaleFinalWidgetMax = 2.25f;
constexpr float kScaleMod = 3;
constexpr Vector2 kGridDist{240, 100};
constexpr float kExtraDistY = -100;
constexpr float kInitialMoveUp = 200;
constexpr float kFinalMoveDownY = 100;

constexpr Color kWhiteCount{1, 1, 1, 1};
constexpr Color kGreenCount{0, 1, 0, 1};

} // namespace

// Gives column and row, two cells to a row, where a piece takes up two rows in height. With 1
// piece among 4 rewards and no empty rows, the piece lands at (0.5, 0.5), the next two at (0, 2.5)
// and (1, 2.5), and the last at (0.5, 3.5).
Vector2 RewardsGrid::CellOf(int index) const {
    const bool isPiece = index < Pieces;
    // After an odd number of pieces one place is left out, so that the other rewards begin a new
    // row.
    const int place = isPiece ? index : index + Pieces % 2;
    // The last of its kind, with no neighbour on the right, goes to the middle.
    const bool isAlone = place % 2 == 0 && index == (isPiece ? Pieces : Count) - 1;
    // Pieces advance two rows at a time. The others start below them: with 3 pieces, index 3 has
    // place 4 and row 2 + 2 = 4, right after rows 0 to 3.
    const int row = isPiece ? place / 2 * 2 : (Pieces + 1) / 2 + place / 2;
    return {isAlone ? 0.5f : static_cast<float>(place % 2),
            static_cast<float>(row) + (Pieces > 0 ? 0.5f : 0) + EmptyRows};
}

Vector2 RewardsGrid::PositionOf(int index) const {
    const Vector2 cell = CellOf(index);
    // Columns end up at -120, 0 or 120. Row 0 lies at -50 and row 1 at -150; a reward on its own
    // goes 100 lower.
    return {(cell.x - 0.5f) * kGridDist.x,
            (0.5f - cell.y) * kGridDist.y - kFinalMoveDownY + (Count <= 1 ? kExtraDistY : 0)};
}

float RewardsGrid::ScaleOf(int index) const {
    // The step is 0.25, so one reward gets 2, two get 1.75, and three or more stay at 1.5. Pieces
    // get double that.
    const float step = (kScaleFinalWidgetMax - kScaleFinalWidget) / kScaleMod;
    return std::max(kScaleFinalWidget, kScaleFinalWidgetMax - step * static_cast<float>(Count)) *
           (index < Pieces ? 2 : 1);
}

void RewardsAppearanceAnimationController::Initialize(const RewardsAnimationConfig& config, Callback<> onCompleted) {
    // Starts the grid anew, so it must come before OrderRewards counts the pieces. Count later
    // bounds the index into _resourcesWidgets, so RewardCount must not exceed the widgets made
    // below.
    _grid = {.Count = config.RewardCount(), .EmptyRows = EmptyRows};
    if (config.ResourcesToGive)
        OrderRewards(*config.ResourcesToGive);

    for (int index = 0; const auto& reward : _orderedRewards) {
        if (index < _grid.Pieces) {
            AddWidget(*_barResourceWidgetTemplate).GetTransform().SetLocalScale(2);
            // The balance already includes the reward, so the bar starts without it: with 12 owned
            // after a gain of 5 it starts at 7, and counts to 12 when revealed.
            SetUpBar(index, Owned(index) - reward.Amount);
        } else {
            AddWidget(*_resourceWidgetTemplate).Setup(reward);
        }
        ++index;
    }
    for (const FakeReward& fake : config.FakeRewards)
        AddWidget(fake.UseMask ? *_fakeResourceWidgetTemplate : *_namedResourceWidgetTemplate)
            .Setup(fake.Image, Locale::LocalizeTextKey(fake.Tid).Localize(), fake.IsImageFromResources);

    for (int index = 0; index < _grid.Count; ++index)
        Animate(index);
    // Ends together with the last flight: three rewards take 2.4 s. It is kept with the flights,
    // so Skip cancels this call as well.
    _sequences.push_back(Sequence(this)
                             .SetId("RewardsAnimationAppearance::MoveResourcesContainerDownDelay")
                             .Wait(static_cast<float>(_grid.Count) * kDurationFull)
                             .Call([onCompleted] { onCompleted(); }));
}

void RewardsAppearanceAnimationController::OrderRewards(const ResourcePool& pool) {
    for (const auto& entry : pool) {
        const bool isPiece = LXResourcesUtils::ResourceNameToType(entry.Name) == ResourceType::VANITY_ITEM_PIECE;
        // Putting pieces in front reverses their order, while the others keep theirs: A, p1, B, p2
        // becomes p2, p1, A, B.
        _orderedRewards.insert(isPiece ? _orderedRewards.begin() : _orderedRewards.end(), entry);
        _grid.Pieces += isPiece;
    }
}

SimpleResourceWidget& RewardsAppearanceAnimationController::AddWidget(const SimpleResourceWidget& original) {
    // The copy stays hidden at the start position until Reveal or Place switches it on.
    SceneObject& copy = original.Object().Clone(_widgetsContainer);
    copy.SetActive(false);
    copy.GetTransform().SetLocalPosition(StartPosition());
    return *_resourcesWidgets.emplace_back(copy.Get<SimpleResourceWidget>());
}

void RewardsAppearanceAnimationController::SetUpBar(int index, std::int64_t amount) {
    const std::string& piece = _orderedRewards[index].Name;
    const auto item = Service<VanityManager>().GetVanityItemByPieceId(piece);
    // Without a matching item the bar gets a target of 0.
    _resourcesWidgets[index]->Setup(ResourceType::VANITY_ITEM_PIECE, piece, amount, SimpleResourceWidget::Format::Bar,
                                    false, item ? item->UnlockIntValue() : 0);
}

void RewardsAppearanceAnimationController::Animate(int index) {
    SceneObject& widget = _resourcesWidgets[index]->Object();
    const float large = kScaleShowWidget * (index < _grid.Pieces ? 2 : 1);
    const float final = _grid.ScaleOf(index);
    Sequence flight(this);
    // All flights are built at once and differ in their first wait: index 2 starts after 1.6 s.
    flight.SetId("RewardsAnimationAppearance::ResourceWidgetAnimation")
        .Wait(static_cast<float>(index) * kDurationFull)
        .Call([this, index] { Reveal(index); })
        .Append(Tween::MoveLocalYTo(widget, kInitialMoveUp, kDurationShowAnimation).SetRelative())
        .Join(Tween::ScaleTo(widget, {large, large, 1}, kDurationShowAnimation))
        .Wait(kDelayDestinationAnimation)
        .Append(Tween::MoveLocalTo(widget, FinalPosition(index), kDurationShowAnimation))
        .Join(Tween::ScaleTo(widget, {final, final, 1}, kDurationDestinationAnimation));

    // The first widget of a row, on the left or in the middle, scrolls for the whole row. The
    // target counts from where the container stands now, before any flight has moved it: with 3
    // visible rows, row 4 moves it up by 100 and row 5 by 200 in all.
    if (const Vector2 cell = _grid.CellOf(index); cell.x <= 0.5f && cell.y > VisibleRows) {
        const float y = _widgetsContainer->GetTransform().LocalPosition().y + (cell.y - VisibleRows) * kGridDist.y;
        flight.Join(Tween::MoveLocalYTo(*_widgetsContainer, y, kDurationDestinationAnimation));
    }
    _sequences.push_back(flight);
}

void RewardsAppearanceAnimationController::Reveal(int index) {
    Audio::Play(NextRevealSound());
    SceneObject& widget = _resourcesWidgets[index]->Object();
    widget.GetTransform().SetLocalPosition(StartPosition()); // the grid may have scrolled
    widget.SetActive(true);
    CountPiecesUp(index);
}

// Counts up to the current balance; rewards without a bar are left alone.
void RewardsAppearanceAnimationController::CountPiecesUp(int index) {
    if (index < _grid.Pieces)
        _resourcesWidgets[index]->UpdateAmountAnimated(Owned(index), kWhiteCount);
}

void RewardsAppearanceAnimationController::Skip() {
    // The list is emptied and its tweens killed before anything is placed, as a running flight
    // would move the widgets away again. The completion call dies with them, so the caller has to
    // go on by itself.
    for (const Tween& sequence : std::exchange(_sequences, {}))
        sequence.Kill();
    for (int index = 0; index < _grid.Count; ++index) {
        Place(index);
        // Needed for widgets not revealed yet, whose bars still show the amount before the reward.
        CountPiecesUp(index);
    }
}

void RewardsAppearanceAnimationController::Place(int index) {
    SceneObject& widget = _resourcesWidgets[index]->Object();
    widget.SetActive(true);
    widget.GetTransform().SetLocalPosition(FinalPosition(index));
    widget.GetTransform().SetLocalScale(_grid.ScaleOf(index));
}

// Adds what the second reward brings and counts the amounts up in green, one after another, 0.4 s
// apart.
void RewardsAppearanceAnimationController::DoubleRewardsView(const ResourcePool& second, Callback<> onCompleted) {
    const int before = _grid.Count;
    for (const auto& entry : second)
        if (!std::ranges::count(_orderedRewards, entry.Name, &ResourcePool::Entry::Name)) {
            // A reward of a new kind gets its widget at the end and shows its amount right away.
            // It is not put into _orderedRewards, so the counting below passes it by.
            AddWidget(*_resourceWidgetTemplate).Setup(entry);
            ++_grid.Count;
        }
    // A larger Count changes sizes and cells for the old widgets too: going from one to two
    // shrinks the first from 2 to 1.75 and moves it off the middle.
    for (int index = 0; _grid.Count > before && index < _grid.Count; ++index)
        Place(index);

    Sequence counting(this);
    // The extra amount is read while the sequence is built, so the second pool need not outlive
    // this call.
    for (int index = 0; index < std::ssize(_orderedRewards); ++index)
        counting
            .Call([this, index, more = second[_orderedRewards[index].Name]] {
                // A bar shows the whole balance, which is read when the step runs; other widgets
                // show what this box gave, so 10 and 10 more make 20.
                const std::int64_t amount = index < _grid.Pieces ? Owned(index) : _orderedRewards[index].Amount + more;
                _resourcesWidgets[index]->UpdateAmountAnimated(amount, kGreenCount);
                Audio::Play("sfx_reward_box_double_up");
            })
            .Wait(kDurationWidgetAppearance);
    counting.Call([onCompleted] { onCompleted(); });
}

// Opens at most one popup for each call and returns true if it did; onEnd then runs when that
// popup ends. False means that no piece is left to look at.
bool RewardsAppearanceAnimationController::CheckUnlockPopups(Callback<> onEnd) {
    auto& cosmetics = Service<VanityManager>();
    while (_unlockPopupIdx < _grid.Pieces) {
        // Moves on before the popup opens, so the call that follows from onEnd goes on with the
        // next piece and does not show this one twice.
        const int index = _unlockPopupIdx++;
        const auto item = cosmetics.GetVanityItemByPieceId(_orderedRewards[index].Name);
        // Passes over pieces without an item, items not unlocked by pieces, those unlocked
        // already, and those with too few pieces.
        if (!item || item->UnlockType != VanityItem::UnlockTypes::UnlockByPieces || cosmetics.IsUnlocked(item.get()) ||
            Owned(index) < item->UnlockIntValue())
            continue;
        // With the video setting on, nothing is bought here, but the popup is shown all the same.
        if (!cosmetics.Config.WatchVideoToUnlockByPieces()) {
            cosmetics.Purchase(*item, "RewardsAppearanceAnimationController");
            // Keeps the bar full while the popup is up; its end puts the current balance back.
            SetUpBar(index, item->UnlockIntValue());
        }
        Service<IVanityItemUnlockPopup>().Show(item, _resourcesWidgets[index]->Object(),
                                               Bind(this, [this, index, onEnd] {
                                                   SetUpBar(index, Owned(index));
                                                   onEnd();
                                               }));
        return true;
    }
    return false;
}

// Turns the world position of the start point into the container's own space, so the result
// changes when the container scrolls.
Vector3 RewardsAppearanceAnimationController::StartPosition() const {
    return _widgetsContainer->GetTransform().ToLocal(_startPosition->GetTransform().Position());
}

Vector3 RewardsAppearanceAnimationController::FinalPosition(int index) const {
    const Vector2 place = _grid.PositionOf(index);
    // Text from right to left mirrors the columns, so -120 becomes 120; the rows stay.
    return {StartPosition().x + (Locale::TextLabelExtensions::IsRightToLeft() ? -place.x : place.x), place.y, 0};
}

std::string RewardsAppearanceAnimationController::NextRevealSound() {
    // Draws from a shuffled set and refills it when empty, so six reveals in a row from a fresh
    // set use six different sounds.
    if (_revealSoundsIds.empty()) {
        _revealSoundsIds = {"sfx_reward_box_reward_reveal_01", "sfx_reward_box_reward_reveal_02",
                            "sfx_reward_box_reward_reveal_03", "sfx_reward_box_reward_reveal_04",
                            "sfx_reward_box_reward_reveal_05", "sfx_reward_box_reward_reveal_06"};
        Collections::Shuffle(_revealSoundsIds);
    }
    std::string sound = std::move(_revealSoundsIds.back());
    _revealSoundsIds.pop_back();
    return sound;
}

// Reads the balance anew at each call, so the bars follow purchases and doubled rewards.
std::int64_t RewardsAppearanceAnimationController::Owned(int index) const {
    return Service<IPlayerResources>().Resources()[_orderedRewards[index].Name];
}

void RewardsAppearanceAnimationController::VisitFields(FieldVisitor& fields) {
    fields.Required("resourceWidgetTemplate", _resourceWidgetTemplate);
    fields.Required("namedResourceWidgetTemplate", _namedResourceWidgetTemplate);
    fields.Required("fakeResourceWidgetTemplate", _fakeResourceWidgetTemplate);
    fields.Required("barResourceWidgetTemplate", _barResourceWidgetTemplate);
    fields.Required("startPosition", _startPosition);
    fields.Required("widgetsContainer", _widgetsContainer);
    fields.Field("visibleRows", VisibleRows);
}

} // namespace Lexmoor
