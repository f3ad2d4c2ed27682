// What the menus' tutorials wait for.

#include "game/contracts/tutorials/TutorialLimiterManager.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/map/menu/MenuParts.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/levels/LevelManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/modes/GameFlowHelper.h"
#include "game/tutorials/Register.h"
#include "game/tutorials/board/TutorialTrigger.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialComponent.h"
#include "framework/ui/tutorials/ITutorialObserver.h"

#include "engine/assets/Registry.h"
#include "engine/base/Console.h"
#include "engine/base/Fields.h"

namespace Lexmoor {
namespace {

using Tutorial::TutorialComponent;

/// Raises the limit when its tutorial begins.
class TutorialLimitObserver : public DataAsset, public Tutorial::ITutorialObserver {
    void OnTriggered(Tutorial::ITutorial&) override {
        auto& limiter = Service<TutorialLimiterManager>();
        limiter.OnTutorialStarted();
        limiter.OnLimitedTutorialStarted(_limitType);
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("limitType", _limitType); }

    TutorialLimiterType _limitType = TutorialLimiterType::EndLevel;
};

/// Holds its tutorial back from the moment the limit is raised until it is lifted.
class TutorialLimitComponent : public TutorialComponent {
    void Start() override {
        Reset();
        Complete();
        TutorialLimiterManager& limiter = Service<TutorialLimiterManager>();
        _raised = limiter.LimitedTutorialStarted.Subscribe([this](TutorialLimiterType type) {
            if (type == _limitType)
                TutorialComponent::Reset();
        });
        _lifted = limiter.LimitedTutorialUnblocked.Subscribe([this](TutorialLimiterType type) {
            if (type == _limitType)
                Complete();
        });
    }
    void Reset() override {
        TutorialComponent::Reset();
        _raised.Reset();
        _lifted.Reset();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("limitType", _limitType); }

    TutorialLimiterType _limitType = TutorialLimiterType::EndLevel;
    Subscription _raised;
    Subscription _lifted;
};

/// The next level has no lesson of its own. Last in a trigger, it is asked only when the tutorial could start.
class NoLessonAheadTutorialComponent : public TutorialComponent {
    bool Completed() const override { return !HasOwnLesson(Service<PlayerModel>().HighestLevelNotCompleted()); }
};

/// The player has been on the page to which the tutorial leads.
class PageVisitedTutorialComponent : public TutorialComponent {
    bool Completed() const override { return Service<ITutorialPopupsHistory>().HasVisited(_page); }
    void VisitFields(FieldVisitor& fields) override { fields.Required("page", _page); }

    TaughtPage _page = TaughtPage::Shop;
};

/// Two tutorial globals switch the tutorial on, and name the first version of the game that has it.
class IsTutorialActiveTutorialComponent : public TutorialComponent {
    void Start() override {
        Reset();
        if (_globalBoolKey.empty())
            return Console::Error("[IS TUTORIAL ACTIVE] Global bool key is not set up");
        if (_globalVersionKey.empty())
            return Console::Error("[IS TUTORIAL ACTIVE] Global version key is not set up");
        const bool isOn = Read("bool", _globalBoolKey).AsValue().ToBool();
        const std::string version = Read("version", _globalVersionKey).AsValue().ToString();
        if (isOn && !version.empty() && VersionUtils::IsAppWithin(version))
            Complete();
    }
    static Attr Read(const std::string& kind, const std::string& key) {
        const Attr value = Service<ConfigModel>().GetTutorialGlobal(key);
        if (value.IsNullOrEmpty())
            Console::Error("[IS TUTORIAL ACTIVE] Global " + kind + " key " + key + " is not in config");
        return value;
    }
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("globalBoolKey", _globalBoolKey);
        fields.Field("globalVersionKey", _globalVersionKey);
    }

    std::string _globalBoolKey;
    std::string _globalVersionKey;
};

/// A screen is shown when the player has reached the level that a tutorial global names.
class NodeReachedTutorialComponent : public TutorialComponent {
    void Start() override {
        Reset();
        if (_globalKey.empty())
            Console::Error("[NODE REACHED TRIGGER] MUST NEED A GLOBAL");
        const int nodeIndex = Service<ConfigModel>().GetTutorialGlobal<int>(_globalKey);
        _screenShown = UI::Screens().ShownScreen().Subscribe([this, nodeIndex](UIScreen&) {
            if (Service<PlayerModel>().LanguagesProgressionData.MaxLevel() >= nodeIndex)
                Complete();
        });
    }
    void Reset() override {
        TutorialComponent::Reset();
        _screenShown.Reset();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("globalKey", _globalKey); }

    std::string _globalKey;
    Subscription _screenShown;
};

/// The player stands at the campaign's last level, or with `inverse` before it, when the tutorial begins to wait.
class PlayerAtMaxLevelTutorialComponent : public TutorialComponent {
    void Start() override {
        const PlayerModel& player = Service<PlayerModel>();
        const bool isAtMax = player.HighestLevelNotCompleted() >= Service<LevelManager>().Levels.GetNumOfLevels();
        TutorialComponent::Reset(); // after a restart it may be another player
        if (isAtMax != _inverse && !(_preventOnFastPlay && GameFlowHelper::IsFastPlayActive(player)))
            Complete();
    }
    void Reset() override {}
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("inverse", _inverse);
        fields.Field("preventOnFastPlay", _preventOnFastPlay);
    }

    bool _inverse = false;
    bool _preventOnFastPlay = false;
};

/// The top screen, or the menu's selected page, has `screen` in its name and is at rest.
class PlayerAtStableScreenTutorialComponent : public TutorialComponent {
    bool Completed() const override {
        const UI::IUIScreenManager& screens = UI::Screens();
        const UIScreen* top = screens.UpdatingStack() ? nullptr : screens.TopScreen();
        if (!top || !top->Object().IsActive() || top->IsTransitioning() || !IsStable(*top))
            return false;
        const auto* menu = top->Get<PortraitMenuControl>();
        const PortraitPage* page = menu ? menu->SelectedItemPage() : nullptr;
        return IsWanted(*top) || (page && IsWanted(*page) && IsStable(*page));
    }
    bool IsWanted(const Component& screen) const { return screen.Name().find(_screen) != std::string::npos; }
    static bool IsStable(const Component& screen) {
        const auto* verifier = screen.Get<IStableForTutorialVerifierComponent>();
        return !verifier || verifier->IsStableForTutorial();
    }
    void VisitFields(FieldVisitor& fields) override { fields.Field("screen", _screen); }

    std::string _screen;
};

} // namespace

void RegisterMenuTutorialTriggers(Registry& registry) {
    registry.Add<TutorialLimitObserver>("TutorialLimitObserver");
    registry.Add<TutorialLimitComponent>("TutorialLimitComponent");
    registry.Add<NoLessonAheadTutorialComponent>("NoLessonAheadTutorialComponent");
    registry.Add<PageVisitedTutorialComponent>("PageVisitedTutorialComponent");
    registry.Add<IsTutorialActiveTutorialComponent>("IsTutorialActiveTutorialComponent");
    registry.Add<NodeReachedTutorialComponent>("NodeReachedTutorialComponent");
    registry.Add<PlayerAtMaxLevelTutorialComponent>("PlayerAtMaxLevelTutorialComponent");
    registry.Add<PlayerAtStableScreenTutorialComponent>("PlayerAtStableScreenTutorialComponent");
}

} // namespace Lexmoor
