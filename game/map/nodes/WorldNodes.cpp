/*
 * Fills the nodes where a world begins and those where the map ends. A world's node loads its
 * emblem and leaves colour, lock and unlock animation to its state controller, which keeps the
 * image from Init for the animation. At the end of the map, one node chooses between a text and a
 * countdown that has the map fetched anew when it runs out. Another offers play beyond the
 * campaign, and checks at every refresh of the map whether the player has come far enough.
 */
#include "game/map/nodes/WorldNodes.h"

#include "game/map/campaign/StandardStrategies.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/SkeletalAnimationController.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/time/CounterComponent.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {
namespace {

// For parts that a node may lack.
void ShowIfAny(const Ref<SceneObject>& part, bool isShown) {
    if (part)
        part->SetActive(isShown);
}

} // namespace

// --- A world's emblem ------------------------------------------------------------------------------------------------

void NodeWorld::Init(NodeState state, const std::string& imageName) {
    // Read on the first call, before an emblem has been loaded over it.
    if (!_noEmblem)
        _noEmblem = _image->GetSprite();
    _image->SetSprite(_noEmblem); // the node may have shown another world
    TextureLoadManager::LoadTexture(imageName, *_image);
    _stateController->Init(state, *_image);
}

// Leaves the emblem in place and changes the look around it, which gives AnimateWorldUnlock a grey
// image to fade to white.
void NodeWorld::WorldLockState() { _stateController->Init(NodeState::Blocked, *_image); }

void NodeWorld::VisitFields(FieldVisitor& fields) {
    fields.Required("image", _image);
    fields.Required("state", _stateController);
}

void NodeStateController::Init(NodeState state, Image& image) {
    // Kept for AnimateWorldUnlock, which therefore needs an Init before it.
    _image = &image;
    image.SetColor(state == NodeState::Blocked ? KBlockNodeColor : kWhite);
    // A completed world shows neither of the two visuals, just the emblem in full colour.
    ShowIfAny(_playingVisuals, state == NodeState::Playing);
    ShowIfAny(_blockedVisuals, state == NodeState::Blocked);
    // AnimateWorldUnlock switches the lock off, so a node that is used again needs it back.
    if (_lockImage)
        _lockImage->SetEnabled(true);
    if (_unlockAnimation) {
        _unlockAnimation->StopAnimation();
        _unlockAnimation->SkeletalObject().SetActive(false);
    }
}

Routine NodeStateController::AnimateWorldUnlock() {
    // Without an animation the node takes on the playing look at once.
    if (!_unlockAnimation) {
        Init(NodeState::Playing, *_image);
        co_return;
    }
    if (_lockImage)
        _lockImage->SetEnabled(false);
    Audio::Play("sfx_region_unlocked");
    // Init left the object inactive, so it is switched on before it has to play.
    _unlockAnimation->SkeletalObject().SetActive(true);
    // The blocked visuals stay until the animation has ended. Then the callback swaps them for the
    // playing ones, and the emblem fades from grey to white in half a second.
    _unlockAnimation->Play("NodeStateController::Unlock")
        .DoAnimation("openning")
        .DoCallback(Bind(this,
                         [this] {
                             _unlockAnimation->SkeletalObject().SetActive(false);
                             ShowIfAny(_blockedVisuals, false);
                             ShowIfAny(_playingVisuals, true);
                         }))
        .Append(Tween::ColorTo(_image, kWhite, 0.5f));
    co_await _unlockAnimation->WaitForCompletion();
}

void NodeStateController::VisitFields(FieldVisitor& fields) {
    fields.Field("blocked", _blockedVisuals);
    fields.Field("lock", _lockImage);
    fields.Field("playing", _playingVisuals);
    fields.Field("unlockAnimation", _unlockAnimation);
}

// --- The end of the map ----------------------------------------------------------------------------------------------

void ComingSoonNodeController::Init(const EventModeHandlers& handlers, IMapScrollController& scrollController) {
    // The handlers must bring both a modifier and a model provider here, whereas NodeLevel can do
    // without the modifier.
    _scrollController = &scrollController;
    handlers.MapModifier->DoWithEndPathImage(
        [this](const std::string& image) { TextureLoadManager::LoadTexture(image, *_endPathImage); });
    const bool isSilent = handlers.MapModifier->NeedToHideComingSoonText();
    const auto next =
        ContentReleaseManager::GetNextMapToRelease(CampaignLevelCount(), *handlers.MapModelProvider->MapModel());
    // At most one of the two is shown: the text if no release is known, the countdown if there is
    // one, and neither if the modifier wants silence.
    _comingSoonText->SetActive(!isSilent && !next);
    _moreLevelsIn->SetActive(!isSilent && next);
    if (isSilent || !next)
        return;
    // Removing first keeps a single handler when Init runs again; with two, the map would be
    // fetched twice.
    _countdown->OnTimeEnded.Remove(Bind<&ComingSoonNodeController::OnTimeEnded>(this));
    _countdown->OnTimeEnded.Add(Bind<&ComingSoonNodeController::OnTimeEnded>(this));
    _countdown->SetUp(next->ReleaseDateTimestamp, true, CounterComponent::DisplayType::SHORT);
}

/// In the next frame: the countdown stops itself after this call, and the new cells may set it up again.
void ComingSoonNodeController::OnTimeEnded() {
    Sequence(this).Call([this] { _scrollController->RetrieveDataAndCenterOnCurrentLevel(); });
}

void ComingSoonNodeController::VisitFields(FieldVisitor& fields) {
    fields.Required("image", _endPathImage);
    fields.Required("comingSoon", _comingSoonText);
    fields.Required("moreLevelsIn", _moreLevelsIn);
    fields.Required("countdown", _countdown);
}

void NodeInfiniteContent::Init(IMapLevelLoader& levelLoader, int levelNumber, IMapScrollController& scrollController) {
    _levelLoader = &levelLoader;
    // At most one past the campaign's last level: with 100 levels, 105 becomes 101, while 60 stays
    // 60.
    _levelNumber = std::min(levelNumber, CampaignLevelCount() + 1);
    _refreshed = scrollController.OnRefresh.Subscribe(Bind<&NodeInfiniteContent::Refresh>(this));
    Refresh();
}

void NodeInfiniteContent::Hide() const { _button->Object().SetActive(false); }

void NodeInfiniteContent::Refresh() {
    const PlayerModel& player = Service<PlayerModel>();
    // A node for level 101 is locked while the player's highest open level is 100, and opens when
    // that reaches 101.
    const bool isLocked = player.HighestLevelNotCompleted() < _levelNumber;
    _button->SetInteractable(!isLocked);
    // The grey look is optional; the button is locked without it too.
    if (auto* grey = _button->Get<UIGrayscaleController>())
        grey->SetGrayMaterialEnabled(isLocked);
    _disabledVisuals->SetActive(isLocked);
    _enabledVisuals->SetActive(!isLocked);
    Locale::LocalizeTextKey text(_enabledLevelText->Key());
    // Counts the random levels on top: node 101 shows 108 after seven of them, though Play still
    // loads 101.
    text.AddParamText(std::to_string(_levelNumber + player.CompletedRandomLevels()));
    _enabledLevelText->SetLocalizedTextKey(text);
    // Both labels get the text made from the enabled one's key, so they agree whichever is
    // visible.
    _disabledLevelText->SetLocalizedTextKey(text);
}

void NodeInfiniteContent::VisitFields(FieldVisitor& fields) {
    fields.Required("button", _button);
    fields.Required("enabledVisuals", _enabledVisuals);
    fields.Required("disabledVisuals", _disabledVisuals);
    fields.Required("enabledLevel", _enabledLevelText);
    fields.Required("disabledLevel", _disabledLevelText);
    fields.Operation<&NodeInfiniteContent::Play>("Play", this);
}

} // namespace Lexmoor
