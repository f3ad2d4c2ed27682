/*
 * Flies one firefly along the tiles of its word and then off the board. DoBooster starts TakeOff,
 * which waits for the figure and for the firefly's turn, and BoosterAnimation then lines up the
 * whole flight, with a call at each tile. The first hidden letter it meets is revealed, and the
 * tiles after that one are offered the reward. The firefly is consumed once per flight, at that
 * letter or, if it met none, when it flies away.
 */
#include "game/board/firefly/FireflyController.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/firefly/FireflyManager.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/events/EventSkins.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/core/utils/RandomUtils.h"
#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/base/Random.h"
#include "engine/ui/effects/ParticleEmitter.h"

namespace Lexmoor {
namespace {

// Also the gap between two take-offs, so the next firefly leaves as the one before reaches its
// first tile. A word of five tiles takes 0.8 + 4 * 0.3 = 2 s up to its last tile.
constexpr float kFirstLeg = 0.8f;
constexpr float kLaterLeg = 0.3f;
constexpr float kLastLeg = 1.2f;
/// For a figure that has to be downloaded. The board takes no input meanwhile.
constexpr double kPatience = 3;
constexpr Vector3 kLookingRight{-1, 1, 1};

using Sounds = std::array<const char*, 3>;
constexpr Sounds FireflySoundsIds{"sfx_firefly_01", "sfx_firefly_02", "sfx_firefly_03"};
constexpr Sounds ChimesSoundsIds{"sfx_chimes_01", "sfx_chimes_02", "sfx_chimes_03"};

void PlayAny(const Sounds& sounds) { Audio::Play(Random::Shared().Pick(sounds)); }

void SpawnReward(Tile& tile, const AttrDic& reward) {
    // Checked again here, because this may run well after LeaveReward, when an old collectible has
    // finished its collection and the letter may have been revealed.
    if (!tile.IsHidden() || tile.HasCollectible())
        return;
    tile.SpawnCollectible(std::make_shared<ResourceCollectibleModel>(reward, tile.BoardPosition()));
    Tween::ScaleTo(tile.Collectible(), 1, 0.25f).From(Vector3()).SetEase(Ease::OutBack);
    Audio::Play("sfx_squirrel_coin");
    // The drop may come after the save at the end of the flight, so it saves for itself.
    tile.Board().UpdateSavedLevelData();
}

/// What lies there is collected first.
void LeaveReward(Tile& tile, const AttrDic& reward) {
    if (tile.IsLetterRevealed() || FireflyManager::TileHasCollectibleToIgnore(tile))
        return;
    const Callback<> drop = tile.Board().Gains().Owe(Bind(&tile, [&tile, reward] { SpawnReward(tile, reward); }));
    // Read before the collection, which may take the collectible off the tile.
    const CollectibleType kind = tile.GetCollectibleType();
    const bool takesItsTime = kind == CollectibleType::RESOURCE || kind == CollectibleType::BAG;
    // A RESOURCE or BAG still occupies the tile while it is collected, and SpawnReward refuses an
    // occupied tile. The handler is added before the collection starts, so that its end cannot be
    // missed.
    if (takesItsTime)
        tile.Collectible()->CollectionFinished.Add([drop](Tile&) { drop(); });
    tile.CollectCollectible();
    if (!takesItsTime)
        drop();
}

} // namespace

std::shared_ptr<Template> FireflyController::LoadTemplate() { return Resources::Require<Template>("Firefly"); }

// Reached from OnStart, DoBooster or InitAsResourceAnimation, whichever comes first; the later
// calls do nothing, so the figure is loaded once.
void FireflyController::InitialState() {
    if (std::exchange(_isPrepared, true))
        return;
    SkeletalLoader& loader = *_animation->Get<SkeletalLoader>();
    const IEventsSkinsModel& skins = Service<IEventsSkinsModel>();
    // A failure counts as ready too, or every flight would sit out the full kPatience for a figure
    // that does not come.
    loader.Failed.Add(Bind(this, [this] { _isReady = true; }));
    loader.LoadAsset(*skins.CurrentSkinData().FireflyAssetData, *skins.DefaultSkinData().FireflyAssetData);
    _animation->SetOnSkeletalAnimationReady(Bind(this, [this] {
        _isReady = true;
        _animation->Play("Firefly::Idle").DoAnimation("idle", true);
    }));
}

void FireflyController::DoBooster(BaseBoardController& board, const WordData& word, int order, Vector3 start,
                                  AttrDic reward) {
    // Does not rely on OnStart having run, since the object is switched off right after.
    InitialState();
    Object().SetActive(false);
    _board = &board;
    _tiles = board.GetWordTiles(word);
    _direction = word.Direction;
    _reward = std::move(reward);
    _routines.Start(TakeOff(order, start));
}

// The two waits add up: the firefly with order 2 leaves 2 * 0.8 = 1.6 s after its figure is ready,
// or after the 3 s of patience have run out.
Routine FireflyController::TakeOff(int order, Vector3 start) {
    const double deadline = Clock::Current().Time() + kPatience;
    co_await Until([this, deadline] { return _isReady || Clock::Current().Time() >= deadline; });
    co_await Seconds(static_cast<float>(order) * kFirstLeg);
    // The launch may have been ended during the waits, which destroys the children of the
    // fireflies' container.
    if (IsDying())
        co_return;
    // Placed before it is shown, so that it does not flash up where it was created.
    GetTransform().SetPosition(start);
    Object().SetActive(true);
    _idleParticles = TransformFxExtension::InstantiateFx(_fxContainer, _idleFx);
    _animation->Play("Firefly::Fly").DoAnimation("fly", true);
    PlayAny(FireflySoundsIds);
    BoosterAnimation(order);
}

void FireflyController::BoosterAnimation(int order) {
    Sequence flight(this);
    for (const Ref<Tile>& tile : _tiles) {
        const bool isFirst = tile == _tiles.front();
        flight
            .Append(Tween::MoveTo(this, tile->Center(), isFirst ? kFirstLeg : kLaterLeg)
                        .SetEase(isFirst ? Ease::OutExpo : Ease::InOutExpo))
            .Call([this, tile] {
                // Turned on arrival and not before, so the figure keeps its usual side on the way
                // to the word. At later tiles this changes nothing.
                if (_direction == WordData::WordDirection::HORIZONTAL)
                    _animation->GetTransform().SetLocalScale(kLookingRight);
                // The tile may be gone by the time the firefly gets there.
                if (tile)
                    OnTilePowerUp(*tile);
            });
    }
    // Completion comes 1.2 + 1 = 2.2 s after the last tile, and for the last firefly of a launch
    // it is what gives the board back.
    flight.Call([this] { FlyAway(); })
        .Append(Tween::MoveAnchoredTo(this, {500, RandomUtils::Range(-300.0f, 300.0f)}, kLastLeg).SetEase(Ease::InSine))
        .Wait(1)
        .SetId("FireflyPowerupAnimation " + std::to_string(order))
        .OnComplete([this] {
            _board->UpdateSavedLevelData();
            BoosterAnimationFinished();
        });
}

void FireflyController::FlyAway() {
    // All letters of the word may have been revealed since it was picked. The firefly is then
    // consumed here.
    if (!_hasRevealedLetter)
        FirefliesBoosterConsume();
    _animation->GetTransform().SetLocalScale(kLookingRight);
    if (_idleParticles)
        ParticleEmitter::StopAll(*_idleParticles);
    TransformFxExtension::InstantiateFx(_fxContainer, _flyingFx);
    PlayAny(FireflySoundsIds);
    PlayAny(ChimesSoundsIds);
}

// For a word whose tiles are revealed, hidden, hidden, the first call does nothing, the second
// reveals its letter and the third leaves the reward.
void FireflyController::OnTilePowerUp(Tile& tile) {
    // Comes before the check for a revealed letter, because LeaveReward makes that check itself
    // when the callback runs.
    if (_hasRevealedLetter)
        return _rewards[&tile]();
    if (tile.IsLetterRevealed())
        return;
    _hasRevealedLetter = true;
    FirefliesBoosterConsume();           // with its letter, or a player who leaves now would have paid for none
    // Covers the tiles already passed as well, but their letters are revealed, so LeaveReward
    // would put nothing there.
    for (const Ref<Tile>& next : _tiles) // what it is about to leave there is the player's, too
        _rewards[next.Get()] = _board->Gains().Owe(
            Bind(next.Get(), [next = next.Get(), reward = _reward] { LeaveReward(*next, reward); }));
    _board->Reveals().RevealTileAndCheckWords(tile, HintAction::HintAndReveal);
    TransformFxExtension::InstantiateFx(tile.FxContainer(), _arrivalFx, 1);
    Audio::Play("sfx_hint_letter_placed");
}

void FireflyController::VisitFields(FieldVisitor& fields) {
    fields.Required("animation", _animation);
    fields.Required("fxContainer", _fxContainer);
    fields.Field("idleFx", _idleFx);
    fields.Field("flyingFx", _flyingFx);
    fields.Field("arrivalFx", _arrivalFx);
}

} // namespace Lexmoor
