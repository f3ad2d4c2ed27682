#pragma once

// Fireflies fly by themselves when a fresh level opens: each reveals a word's first letter and leaves coins on the
// others. Here are the stock and the rules.

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/TrackingOpenSource.h"
#include "game/model/Sections.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

struct WordData;

/// The player's section: whether the stock has run out since fireflies were last offered.
class FireflyOfferModel : public Object, public IPlayerSection {
public:
    bool ShowOffer = false;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;
};

class IFireflyManager {
public:
    virtual ~IFireflyManager() = default;

    /// Any tutorial of the board has ended.
    Event<> TutorialFinished;
    /// The stock before, and now.
    Event<std::int64_t, std::int64_t> FirefliesAmountUpdated;

    virtual std::int64_t AmountOfFireflies() const = 0;
    virtual bool IsTutorialCompleted() const = 0;
    bool HasFireflies() const { return AmountOfFireflies() > 0; }
    bool ShowTutorial() const { return !IsTutorialCompleted() && HasFireflies(); }
    /// What fireflies leave on the tiles.
    virtual AttrDic CollectibleReward() const = 0;

    /// The campaign's next level, an endless one, or a daily puzzle that is still open. None fly in an event's levels.
    virtual bool IsCorrectGameType(const BaseBoardController* board) const = 0;
    virtual bool CanUseFireflies(const BaseBoardController* board) const = 0;
    /// The longest first.
    virtual std::vector<const WordData*> TryToFindWordsToBooster(const BaseBoardController& board) const = 0;
    /// Untracked.
    virtual void ConsumeBooster() = 0;
    /// The board's button may always ask; others get a yes once each time the stock has run out.
    virtual bool CanShowFireflyOfferPopup(TrackingOpenSource source) = 0;
};

class FireflyManager : public Object,
                       public IFireflyManager,
                       public IBoardTutorialListener,
                       public Dependency::IInjectable {
public:
    /// A bomb, a star, and whatever runs away.
    static bool TileHasCollectibleToIgnore(const Tile& tile);

    std::int64_t AmountOfFireflies() const override;
    bool IsTutorialCompleted() const override;
    AttrDic CollectibleReward() const override;
    bool IsCorrectGameType(const BaseBoardController* board) const override;
    bool CanUseFireflies(const BaseBoardController* board) const override;
    std::vector<const WordData*> TryToFindWordsToBooster(const BaseBoardController& board) const override;
    void ConsumeBooster() override;
    bool CanShowFireflyOfferPopup(TrackingOpenSource source) override;

    void OnDispatcherInit(IBoardTutorialDispatcher& dispatcher) override { _dispatcher = &dispatcher; }
    void OnDispatcherDestroy(IBoardTutorialDispatcher& dispatcher) override;
    void OnBoardTutorialStart() override {}
    void OnBoardTutorialEnd() override { TutorialFinished(); }

    void InjectMembers(Dependency::Injector& injector) override;

private:
    void OnInjected();
    void OnResourcesModified();

    ConfigModel* _config = nullptr;
    PlayerModel* _player = nullptr;
    FireflyOfferModel* _offer = nullptr;
    IBoardTutorialDispatcher* _dispatcher = nullptr;
    std::int64_t _lastAmountOfFireflies = 0;
    Subscription _resourcesModified;
};

class FireflyInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Lexmoor
