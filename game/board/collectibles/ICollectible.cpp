/*
 * Gives collectibles their common life on a tile, from the template to the moment they are hidden.
 * SpawnCollectible places a copy, then calls Init and Enable; Init sets the tries, which also
 * decides whether the item listens to words. A counted word goes through WordValidated to
 * UpdateTry, which subclasses override for another ending. Running out of tries and being
 * collected both end in Disable, and OnCollectingFinished then also raises CollectionFinished.
 */
#include "game/board/collectibles/ICollectible.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/tiles/Tile.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/modes/EventModeHandlers.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void CollectibleAnimator::PlayDisable(Callback<> onEnd) {
    constexpr float kDisableAnimTime = 0.3f;
    StopAnimation();
    Sequence shrinking(this);
    // The wait gives the sequence its full length, and so a delayed callback, even when there are
    // no visuals to shrink.
    shrinking.Wait(kDisableAnimTime).OnComplete(std::move(onEnd));
    for (const Ref<SceneObject>& visuals : _visualsContainers)
        shrinking.Insert(0, Tween::ScaleTo(visuals, 0, kDisableAnimTime));
    _animation = shrinking;
}

void CollectibleAnimator::VisitFields(FieldVisitor& fields) { fields.Field("visualsContainers", _visualsContainers); }

void ICollectible::Init(Tile& tile, std::shared_ptr<BaseCollectibleModel> model, BaseBoardController& board) {
    _tile = &tile;
    _model = std::move(model);
    _board = &board;
    // Needs _board, through which it subscribes to words. Without a model the item counts as
    // having no limit.
    SetRemainingTries(_model ? _model->Tries : BaseCollectibleModel::kNoTries);
    if (_animator)
        _animator->StopAnimation();
}

void ICollectible::Disable() {
    Hide();
    _words.reset();
    if (_tile)
        _tile->ForgetCollectible(*this);
}

void ICollectible::SetRemainingTries(int tries) {
    _remainingTries = tries;
    if (tries < 0) {
        if (_triesHolder)
            _triesHolder->SetActive(false);
        _words.reset();
        return;
    }
    if (_triesText)
        _triesText->SetText(std::to_string(tries));
    // Subscribes once: going from -1 to 3 starts listening, 3 to 2 keeps the same subscription,
    // and a second one would take two tries for each word.
    if (!_words)
        _words = _board->WordValidation().OnWordValidated.Subscribe(Bind<&ICollectible::WordValidated>(this));
}

void ICollectible::ActivateTriesHolder() {
    if (_triesHolder)
        _triesHolder->SetActive(true);
}

Tile* ICollectible::GetTile() const { return _tile; }

void ICollectible::SetTile(Tile& tile) { _tile = &tile; }

void ICollectible::SnapToTile() {
    const Transform& tile = _tile->GetTransform();
    // Pivot and anchors go first, as position and size delta are measured from them.
    GetTransform().SetPivot(tile.Pivot());
    GetTransform().SetAnchors(tile.AnchorMin(), tile.AnchorMax());
    GetTransform().SetAnchoredPosition(tile.AnchoredPosition());
    GetTransform().SetSizeDelta(tile.SizeDelta());
}

BaseBoardController& ICollectible::Board() const { return *_board; }

void ICollectible::WordValidated(WordValidationResult result, bool userWritten, const std::string&) {
    const bool isAtStake = _tile && _tile->IsHidden() && SubstractTries;
    if (result == WordValidationResult::TooShort || !userWritten || !isAtStake)
        return;
    // Stays at 0 instead of turning negative, which would mean unlimited tries. UpdateTry is still
    // called then, so overrides must cope with repeated calls at 0.
    SetRemainingTries(std::max(_remainingTries - 1, 0));
    UpdateTry(result);
}

void ICollectible::UpdateTry(WordValidationResult) {
    if (_animator && _remainingTries == 0)
        _animator->PlayDisable(Bind<&ICollectible::Disable>(this));
    else if (_animator)
        _animator->StopAnimation();
    else if (_remainingTries == 0)
        Disable();
}

void ICollectible::OnCollectingFinished() {
    // Disable leaves _tile set, so the event can still name the tile afterwards.
    Disable();
    InvokeCollectionFinished();
}

void ICollectible::InvokeCollectionFinished() {
    if (_tile)
        CollectionFinished(*_tile);
}

void ICollectible::RememberCollected() const {
    UnwonBoard* board = _board->Handlers().FindUnwonBoard(_board->Level());
    // Only items with a LaidBy are noted, under the position in their model, not that of the tile
    // they lie on now.
    if (board && !_model->LaidBy.empty())
        board->Items.push_back({_model->LaidBy, _model->Position});
}

void ICollectible::VisitFields(FieldVisitor& fields) {
    fields.Field("triesText", _triesText);
    fields.Field("triesHolder", _triesHolder);
    fields.Field("animator", _animator);
    fields.Field("substractTries", SubstractTries);
}

void CollectibleSpawner::Init(BaseBoardController& board) {
    _board = &board;
    ClearCollectibles();
}

ICollectible* CollectibleSpawner::SpawnCollectible(std::shared_ptr<BaseCollectibleModel> model, Tile& tile) {
    if (!model)
        return nullptr;
    const auto found = std::ranges::find(_collectibleTemplates, model->Type, [](const auto& kind) {
        return kind->Root().template Get<ICollectible>()->Type();
    });
    if (found == _collectibleTemplates.end())
        return nullptr;

    ICollectible& collectible = *(*found)->Instantiate(&Object(), CopyName::Same).Get<ICollectible>();
    // SnapToTile reads the tile, so it must be set before Init does so again.
    collectible.SetTile(tile);
    collectible.SnapToTile();
    KeepSquirrelsOnTop();
    collectible.Init(tile, std::move(model), *_board);
    if (!collectible.Object().IsActive()) { // a level may name what only a mode or an event can fill
        collectible.Object().Destroy();
        return nullptr;
    }
    collectible.Enable();
    return &collectible;
}

void CollectibleSpawner::KeepSquirrelsOnTop() {
    // A new copy joins the spawner's children after the older ones, so squirrels are raised again
    // after each spawn.
    for (ICollectible* collectible : Object().GetAllInChildren<ICollectible>(Search::WithInactive))
        if (collectible->Type() == CollectibleType::SQUIRREL)
            collectible->Object().MoveToFront();
}

void CollectibleSpawner::AddTemplate(std::shared_ptr<Template> collectible) {
    // SpawnCollectible takes the first template of a matching type, so one added here wins over an
    // earlier one of the same type.
    _collectibleTemplates.insert(_collectibleTemplates.begin(), std::move(collectible));
}

void CollectibleSpawner::VisitFields(FieldVisitor& fields) { fields.Field("templates", _collectibleTemplates); }

} // namespace Lexmoor
