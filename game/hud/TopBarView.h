#pragma once

// The strip at the top of the map and of every board: counters, the level's number, the buttons. A screen has a
// `TopBarController`, which makes it and says which parts show:
//
//     use top_bar "hud/top-bar" { showBackButton: false }

#include "game/contracts/TrackingOpenSource.h"
#include "game/model/resources/ResourceType.h"
#include "game/ui/BackButtonManager.h"

#include "framework/dependency/Service.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

namespace Engine {
class Button;
class CanvasGroup;
class ClipAnimation;
class Image;
class Template;
class Text;
} // namespace Engine

namespace Brindle::Locale {
class LocalizedTextBase;
class LocalizeTextKey;
} // namespace Brindle::Locale

namespace Lexmoor {

class BaseBoardController;
class ButterflyPointsContanier;
class CounterComponent;
class ParentSwaper;
class SaleFlagWidget;

// What the bar's buttons open lies above it. These stand on the roots of those screens.

class IMainMenu {
public:
    virtual ~IMainMenu() = default;
    virtual void GoToShop(TrackingOpenSource source) = 0;
};

/// Of the template "BonusWordsPopup".
class IBonusWordsPopup {
public:
    virtual ~IBonusWordsPopup() = default;
    virtual void Init(BaseBoardController* board, SceneObject& from) = 0;
};

/// Of the template "MoreButtonPopup".
class IBoardMorePopup {
public:
    virtual ~IBoardMorePopup() = default;
    virtual void Init(SceneObject& anchor) = 0;
};

/// Of the template "Tutorials/PopupTutorialTournamentVariant".
class ITournamentTutorialPopup {
public:
    virtual ~ITournamentTutorialPopup() = default;
    virtual void Init() = 0;
};

struct TopBarParts {
    bool ShowBackButton = true;
    bool ShowSettingsBisButton = false;
    bool ShowBoardTravelPoints = true;
    bool ShowBonusWordsButton = true;
    bool ShowButterflyContainer = true;
    bool ShowDictionaryButton = true;
    bool ShowGold = true;
    bool ShowStars = false;
    bool ShowTravelPoints = true;
    bool ShowTrophies = false;
    bool ShowGems = false;
};

class TopBarView : public Component {
public:
    /// One counter.
    struct ResourceContainer {
        Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::GOLD;
        /// The key of a word before the amount.
        std::string ExtraKey;
        bool UpdateAutomatically = true;
        Ref<ParentSwaper> Container;
        Ref<Text> AmountLabel;
        Ref<Image> Background;
        Ref<Image> Icon;

        void SetActive(bool isActive) const;
        bool IsActive() const;
        void Fade(float alpha, float seconds) const;
        void VisitFields(FieldVisitor& fields);
    };

    /// The board under the bar, for the bonus-words popup.
    BaseBoardController* BaseBoard = nullptr;
    /// A duel takes the shop away.
    bool CanOpenShop = true;
    /// A duel or a round of questions is lost with its board: the home button leaves it as the back key does.
    bool AsksBeforeHome = false;

    void Init(const TopBarParts& parts);

    // Counters.
    /// None for a kind that the bar doesn't count.
    ResourceContainer* GetResourceContainer(ResourceType type);
    void UpdateView();
    void SwapParentForContainer(SceneObject* newParent, ResourceType type);
    void RestoreContainerParent(ResourceType type);
    void RestoreAllContainersParent();
    void DisplaySmallCoinsContainer();
    void BumpMultiplayerContainer();

    // The title.
    void UpdateLevel(int level);
    /// With the number that counts on through the endless replay.
    void UpdateLevelRandom();
    /// In place of a number.
    void ShowLevelName(const std::string& key);
    void ShowSingleLineTitle(const std::string& key, const std::vector<std::string>& parameters = {});

    // A tournament's points take the place of the level's until they are hidden as often as they were shown.
    void ShowEventContainer();
    void HideEventContainer();
    void ResetEventContainer();

    void MakeDictionaryAppear();
    void MakeDictionaryDisappear(bool instant);
    bool ShowDictionaryButtonAlert() const;
    void SetShowDictionaryButtonAlert(bool isShown);
    /// The home button opens the board's menu from now on, which holds the dictionary, too.
    void ActivateMoreButton();

    /// Also locks the back key.
    void SetInteractable(bool isInteractable);
    void OnAppear();
    void OnDisappear();

    void SetOnBonusWordPopupShownAction(Callback<> action) { _onBonusWordPopupShown = std::move(action); }
    // Are called once, when the counter has come in after the bar's start.
    void SetOnTrophiesAnimationFinishedAction(Callback<> action) { _onTrophiesAnimationFinished = std::move(action); }
    void SetOnCalendarAnimationFinishAction(Callback<> action) { _onCalendarAnimationFinished = std::move(action); }

    /// Shows the menu at once, and takes every screen above it away.
    static void ReturnToMenu();
    void OnBackPressed();
    void OnHomePressed();
    void OnSettingPressed();
    void OnBuyButtonPressed();
    void OnBonusWordPressed();
    void OnScorePressed();
    void OnEventPressed();
    void OnMultiplayerTrophiesPressed();
    void OnCalendarStarsPressed();

    Button& BackButton() const;
    Button& ExitButton() const;
    Button& HomeButton() const;
    Button& BonusWordsButton() const;
    Button& DictionaryButton() const;
    Button& InfoButton() const;
    Button& ShopButton() const;
    Image& BonusWordsCircle() const;
    ButterflyPointsContanier& ButterflyPointsContainer() const;
    CounterComponent& EventTimer() const;
    Image& EventTimerBackground() const;

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override;
    void OnStart() override;

private:
    ResourceContainer& ContainerOf(ResourceType type);
    void UpdateChapter();
    void ShowLevel(const std::string& number);
    void ShowLevel(const Locale::LocalizeTextKey& text);
    void FadeLevelPoints(float alpha);
    void PlayWidgets(bool forwards);
    Routine CallWhenAtRest(ResourceType counter, Callback<> action);

    Ref<Button> _backButton, _exitButton, _homeButton, _settingsButton, _bonusWordsButton, _dictionaryButton,
        _infoButton, _travelPointsButton, _eventsPointsButton, _shopButton;
    Ref<Image> _bonusWordsCircle, _eventTimerBackground;
    Ref<SceneObject> _bonusWordsAlert, _dictionaryButtonAlert, _shopMark, _homeIcon, _moreIcon;
    Ref<Locale::LocalizedTextBase> _levelNumTxt, _singleTitleText;
    Ref<Text> _chapterNumTxt;
    Ref<ButterflyPointsContanier> _butterflyPointsContainer;
    Ref<SaleFlagWidget> _saleFlag;
    Ref<CounterComponent> _eventTimer;
    Ref<CanvasGroup> _input;
    float _eventFadeDuration = 0.5f;
    std::vector<ResourceContainer> _containers;
    ResourceContainer _smallCoinsContainer;
    std::vector<Ref<ClipAnimation>> _widgetAnimations;

    BackButtonLock _backKey;
    Tween _dictionaryMotion;
    int _showEventCount = 0;
    bool _moreButton = false;
    Callback<> _onBonusWordPopupShown, _onTrophiesAnimationFinished, _onCalendarAnimationFinished;
};

class TopBarController : public Component {
public:
    /// Made when it is first asked for, also while the screen is still hidden.
    Lexmoor::TopBarView& TopBarView();

    void VisitFields(FieldVisitor& fields) override;
    void OnCreate() override { TopBarView(); }

private:
    std::shared_ptr<Template> _viewTemplate;
    TopBarParts _parts;
    Ref<Lexmoor::TopBarView> _view;
};

/// Shakes on the shop button while a timed offer runs.
class SaleFlagWidget : public Component {
public:
    void Refresh();

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;
    void OnDisable() override { _shake.Pause(); }

private:
    float _strength = 15;
    int _vibrato = 5;
    float _randomness = 90;
    float _moveDuration = 0.3f;
    float _waitDuration = 1;
    Tween _shake;
};

} // namespace Lexmoor
