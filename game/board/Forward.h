/*
 * Declares class names alone, so that headers which use these types only by pointer or reference
 * needn't include their definitions. Code that calls their members, derives from them or needs
 * their size must include the full header.
 */
#pragma once

// The board's classes, and those of other floors that its headers only name.

#include "game/model/Forward.h"

namespace Engine {
class Button;
class CanvasGroup;
class ClipAnimation;
class Image;
class RawImage;
class SceneObject;
class Sprite;
class Template;
class Text;
class Texture;
class TimelineDirector;
} // namespace Engine

namespace Brindle::Locale {
class LocalizedTextBase;
class LocalizedTextMesh;
} // namespace Brindle::Locale
namespace Brindle::UI {
class UIScreen;
}

namespace Lexmoor {

class BaseBoardAnimationManager;
class BaseBoardController;
class BoardAnimator;
class BoardBackgroundLoader;
class BoardGenerator;
class BoardSceneController;
class BoardTextFeedbackController;
class CollectibleSpawner;
class ComboController;
class EventModeHandlers;
class GameModeManager;
class HintArrowController;
class HintManager;
class ICollectible;
class LetterBox;
class LetterSelector;
class MessageSystemController;
class PowerUpButtonController;
class Tile;
class TimeLeftController;
class TopBarController;
class TopBarView;
class WordPreview;
class WordValidationManager;
// The keyword should agree with the definition, since some compilers warn about a mix of struct
// and class.
struct BoardConfigData;

} // namespace Lexmoor
