/*
 * Moves the squirrel from tile to tile as words are played, and turns it into coins when it is
 * caught. Each change is made on the board and saved first, and the animation follows, so a saved
 * level does not depend on how far the animation got. A jump runs from Jump through Move to Idle.
 * A catch stops the jumping, puts the coins on their tiles hidden, and shows them one by one in
 * ThrowCoins.
 */
#include "game/board/collectibles/SquirrelCollectible.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/contracts/events/EventSkins.h"
#include "game/cosmetics/VanityManager.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void SquirrelCollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    ICollectible::Init(tile, std::move(model), board);
    // Serves the words of the board, which UpdateTry leaves out; between them a word does not
    // cause two jumps.
    _wordRevealed = board.OnWordRevealAnimationFinished.Subscribe(Bind(this, [this](const WordData&) { Jump(); }));
    LoadFigure();
}

void SquirrelCollectible::LoadFigure() {
    const SkeletalAssetData& usual = *Service<IEventsSkinsModel>().DefaultSkinData().SquirrelAssetData;
    // The player's chosen look may be absent, and then the usual one is loaded. The usual one is
    // passed as the second argument in both cases.
    const auto look = Service<VanityManager>().SquirrelLook();
    _squirrelAnimationController->Get<SkeletalLoader>()->LoadAsset(look ? *look : usual, usual);
    Idle();
}

void SquirrelCollectible::Disable() {
    // Unsubscribed first, so that a word whose letters are still landing cannot make a disabled
    // squirrel jump.
    _wordRevealed.Reset();
    ICollectible::Disable();
}

void SquirrelCollectible::Idle() { _squirrelAnimationController->Play("Squirrel::Idle").DoAnimation("idle", true); }

/// After a word of the board it waits until the letters have landed.
void SquirrelCollectible::UpdateTry(WordValidationResult result) {
    if (result != WordValidationResult::InBoard)
        Jump();
}

void SquirrelCollectible::Jump() {
    // It stays where it is without a tile, on a tile that is already revealed, or when its type is
    // to be removed.
    if (!GetTile() || !GetTile()->IsHidden() || Board().Collectibles().CheckRemoveCollectibleType(Type()))
        return;
    const GridPosition from = GetTile()->BoardPosition(),
                       to = Board().Collectibles().GetRandomPositionOnAvailableWord(from);
    // Getting its own position back means that there is nowhere to go, so nothing is saved or
    // played.
    if (to == from)
        return;
    // The squirrel belongs to the new tile from here on, although it is still drawn at the old
    // one. Move later takes its target from GetTile().
    Board().Collectibles().ChangeCollectiblePosition(*this, from, to);
    Board().UpdateSavedLevelData();
    Audio::Play("sfx_squirrel_jump");
    _squirrelAnimationController->Play("Squirrel::JumpStart")
        .DoAnimation("jump_coin_in")
        .DoCallback(Bind<&SquirrelCollectible::Move>(this));
}

void SquirrelCollectible::Move() {
    // The tile may be gone by the time the take-off animation has ended.
    if (!GetTile())
        return;
    _squirrelAnimationController->Play("Squirrel::JumpEnd").DoAnimation("jump_coin_end").DoCallback(Bind(this, [this] {
        Audio::Play("sfx_squirrel_land");
        Idle();
    }));
    // An earlier move that still runs would pull the figure towards its old target.
    _move.Kill();
    _move = Tween::MoveLocalTo(this, GetTile()->GetTransform().LocalPosition(), _timeMoveJump)
                .SetEase(_animationCurve)
                .SetId("Squirrel::LocalMove");
}

void SquirrelCollectible::OnCollecting() {
    _wordRevealed.Reset();
    // The move must be stopped before snapping, or it would carry the figure away from the tile
    // again.
    _move.Kill();
    SnapToTile();

    const auto& model = *As<const SquirrelCollectibleModel>(Model());
    const Coins coins = Board().Collectibles().SpawnResourcesOnRandomTiles(model.MaxAmountCoins, model.ResourceToLeave);
    // The coins already lie on their tiles and get into the save below; they stay hidden until
    // ThrowCoins shows them.
    for (const Ref<ICollectible>& coin : coins) {
        coin->Hide();
        Audio::Play("sfx_squirrel_coin");
    }
    RememberCollected();
    Board().UpdateSavedLevelData();

    TransformFxExtension::InstantiateFx(&Object(), _caughtFx);
    // The figure disappears 0.1 seconds after the throwing starts, and the collecting finishes one
    // second later. Until then this object must live, since the coins start from its position.
    _squirrelAnimationController->Play("Squirrel::LeaveCoins")
        .DoAnimation("jump_no_coin_ALL")
        .DoCallback(Bind(this, [this, coins] { ThrowCoins(coins); }))
        .DoWait(0.1f)
        .DoCallback(Bind(this,
                         [this] {
                             _squirrelAnimationController->SkeletalObject().SetActive(false);
                             Audio::Play("sfx_squirrel_leave");
                         }))
        .DoWait(1)
        .DoCallback(Bind(this, [this] { OnCollectingFinished(); }));
}

void SquirrelCollectible::ThrowCoins(const Coins& coins) {
    Sequence throwing(this);
    for (const Ref<ICollectible>& coin : coins) {
        // The waits add up: the first coin appears after 0.1 seconds, the third after 0.3.
        throwing.Wait(0.1f).Call([this, coin] {
            // During the wait the coin may have been destroyed, or its tile may have lost it or
            // hold another collectible.
            const bool isStillThere = coin && coin->GetTile() && coin->GetTile()->Collectible() == coin;
            if (!isStillThere)
                return;
            coin->Enable();
            // The coin's own place has to be read before it is moved to the squirrel, because the
            // jump ends there.
            const Vector3 place = coin->GetTransform().Position();
            coin->GetTransform().SetPosition(GetTransform().Position());
            Tween::JumpTo(coin, place, _forceJump, _numberJumps, _timeJumpCoins);
            Audio::Play("sfx_squirrel_coin");
        });
    }
}

void SquirrelCollectible::VisitFields(FieldVisitor& fields) {
    ICollectible::VisitFields(fields);
    fields.Required("animation", _squirrelAnimationController);
    fields.Field("caughtFx", _caughtFx);
    fields.Field("timeMoveJump", _timeMoveJump);
    fields.Field("animationCurve", _animationCurve);
    fields.Field("timeJumpCoins", _timeJumpCoins);
    fields.Field("forceJump", _forceJump);
    fields.Field("numberJumps", _numberJumps);
}

} // namespace Lexmoor
