/*
 * Counts a bomb down with the player's words and ends in its defusing or in the loss of the level.
 * A counted word reaches UpdateTry through the base class; at 0 tries Explode runs as a routine of
 * the board and offers more tries. One answer leads to FinalExplosion, which fails the level, the
 * other to OnMoreTriesBought, which rearms the bombs that ran out. Revealing the tile leads to
 * OnCollecting and Defuse instead. Bombs on one board share the music, the hold on the player and
 * the offer, so these steps look at the others too.
 */
#include "game/board/collectibles/BombCollectible.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/board/tiles/Tile.h"
#include "game/board/wheel/LetterSelector.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/utils/LXUtils.h"
#include "game/ui/effects/Fx.h"

#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/effects/Figure.h"

namespace Lexmoor {

void BombCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    _sparks = _fuseSparksFx.Play();
    if (Audio::CurrentPlaylist() != kPlaylist)
        Audio::StartPlaylist(kPlaylist);
    _initialized = true;
    _entered = board.EnterAnimationFinished.Subscribe(Bind<&BombCollectible::OnEntered>(this));
}

/// The level may have been left while it offered more tries.
void BombCollectible::OnEntered() {
    // UpdateTry otherwise follows a counted word, so a bomb that comes back with 0 tries is set
    // off here. The empty result doesn't matter, as UpdateTry doesn't read it.
    if (RemainingTries() == 0 && Board().Result() == BoardResult::None)
        UpdateTry({});
}

void BombCollectible::Disable() {
    ICollectible::Disable();
    _entered.Reset();
    if (!std::exchange(_initialized, false))
        return;
    // The base has already taken this bomb off its tile, so the list holds only the others: with
    // two bombs, defusing one leaves the music on.
    if (Bombs().empty() && Audio::CurrentPlaylist() == kPlaylist)
        Audio::StartPlaylist("Music_Level");
}

std::vector<BombCollectible*> BombCollectible::Bombs() const {
    std::vector<BombCollectible*> bombs;
    for (const Ref<ICollectible>& bomb : Board().Collectibles().GetAllCollectibles(Type()))
        bombs.push_back(As<BombCollectible>(bomb.Get()));
    return bombs;
}

void BombCollectible::UpdateTry(WordValidationResult) {
    if (RemainingTries() > 0) {
        if (RemainingTries() != Model()->Tries) {
            _flash.Complete();
            _flash = Tween::ColorTo(_badgeBackground, _badgeColorTween, _badgeColorTweenDuration)
                         .SetEase(Easing::Flashes(_badgeColorTweenFlashCount));
            Audio::Play("sfx_bomb_countdown");
        }
        _tryMissFx.Play();
    } else if (!std::exchange(_isExploding, true)) {
        // Further words leave the count at 0 and lead here again; the flag lets only the first
        // start the routine.
        _explosion = Board().StartRoutine(Explode());
    }
}

// Exploding. The routines are the level's, which go on while the board is hidden.

/// No word, no power-up and no way out.
void BombCollectible::HoldPlayer(bool isHeld) {
    // The scene has one flag for all bombs, while each bomb holds its own lock on the back key.
    Board().BoardScene().SetBombExploding(isHeld);
    isHeld ? _backKey.Take(*this) : _backKey.Release();
}

Routine BombCollectible::Explode() {
    _badgeBackground->Object().SetActive(false);
    HoldPlayer(true);
    _figure->Play("explosion_start");
    co_await Seconds(_figure->Length("explosion_start"));
    // The word under the finger still counts, and may defuse it.
    co_await Until([this] { return !Board().Config.LetterSelector->IsListening() && !Board().WordFoundAnimPlaying(); });
    // One offer is for all that have run out.
    for (BombCollectible* bomb : Bombs()) {
        // Each bomb that ran out locked the back key for itself, so all locks go before the popup.
        // The other routines are stopped, but their _isExploding stays set, which keeps UpdateTry
        // from starting them again.
        bomb->_backKey.Release();
        if (bomb != this)
            bomb->_explosion.Stop();
    }
    Board().ShowReplayBombPopup(Bind(this, [this] { Board().StartRoutine(FinalExplosion()); }),
                                Bind<&BombCollectible::OnMoreTriesBought>(this));
}

void BombCollectible::OnMoreTriesBought() {
    for (BombCollectible* bomb : Bombs())
        if (bomb->RemainingTries() < 1)
            bomb->Rearm();
    HoldPlayer(false);
    Board().UpdateSavedLevelData();
}

void BombCollectible::Rearm() {
    _isExploding = false;
    _explosion.Stop();
    _backKey.Release();
    SetRemainingTries(Board().Globals().GetGlobal<int>("replay_level_extra_tries"));
    _figure->Play("idle", true);
}

Routine BombCollectible::FinalExplosion() {
    HoldPlayer(true);
    co_await Seconds(0.5);
    _counter->SetActive(false);
    if (_sparks)
        _sparks->Destroy();
    _figure->Play("explosion_end", false, 0);
    _explosionFx.Play();
    Audio::Play("sfx_bomb_explode");
    BlowTilesAway();
    // The tiles fly for 0.5 seconds, so they have come to rest before the level fails.
    co_await Seconds(0.75);
    _backKey.Release();
    Board().FailLevel();
    Disable();
}

/// The nearer, the farther.
void BombCollectible::BlowTilesAway() const {
    constexpr float kForce = 7, kSeconds = 0.5f;
    for (const Ref<Tile>& tile : Board().TileList) {
        // The bomb's own tile is at distance 0, which the division below can't take.
        if (tile == GetTile())
            continue;
        const Vector3 away = tile->Center() - GetTile()->Center();
        // The offset comes to 7 / distance in tile sizes: for away (1, 0) it is 7 widths, for (2,
        // 0) it is 2 * 7 / 4 = 3.5.
        const float push = kForce / (away.x * away.x + away.y * away.y);
        const Vector3 by{tile->GetTransform().Width() * away.x * push, tile->GetTransform().Height() * away.y * push};
        Tween::MoveLocalTo(tile, by, kSeconds).SetRelative().SetEase(Ease::OutCubic);
        // A collectible hangs under the spawner, not under its tile, so it needs the same move of
        // its own.
        if (tile->HasCollectible())
            Tween::MoveLocalTo(tile->Collectible(), by, kSeconds).SetRelative().SetEase(Ease::OutCubic);
    }
}

// Defusing.

void BombCollectible::OnCollecting() {
    // A letter that was on its way may still save the level.
    _explosion.Stop();
    _backKey.Release();
    // The scene's flag may go only when no other bomb is exploding. This one is no longer in the
    // list, as its tile has let go of it.
    if (std::exchange(_isExploding, false) && std::ranges::none_of(Bombs(), &BombCollectible::_isExploding))
        HoldPlayer(false);
    Board().StartRoutine(Defuse());
}

Routine BombCollectible::Defuse() {
    _counter->SetActive(false);
    if (_sparks)
        _sparks->Destroy();
    _figure->Play("defuse", false, 0.1f);
    _defuseFx.Play();
    Audio::Play("sfx_bomb_defuse");
    co_await Seconds(_figure->Length("defuse"));
    Board().ShowMessage("tid_bomb_defused", LXUtils::ColorBasicGreen, 1.5f);
    OnCollectingFinished();
}

SceneObject* BombCollectible::BombFxData::Play() const {
    SceneObject* effect = FxContainer ? TransformFxExtension::InstantiateFx(FxContainer, Fx, LifeTime) : nullptr;
    if (effect)
        effect->GetTransform().SetLocalScale(effect->GetTransform().LocalScale() * Scale);
    return effect;
}

void BombCollectible::BombFxData::VisitFields(FieldVisitor& fields) {
    fields.Field("fx", Fx);
    fields.Field("container", FxContainer);
    fields.Field("lifeTime", LifeTime);
    fields.Field("scale", Scale);
}

void BombCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("figure", _figure);
    fields.Required("counter", _counter);
    fields.Required("badge", _badgeBackground);
    fields.Field("flashColor", _badgeColorTween);
    fields.Field("flashDuration", _badgeColorTweenDuration);
    fields.Field("flashCount", _badgeColorTweenFlashCount);
    fields.Field("fuseSparksFx", _fuseSparksFx);
    fields.Field("tryMissFx", _tryMissFx);
    fields.Field("explosionFx", _explosionFx);
    fields.Field("defuseFx", _defuseFx);
}

} // namespace Lexmoor
