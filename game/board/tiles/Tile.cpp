/*
 * Carries one tile from hidden to revealed to filled, with its letter, its colours and whatever
 * lies on it. Init sets the hidden state. Later changes come in two kinds: the Show methods
 * restore a state silently and remove the collectible, while the Reveal methods play sound and
 * collect it. Both pass through one shared step that shows the letter and tells the listeners.
 * Reveal motions wait in a queue and play one after another, whereas appearing, falling and fading
 * start at once.
 */
#include "game/board/tiles/Tile.h"

#include "game/board/collectibles/ICollectible.h"
#include "game/board/level/BaseBoardController.h"
#include "game/board/level/BoardStrategies.h"
#include "game/model/levels/CollectibleModels.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/resources/LXResourcesUtils.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/utils/LXMotions.h"

#include "framework/core/utils/Unicode.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/input/EventData.h"
#include "engine/ui/input/EventSystem.h"

namespace Lexmoor {
namespace {

constexpr float kFadeDuration = 0.2f;
constexpr float kAppearDuration = 0.5f;
constexpr float kDisappearDuration = 0.3f;
constexpr float kLetterShare = 0.64f;

void Appear(SceneObject& object, float delay, const char* id) {
    // The present scale is the goal, so it is read before the tween sets the object to zero.
    const Vector3 scale = object.GetTransform().LocalScale();
    Tween::ScaleTo(object, scale, kAppearDuration).From(0.0f).SetDelay(delay).SetEase(Ease::OutQuint).SetId(id);
}

void Fall(SceneObject& object, float height, float delay) {
    Tween::MoveLocalYTo(object, -height, kDisappearDuration).SetDelay(delay).SetEase(Ease::InQuint);
    // Moving and fading take equally long, so the object is switched off when both are through.
    Tween::FadeTo(object.GetOrAdd<CanvasGroup>(), 0, kDisappearDuration)
        .SetDelay(delay)
        .SetEase(Ease::InQuint)
        .OnComplete([&object] { object.SetActive(false); });
}

// Grows to 1.2 times the scale and back, half a second after the delay. The scale is passed in
// rather than read, so a pop always ends at a known size.
Tween Pop(SceneObject& object, Vector3 scale, float delay) {
    return Sequence(&object)
        .Wait(delay)
        .Append(Tween::ScaleTo(object, scale * 1.2f, 0.25f))
        .Append(Tween::ScaleTo(object, scale, 0.25f));
}

} // namespace

// Stores the colours without touching the label; they take effect with the next ShowHinted or
// ShowFilled.
void TileLetterColorController::Init(const TileGradientColor& filledColor, const Color& hintedColor) {
    _filledColor = filledColor;
    _hintedColor = hintedColor;
}

void TileLetterColorController::Init(const CustomTile& customTile) {
    // A custom tile without a hinted colour gets a medium grey.
    Init(customTile.LetterFilledColor, customTile.LetterColorHinted.value_or(Color{0.5f, 0.5f, 0.5f, 1}));
}

void TileLetterColorController::ShowHinted() {
    _state = LetterState::Hinted;
    // The gradient has to go, or it would still colour the letter after ShowFilled.
    Label().SetGradient({});
    Label().SetColor(_hintedColor);
}

void TileLetterColorController::ShowFilled() {
    _state = LetterState::Filled;
    const std::vector<Color> corners{_filledColor.TopLeft, _filledColor.TopRight, _filledColor.BotLeft,
                                     _filledColor.BotRight};
    const bool isPlain = std::ranges::count(corners, corners[0]) == 4; // and so much cheaper to draw
    Label().SetGradient(isPlain ? std::vector<Color>() : corners);
    // Under a gradient the label itself is white, so that it doesn't tint the corner colours.
    Label().SetColor(isPlain ? corners[0] : kWhite);
}

void TileLetterColorController::OverrideColors(const Color& color) {
    Label().SetGradient({});
    Label().SetColor(color);
    // Both stored colours are replaced as well, or the next change of state would bring the old
    // ones back.
    _hintedColor = color;
    _filledColor.OverrideColor(color);
}

Text& TileLetterColorController::Label() const { return *Get<Text>(); }

void Tile::Init(BaseBoardController& board, GridPosition position, Handler onTileSelected, const Color& baseColor,
                const Color& hintedLetter, std::shared_ptr<const CustomTile> customization) {
    _board = &board;
    _position = position;
    _onTileSelected = std::move(onTileSelected);
    _customization = std::move(customization);
    // The custom tile's own colour wins; the level's colour is the fallback.
    _letterHinted = _customization ? _customization->LetterColorHinted.value_or(hintedLetter) : hintedLetter;
    MarkedForReveal = false;

    const char32_t letter = board.LevelInPlay().LetterAt(position.Row, position.Column);
    SetLetter(LevelModel::IsEmpty(letter) ? "" : FromCodePoints({&letter, 1}));
    // The colours have to be there before HideLetter, which already applies the hinted one.
    _letter->Init(_customization ? _customization->LetterFilledColor : TileGradientColor(), _letterHinted);
    HideLetter();
    _filled->SetColor(baseColor);
    // White moved 55% towards the base colour: a channel that is 0 in the base becomes 0.45 here.
    _highlightColor = Lerp(kWhite, baseColor, 0.55f);
    // Remembered before a custom image can take the sprite's place.
    _defaultFilledSprite = _filled->GetSprite();
    if (_customization)
        ApplyCustomImages(*_customization);
}

void Tile::InitForPreview(const Tile& tile) {
    // The preview gets no handler for a selection, so a click on it does nothing unless a pick
    // handler is set.
    Init(tile.Board(), tile._position, {}, kWhite, tile._letterHinted, tile._customization);
    SetWordSelectedBackgroundVisible(true);
}

void Tile::ApplyCustomImages(const CustomTile& item) {
    if (!item.ImageFilled.empty()) {
        TextureLoadManager::LoadTexture(item.ImageFilled, *_filled);
        // White leaves the loaded picture as it is; the base colour set by Init would tint it.
        _filled->SetColor(kWhite);
    }
    if (!item.ImageBackground.empty())
        TextureLoadManager::LoadTexture(item.ImageBackground, *_background);
}

void Tile::SetSize(float size) {
    GetTransform().SetSize({size, size});
    // The font follows the tile and is rounded to a whole size: a tile of 75 gets 48.
    Label().SetFontSize(std::round(size * kLetterShare));
}

BaseBoardController& Tile::Board() const { return *_board; }

Image& Tile::Background() const { return *_background; }

CanvasGroup& Tile::Group() const { return GetOrAdd<CanvasGroup>(); }

// The tile's letter.

const std::string& Tile::Letter() const { return Label().GetText(); }

void Tile::SetLetter(const std::string& letter) { Label().SetText(letter); }

// The common part of every way to open a tile. It leaves the collectible alone, so listeners of
// OnTileRevealed can still see what lies there; the callers decide afterwards whether it is
// removed or collected.
void Tile::FinalizeTileActivation() {
    StopHighlight();
    _letter->Object().SetActive(true);
    // A letter that is already filled keeps its colours when the tile is opened once more.
    if (_letter->State() != TileLetterColorController::LetterState::Filled)
        _letter->ShowHinted();
    OnTileRevealed(*this);
}

void Tile::ShowLetter() {
    FinalizeTileActivation();
    // Disabled rather than collected, so restoring a tile doesn't give its collectible to the
    // player.
    RemoveCollectible();
}

void Tile::ShowWord() {
    ShowLetter();
    Fill(0);
}

void Tile::HideLetter() {
    _filled->Object().SetActive(false);
    _background->Object().SetActive(true);
    _background->SetColor(kWhite);
    // Also sets the state back to hinted; otherwise a tile that was once filled would keep its
    // filled colours when it is next opened.
    _letter->ShowHinted();
    _letter->Object().SetActive(false);
}

void Tile::RevealLetter() {
    FinalizeTileActivation();
    CollectCollectible();
    Audio::Play("btn_close");
}

void Tile::RevealWord() {
    RevealLetter();
    // The collectible has normally been handed over by now, so it is the tile that pops.
    DoRevealScaleAnimation(0);
    Fill(kFadeDuration);
}

void Tile::Fill(float seconds) {
    // The letter changes its colour even where the background is filled already or is shared
    // between two halves.
    _letter->ShowFilled();
    const bool isShared = _semiFilledRight && _semiFilledRight->Object().IsActive();
    if (isShared || _filled->Object().IsActive())
        return;
    _filled->Object().SetActive(true);
    // The fill starts at 35% opacity, so the background stays beneath it until the fade is done.
    // Without a duration it can go at once.
    if (seconds > 0)
        Tween::FadeTo(_filled, 1, seconds).From(0.35f).SetEase(Ease::OutQuint).OnComplete([this] {
            _background->Object().SetActive(false);
        });
    else
        _background->Object().SetActive(false);
}

void Tile::FakeRevealLetter(const std::string& letter) {
    // Neither collects nor removes the collectible, unlike the other ways to open a tile.
    FinalizeTileActivation();
    SetLetter(letter);
    MarkedForReveal = false;
}

void Tile::AlreadyFound(WordData::WordDirection direction) {
    // Brings a running shake to its end first, so the new one starts from the tile's resting place
    // and not from an offset.
    _shake.Complete();
    _shake = LXUtils::PlayShake(Object(), direction, 0.2f, 0.2f);
}

void Tile::Highlight(float initialDelay) {
    // A highlight that is running goes on undisturbed. One round takes 0.3 + 0.3 + 1.5 = 2.1
    // seconds and repeats until StopHighlight.
    if (_highlight.IsActive())
        return;
    _highlight = Sequence(this)
                     .Append(Tween::ColorTo(_background, _highlightColor, 0.3f))
                     .Append(Tween::ColorTo(_background, kWhite, 0.3f))
                     .Wait(1.5f)
                     .SetDelay(initialDelay)
                     .SetLoops(kForever)
                     .SetId("HighlightTile");
}

void Tile::StopHighlight() {
    // Clears the handle as well, so that Highlight can start again. The background is reset by
    // hand because the tween may have been stopped halfway.
    std::exchange(_highlight, {}).Kill();
    _background->SetColor(kWhite);
}

// What lies on the tile.

ICollectible* Tile::Collectible() const { return _collectible; }

CollectibleType Tile::GetCollectibleType() const { return _collectible ? _collectible->Type() : CollectibleType::NONE; }

void Tile::SpawnCollectible(std::shared_ptr<BaseCollectibleModel> model) {
    _collectible = _board->Config.CollectibleSpawner->SpawnCollectible(std::move(model), *this);
}

void Tile::UpdateCollectible(ICollectible* collectible) {
    // Passing the collectible that is already here doesn't disable it; a different one, or null,
    // first removes what lies on the tile.
    if (collectible != _collectible)
        RemoveCollectible();
    _collectible = collectible;
    if (collectible)
        collectible->SetTile(*this);
}

void Tile::RemoveCollectible() {
    // The pointer is cleared before Disable, so a call back into the tile finds it empty already.
    if (ICollectible* collectible = std::exchange(_collectible, nullptr))
        collectible->Disable();
}

void Tile::ForgetCollectible(const ICollectible& collectible) {
    // The tile may hold another collectible by now, and that one must stay.
    if (_collectible == &collectible)
        _collectible = nullptr;
}

void Tile::CollectCollectible() {
    // Cleared first, so the same collectible can't be collected twice through this tile.
    if (ICollectible* collectible = std::exchange(_collectible, nullptr))
        collectible->OnCollecting();
}

void Tile::SwapCollectible(Tile& first, Tile& second) {
    // Both tiles are emptied before either gets its new collectible, because UpdateCollectible
    // would disable whatever still lies there. Either side may be empty: if the first has a coin
    // and the second nothing, the coin simply moves over.
    ICollectible* ofFirst = std::exchange(first._collectible, nullptr);
    first.UpdateCollectible(std::exchange(second._collectible, nullptr));
    second.UpdateCollectible(ofFirst);
}

void Tile::GiveResource(ResourceType resourceType, std::int64_t amount, CollectibleType collectibleType,
                        bool addTracking) const {
    if (addTracking)
        LXResourcesUtils::ModifyResourceTracked(_board->Player(), resourceType, amount, _board,
                                                _board->Handlers().LevelTrackingHandler->LevelType,
                                                ToLower(EnumName(collectibleType)));
    else
        LXResourcesUtils::ModifyResourceUntracked(_board->Player(), resourceType, amount);
}

// Motions.

void Tile::LaunchSequence(Tween sequence, Callback<> onComplete) {
    // Held back until PlaySequences gets to it.
    sequence.Pause();
    if (onComplete)
        sequence.OnComplete(std::move(onComplete));
    _sequences.push_back(std::move(sequence));
    // A playing motion stays in the queue until it is over, so a size of 1 means that the queue
    // was empty and no routine is running. With more than one, the running routine will reach the
    // new motion.
    if (_sequences.size() == 1)
        World::Current().StartRoutine(PlaySequences(this));
}

/// Goes on when one of them dies with its owner.
Routine Tile::PlaySequences(Ref<Tile> tile) {
    while (tile && tile->IsAnimating()) {
        co_await Tween(tile->_sequences.front().Play());
        // The tile may have been destroyed during the wait, so it is checked again before the
        // queue is touched.
        if (tile)
            tile->_sequences.pop_front();
    }
}

void Tile::DoRevealScaleAnimation(float delay) {
    LaunchSequence(Pop(Object(), {1, 1, 1}, delay));
    // Queued behind the tile's pop, so the collectible follows it and waits out the delay once
    // more. It returns to its own scale, which needn't be 1.
    if (_collectible)
        LaunchSequence(Pop(_collectible->Object(), _collectible->GetTransform().LocalScale(), delay));
}

// Returns the time at which the motion ends, so a caller can start the next one then: a delay of
// 0.2 gives 0.7.
float Tile::AppearScaleAnimation(float delay) {
    Appear(Object(), delay, "TileAppear");
    if (_collectible)
        Appear(_collectible->Object(), delay, "CollectibleAppear");
    return delay + kAppearDuration;
}

float Tile::DisappearAnimation(float height, float delay) {
    Fall(Object(), height, delay);
    // The collectible is an object of its own and wouldn't fall with the tile.
    if (_collectible)
        Fall(_collectible->Object(), height, delay);
    return delay + kDisappearDuration;
}

float Tile::FadeAnimation(float endValue, float duration, float delay, Callback<> endAction) {
    Tween::FadeTo(Group(), endValue, duration).SetDelay(delay).SetEase(Ease::InQuint).OnComplete(std::move(endAction));
    return duration + delay;
}

// The finger.

void Tile::ButtonClicked() {
    // While letters are being picked, that handler takes the place of the usual one. It is copied
    // because the call may end the pick and replace the member while it still runs.
    const Handler handler = _onPicked ? _onPicked : _onTileSelected;
    if (!handler)
        return;
    handler(*this);
    Audio::Play("sfx_letter_selection");
}

void Tile::SetDragCallbacks(Handler start, Handler hover, Handler end) {
    _onDragStart = std::move(start);
    _onDragHover = std::move(hover);
    _onDragEnd = std::move(end);
}

void Tile::OnDrag(PointerData& pointer) {
    // Reports the tiles under the pointer, not the one where the drag began. What is hovered may
    // also be gone already or be no tile at all.
    for (const Ref<SceneObject>& object : pointer.hovered)
        if (Tile* tile = object ? object->Get<Tile>() : nullptr)
            _onDragHover(*tile);
}

// Saving.

void Tile::UpdateTileState(SavedTileInfo& savedInfo) const {
    savedInfo.Hidden = IsHidden();
    savedInfo.HasCollectible = HasCollectible();
    savedInfo.CollectibleRemainingTries =
        _collectible ? _collectible->RemainingTries() : BaseCollectibleModel::kNoTries;
    // Without a collectible the remaining fields keep whatever they held before the call.
    if (!_collectible)
        return;
    savedInfo.Type = _collectible->Type();
    savedInfo.LaidBy = _collectible->Model()->LaidBy;
    // Kind and amount exist only for collectibles that give a resource; others add their own data
    // through the call at the end.
    if (const auto* resource = As<const ResourceCollectibleModel>(_collectible->Model())) {
        savedInfo.ResourceType = resource->ResourceType;
        savedInfo.ResourceAmount = resource->Amount;
    }
    _collectible->WriteCollectibleData(savedInfo.CollectibleData);
}

void Tile::LoadTileState(const SavedTileInfo& savedInfo) {
    // Goes the silent way, so loading plays no sound and collects nothing, though OnTileRevealed
    // is still raised. The saved collectible isn't read here.
    if (!savedInfo.Hidden)
        ShowLetter();
}

void Tile::VisitFields(FieldVisitor& fields) {
    fields.Required("letter", _letter);
    fields.Required("background", _background);
    fields.Required("filled", _filled);
    fields.Required("fxContainer", _fxContainer);
    // These parts are optional, so their pointers may be null and have to be checked before use,
    // as Fill does.
    fields.Field("semiFilledLeft", _semiFilledLeft);
    fields.Field("semiFilledRight", _semiFilledRight);
    fields.Field("bordersLeft", _bordersLeft);
    fields.Field("bordersRight", _bordersRight);
    fields.Field("wordSelectedBackground", _wordSelectedBackground);
    fields.Field("waitingForInput", _waitingForInput);
    fields.Operation<&Tile::ButtonClicked>("ButtonClicked", this);
}

} // namespace Lexmoor
