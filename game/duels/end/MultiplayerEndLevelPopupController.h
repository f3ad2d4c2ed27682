#pragma once

// The end of a duel: who won, both scores, and the trophies for them. It is left by its buttons alone.

#include "game/contracts/engagement/GameNotificationMessageController.h"
#include "game/duels/match/MatchInfo.h"
#include "game/ui/BackButtonManager.h"

#include "engine/scene/Component.h"
#include "engine/scene/RoutineGroup.h"

namespace Engine {
class CanvasGroup;
class Image;
class SceneObject;
class Slider;
class Sprite;
class Text;
} // namespace Engine

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class BaseBoardController;
class MultiplayerPortraitController;
class ParentSwaper;

class MultiplayerEndLevelPopupController : public Component, public ICloseScreen, public IBannerGate {
public:
    static constexpr const char* kTemplate = "duels/end/EndOfMatch";

    void Init(const MatchInfoPtr& match, BaseBoardController& board);
    /// Not while the scores are counted.
    bool AllowsBanners() const override;

    /// The back key does nothing. A lock would also hold what may lead on from here, such as a tapped banner.
    void CloseScreen() override {}
    // The ways out of the popup. Only the first one taken counts.
    void Exit() { Leave({}); }
    void Rematch();
    /// The opponent has asked first.
    void AcceptRematch(const MatchInfoPtr& match);
    void AddFriend();

    void VisitFields(FieldVisitor& fields) override;

private:
    /// How one of the results looks.
    struct Visuals {
        Ref<SceneObject> PortraitContainer;
        Ref<MultiplayerPortraitController> PlayerPortrait;
        Ref<MultiplayerPortraitController> OpponentPortrait;
        std::shared_ptr<Sprite> BannerSprite;
        std::string BannerTid;

        void VisitFields(FieldVisitor& fields);
    };

    void BorrowTopBar();
    void ShowResult();
    Routine CountScores();
    Routine Celebrate();
    void FlyTrophy(const Image& icon);
    void Leave(Callback<> onExitBoard);

    Ref<Text> _playerScore;
    Ref<Text> _opponentScore;
    /// Full when the player has all the points.
    Ref<Slider> _progressBarTiles;
    Ref<CanvasGroup> _fakeTopBar;
    Ref<Text> _trophies;
    /// How many trophies are for winning.
    Ref<Locale::LocalizedTextBase> _winBonus;
    Ref<Image> _trophyIcon;
    Ref<SceneObject> _foreground;
    Ref<SceneObject> _nextButton;
    Visuals _winVisuals;
    Visuals _loseVisuals;
    Visuals _drawVisuals;
    Ref<SceneObject> _winFxContainer;
    Ref<SceneObject> _bottomButtons;
    Ref<SceneObject> _addFriendButton;
    Ref<Image> _bannerImage;
    Ref<Locale::LocalizedTextBase> _bannerText;

    MatchInfoPtr _match;
    Ref<BaseBoardController> _board;
    Ref<ParentSwaper> _dictionaryButton;
    bool _isLeaving = false;
    RoutineGroup _routines;
};

/// The places between which the scores' bar swings before it rests at `end`: to alternate sides of the middle.
std::vector<float> SwingsTo(float end);

} // namespace Lexmoor
