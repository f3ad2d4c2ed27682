#pragma once

// How a duel looks on the board: both players' panels above the tiles, and their colours on the words.

#include "game/board/level/GameModeManager.h"

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

#include <array>
#include <set>

namespace Lexmoor {

class CustomTile;
class ExtraScoreCollectible;
class MatchInfo;
class MultiplayerGameManager;
class MultiplayerPortraitController;
struct SocialData;

/// One player's score.
class MultiplayerIngamePanelController : public Component {
public:
    void Init(const SocialData& player, const Color& color);
    void SetScore(int score);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _background;
    Ref<MultiplayerPortraitController> _portrait;
    Ref<Text> _score;
    /// Flashes with each point.
    Ref<ClipAnimation> _effectToTrigger;
};

/// The two players' panels, which slide in with the match, and out after it.
class MultiplayerIngameController : public Component {
public:
    static constexpr const char* kTemplate = "duels/board/panels";

    void Init(const MatchInfo& match, MultiplayerGameManager& manager);
    /// Where points fly to.
    SceneObject& GetScoreObject(size_t playerIndex) const { return _panels.at(playerIndex)->Object(); }

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

private:
    void OnFinished();

    std::vector<Ref<MultiplayerIngamePanelController>> _panels;
    Ref<SceneObject> _toMove;
    Ref<SceneObject> _tweeningTargetIn;
    Ref<SceneObject> _tweeningTargetOut;
    /// Says that the connection is awaited.
    Ref<SceneObject> _awaited;
};

class MultiplayerViewController : public GameModeView {
public:
    MultiplayerViewController(BaseBoardController& board, MultiplayerGameManager& manager);

    /// Paints the tiles, then sends a copy of each letter to the player's panel.
    void ShowWord(const WordData& word, size_t playerIndex, Callback<> onLetterArrived, Callback<> onAllArrived);
    void FlyToken(ExtraScoreCollectible& token, size_t playerIndex, int points, Callback<> onPoint,
                  Callback<> onArrived);

private:
    Routine FlyLetters(std::vector<Ref<Tile>> tiles, size_t playerIndex, Callback<> onLetterArrived,
                       Callback<> onAllArrived);

    Ref<MultiplayerIngameController> _panels;
    std::array<Color, 2> _colors;
    std::array<std::shared_ptr<const CustomTile>, 2> _customTiles;
    std::set<const Tile*> _filledTiles;
    int _praises = 0;
};

} // namespace Lexmoor
