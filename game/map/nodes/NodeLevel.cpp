/*
 * Draws one level of the map and starts that level when its button is chosen. Init sets the look
 * for the node's state, hands the picture to the press effect and the level number to the
 * portrait, and then lets an event's modifier replace parts of the look, some of them later, when
 * a texture has loaded. While the button is held, the press effect swaps in another sprite and
 * afterwards puts back the one that it found.
 */
#include "game/map/nodes/NodeLevel.h"

#include "game/map/nodes/NodeUserPortrait.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void NodeLevel::Init(NodeState state, const LevelModelShared& level, IMapLevelLoader& levelLoader,
                     const EventModeHandlers& handlers) {
    // Level and loader are kept for OnSelected, which runs at some later tap, so Init has to come
    // before the button can be used.
    _level = level.Level;
    _levelLoader = &levelLoader;
    const bool isPlaying = state == NodeState::Playing;
    bool isPlayers = false;
    // The flag is captured by reference and read further down, so this relies on the modifier
    // calling back before DoIfPlayer returns. Without a modifier no node counts as the player's.
    if (handlers.MapModifier)
        handlers.MapModifier->DoIfPlayer(_level, Service<PlayerModel>().CampaignLanguage(),
                                         [&isPlayers] { isPlayers = true; }, {});

    Object().SetName("level_" + std::to_string(_level));
    // A picture still on its way for this image could otherwise arrive later and cover the sprite
    // set next.
    TextureLoadManager::CancelLoad(*_nodeImage);
    _nodeImage->SetSprite((level.Difficulty == LevelDifficulty::Hard ? _hardTextures : _textures).Of(state));
    // The load callback in ApplyModifier may have left the image grey.
    _nodeImage->SetGreyscale(false);
    _nodeImage->GetTransform().SetLocalScale(isPlaying ? 1 : 0.6f);
    _button->SetEnabled(state != NodeState::Blocked);
    // Set in both cases, so that a node that is no longer the player's gives the name up.
    _button->Object().SetName(isPlayers ? "PlayerNode" : "NodeVisuals");
    _levelNumber->SetText(std::to_string(_level));
    _levelNumber->GetTransform().SetLocalScale(isPlaying ? 1.5f : 1);
    _shine->SetActive(isPlayers);
    if (auto* press = _button->Get<NodePressController>()) // other kinds of levels have pictures of their own
        press->Init(level.Type == LevelType::NORMAL ? _nodeImage.Get() : nullptr, level.Difficulty);
    _portrait->Init(_level, handlers.MapModifier);
    // Has to follow the CancelLoad above, which would otherwise stop the modifier's own picture.
    if (handlers.MapModifier)
        ApplyModifier(*handlers.MapModifier, state, level);
}

void NodeLevel::ApplyModifier(IMapModifier& modifier, NodeState state, const LevelModelShared& level) {
    if (level.Type != LevelType::NORMAL)
        modifier.DoWithNodeLevelImage(state, &level, [&](const std::string& image) {
            // The state is captured by value, as the load may end after this method has returned.
            // Until then Init's sprite and scale stay: a playing node goes from 1 to 1.5 when the
            // picture is there, the others from 0.6 to 1.
            TextureLoadManager::LoadTexture(image, *_nodeImage,
                                            {.OnSuccess = Bind(this, [this, state] {
                                                 _nodeImage->GetTransform().SetLocalScale(
                                                     state == NodeState::Playing ? 1.5f : 1);
                                                 _nodeImage->SetGreyscale(state == NodeState::Blocked);
                                             })});
        });
    modifier.DoWithPortraitContainerImage(
        [this](const std::string& image) { TextureLoadManager::LoadTexture(image, *_portraitFrame); });
    modifier.DoWithNodeScale(&level, [this](float scale) { _visuals->GetTransform().SetLocalScale(scale); });
}

void NodeLevel::SetColors(const Color& color) { _levelNumber->SetColor(color); }

NodeUserPortraitController& NodeLevel::GetPortrait() const { return *_portrait; }

// Required are the parts that the other methods use without a null check.
void NodeLevel::VisitFields(FieldVisitor& fields) {
    fields.Required("visuals", _visuals);
    fields.Required("button", _button);
    fields.Required("image", _nodeImage);
    fields.Required("number", _levelNumber);
    fields.Required("portrait", _portrait);
    fields.Required("portraitFrame", _portraitFrame);
    fields.Required("shine", _shine);
    fields.Required("textures", _textures);
    fields.Required("hardTextures", _hardTextures);
    fields.Operation<&NodeLevel::OnSelected>("OnSelected", this);
}

const std::shared_ptr<Sprite>& NodeLevel::StateTextures::Of(NodeState state) const {
    // Whatever is neither playing nor completed gets the blocked sprite.
    return state == NodeState::Playing ? Current : state == NodeState::Completed ? Played : Blocked;
}

void NodeLevel::StateTextures::VisitFields(FieldVisitor& fields) {
    fields.Required("played", Played);
    fields.Required("current", Current);
    fields.Required("blocked", Blocked);
}

void NodePressController::Init(Image* image, LevelDifficulty difficulty) {
    // Replacing the whole Look also forgets a resting sprite, so a release after a new Init can't
    // bring back the former level's picture.
    _node = {
        .Target = image, .Pressed = difficulty == LevelDifficulty::Hard ? _hardPressed : _pressed, .Resting = nullptr};
}

void NodePressController::OnButtonPressed() {
    _node.Press();
    _background.Press();
    Audio::Play("ui_node_down");
}

void NodePressController::OnButtonReleased() {
    _node.Release();
    _background.Release();
    Audio::Play("ui_node_up");
}

void NodePressController::Look::Press() {
    if (!Target || !Pressed)
        return;
    // Read at the moment of the press and not in Init, because a loaded texture may have changed
    // the sprite in between. It must be read before the pressed sprite goes in.
    Resting = Target->GetSprite();
    Target->SetSprite(Pressed);
}

void NodePressController::Look::Release() {
    // The exchange empties Resting, so a second release, or one without a press, changes nothing.
    if (Target && Resting)
        Target->SetSprite(std::exchange(Resting, nullptr));
}

void NodePressController::VisitFields(FieldVisitor& fields) {
    fields.Field("background", _background.Target);
    fields.Field("backgroundPressed", _background.Pressed);
    fields.Field("pressed", _pressed);
    fields.Field("hardPressed", _hardPressed);
}

} // namespace Lexmoor
