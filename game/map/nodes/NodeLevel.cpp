#include "game/map/nodes/NodeLevel.h"

#include "game/contracts/Service.h"
#include "game/map/nodes/NodeUserPortrait.h"
#include "game/model/levels/LevelModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/EventModeHandlers.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void NodeLevel::Init(NodeState state, const LevelModelShared& level, IMapLevelLoader& levelLoader,
                     const EventModeHandlers& handlers) {
    _level = level.Level;
    _levelLoader = &levelLoader;
    const bool isPlaying = state == NodeState::Playing;
    bool isPlayers = false;
    if (handlers.MapModifier)
        handlers.MapModifier->DoIfPlayer(_level, Service<PlayerModel>().CampaignLanguage(),
                                         [&isPlayers] { isPlayers = true; }, {});

    Object().SetName("level_" + std::to_string(_level));
    TextureLoadManager::CancelLoad(*_nodeImage);
    _nodeImage->SetSprite(isPlaying                       ? _currentTexture
                          : state == NodeState::Completed ? _playedTexture
                                                          : _blockedTexture);
    _nodeImage->SetGreyscale(false);
    _nodeImage->GetTransform().SetLocalScale(isPlaying ? 1 : 0.6f);
    _button->SetEnabled(state != NodeState::Blocked);
    _button->Object().SetName(isPlayers ? "PlayerNode" : "NodeVisuals");
    _levelNumber->SetText(std::to_string(_level));
    _levelNumber->GetTransform().SetLocalScale(isPlaying ? 1.5f : 1);
    _shine->SetActive(isPlayers);
    _portrait->Init(_level, handlers.MapModifier);
    if (handlers.MapModifier)
        ApplyModifier(*handlers.MapModifier, state, level);
}

void NodeLevel::ApplyModifier(IMapModifier& modifier, NodeState state, const LevelModelShared& level) {
    if (level.Type != LevelType::NORMAL)
        modifier.DoWithNodeLevelImage(state, &level, [&](const std::string& image) {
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

void NodeLevel::VisitFields(FieldVisitor& fields) {
    fields.Required("visuals", _visuals);
    fields.Required("button", _button);
    fields.Required("image", _nodeImage);
    fields.Required("number", _levelNumber);
    fields.Required("portrait", _portrait);
    fields.Required("portraitFrame", _portraitFrame);
    fields.Required("shine", _shine);
    fields.Required("played", _playedTexture);
    fields.Required("current", _currentTexture);
    fields.Required("blocked", _blockedTexture);
    fields.Operation<&NodeLevel::OnSelected>("OnSelected", this);
}

void NodePressController::Init(Image& image, LevelDifficulty difficulty) {
    _nodeImage = &image;
    _isHard = difficulty == LevelDifficulty::Hard;
    Show(false);
}

void NodePressController::OnButtonPressed() {
    Show(true);
    Audio::Play("ui_node_down");
}

void NodePressController::OnButtonReleased() {
    Show(false);
    Audio::Play("ui_node_up");
}

void NodePressController::Show(bool isPressed) {
    (_isHard ? _hardLook : _defaultLook).Show(_nodeImage, isPressed);
    _backgroundLook.Show(_background, isPressed);
}

void NodePressController::Look::Show(Image* image, bool isPressed) const {
    if (const auto& sprite = isPressed ? Pressed : Normal; image && sprite)
        image->SetSprite(sprite);
}

void NodePressController::Look::VisitFields(FieldVisitor& fields) {
    fields.Field("normal", Normal);
    fields.Field("pressed", Pressed);
}

void NodePressController::VisitFields(FieldVisitor& fields) {
    fields.Field("background", _background);
    fields.Field("backgroundLook", _backgroundLook);
    fields.Field("defaultLook", _defaultLook);
    fields.Field("hardLook", _hardLook);
}

} // namespace Lexmoor
