#pragma once

#include "game/board/Forward.h"

#include "engine/base/Ref.h"

#include <memory>
#include <string>

namespace Lexmoor {

class CustomBackground;
class CustomTile;
class CustomWheel;

/// What the board screen hands its controller for a level. Screens are named by their paths.
struct BoardConfigData {
    Ref<SceneObject> TilesBackLayer;
    /// In front of what darkens the board while a tile is picked.
    Ref<SceneObject> TilesFrontLayer;
    Ref<SceneObject> BoardFxContainer;
    /// Where a mode puts what is its own, such as a panel: behind the tiles. It is made by the mode's controller, from
    /// a template, and goes with the board.
    Ref<SceneObject> ModeLayer;
    /// In front of all but the tutorials, as wide and high as the board: for what floats by and can be tapped.
    Ref<SceneObject> BubbleLayer;
    Ref<SceneObject> LeftButtonsContainer;
    Ref<SceneObject> RightButtonsContainer;

    Ref<Lexmoor::BoardAnimator> BoardAnimator;
    Ref<Lexmoor::CollectibleSpawner> CollectibleSpawner;
    Ref<Lexmoor::ComboController> ComboController;
    Ref<Lexmoor::LetterSelector> LetterSelector;
    Ref<Lexmoor::MessageSystemController> MessageSystemController;
    Ref<Lexmoor::TimeLeftController> TimeLeftController;
    Ref<Lexmoor::TopBarController> TopBarController;

    std::shared_ptr<Template> TileTemplate;
    std::shared_ptr<Template> TravelingLetterTemplate;
    std::shared_ptr<Template> TravelingLetterHintTemplate;
    std::shared_ptr<Template> TravelingLetterForLetterSelection;
    std::shared_ptr<Template> TravelingLetterMultiplayer;
    std::shared_ptr<Template> TravelingExtraScoreMultiplayer;

    std::string EndLevelPopupTemplate;
    std::string LosePopupTemplate;
    std::string DictionaryViewControllerTemplate;

    std::shared_ptr<const Lexmoor::CustomTile> CustomTile;
    std::shared_ptr<const Lexmoor::CustomBackground> CustomBackground;
    std::shared_ptr<const Lexmoor::CustomWheel> CustomWheel;

    float SecondsBetweenLettersReveal = 0.1f;
    float DelayBeforeLevelEndAnim = 0;
    int TileSeparation = 1;

    /// What a template can say of it.
    void VisitFields(FieldVisitor& fields);
};

} // namespace Lexmoor
