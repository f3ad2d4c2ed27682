#pragma once

// How the board calls its popups, and what stands on the floors above it. All but the listeners are components.

#include "game/board/Forward.h"
#include "game/contracts/board/BoardResult.h"
#include "game/model/definitions/Dictionary.h"

#include "engine/base/Enum.h"
#include "engine/base/Event.h"

#include <memory>
#include <string>
#include <vector>

namespace Lexmoor {

class IBoardTutorialListener;
class IWordValidationLevelData;

/// Every service that is bound as this hears how each level ended.
class IBoardResultListener {
public:
    virtual ~IBoardResultListener() = default;
    virtual void OnBoardResult(BaseBoardController& board, BoardResult result,
                               const IWordValidationLevelData& wordsData) = 0;
};

/// On the root of the menu right under the board: the main menu, or the map of an event.
class IMenuUnderBoard {
public:
    virtual ~IMenuUnderBoard() = default;

    /// Prepares the saga map for the player's return.
    virtual void SetUpMapView(bool worldChange, std::shared_ptr<Texture> background) = 0;
    /// Unblurred; may be none.
    virtual std::shared_ptr<Texture> CurrentBackground() const = 0;
};

/// On the root of the title screen, which can also lie right under a board.
class ITitleScreen {
public:
    virtual ~ITitleScreen() = default;
    virtual std::shared_ptr<Texture> Background() const = 0;
};

/// On the root of the popup that a won level ends with.
class IWonLevelPopup {
public:
    virtual ~IWonLevelPopup() = default;
    virtual void Init(BaseBoardController& board) = 0;
};

class ILosePopup {
public:
    virtual ~ILosePopup() = default;
    virtual void Init(BaseBoardController& board, const std::string& loseTid) = 0;
};

/// On the root of a popup that a level opens while it is played, and that goes with it, even one that may not be left.
class ILevelPopup {
public:
    virtual ~ILevelPopup() = default;
};

class IShareScreenShotPopup {
public:
    virtual ~IShareScreenShotPopup() = default;
    virtual void SetUp(BaseBoardController& board) = 0;
};

class IDictionaryView {
public:
    virtual ~IDictionaryView() = default;
    /// The popup grows out of `from` and shrinks into `to`, which may be none. Hidden words were bought, not found.
    virtual void Init(std::vector<std::string> words, DictionaryRequestSource source, SceneObject* from,
                      SceneObject* to, std::vector<std::string> hiddenWords) = 0;
};

class IBoardTutorialManager {
public:
    virtual ~IBoardTutorialManager() = default;

    virtual void Init(BaseBoardController& board, BoardSceneController& scene) = 0;
    virtual void OnLevelLoaded() = 0;
    virtual void OnLevelIntroCompleted(const LevelModel& level) = 0;
    virtual bool IsTutorialRunning() const = 0;
};

class IBoardTutorialDispatcher {
public:
    virtual ~IBoardTutorialDispatcher() = default;
    virtual void DisconnectListener(IBoardTutorialListener& listener) = 0;
};

/// Every service that is bound as this is told of the tutorials of the open board.
class IBoardTutorialListener {
public:
    virtual ~IBoardTutorialListener() = default;

    virtual void OnDispatcherInit(IBoardTutorialDispatcher& dispatcher) = 0;
    virtual void OnDispatcherDestroy(IBoardTutorialDispatcher& dispatcher) = 0;
    virtual void OnBoardTutorialStart() = 0;
    virtual void OnBoardTutorialEnd() = 0;
};

/// Where features have their buttons around the wheel. Each place belongs to one, so that no button moves under a
/// finger.
enum class BoardPlace {
    OFFER, // or the spinning wheel, or the button to shuffle: "show_spinning_wheel_on_board", "shuffle_on_wheel"
    CHEST,
    VIDEO,
    AUDIO,
    WORD_ROW,
    KEY, // the place of the combo's score, which the key's button hides: `ComboController::SetScoreShown`
};
ENUM_NAMES(BoardPlace, OFFER, CHEST, VIDEO, AUDIO, WORD_ROW, KEY)

/// Every service that is bound as this may have a button on each new board, a variant of "board/parts/side_button",
/// which fits all places. While it has nothing to offer, it switches itself off. The board blocks it together with the
/// power-ups.
class IBoardWidgetSource {
public:
    virtual ~IBoardWidgetSource() = default;
    virtual BoardPlace Place() const = 0;
    /// None where this board goes without it.
    virtual std::shared_ptr<Template> BoardWidget(const BaseBoardController& board) const = 0;
};

/// On a feature's button that wants to know how its board fares. All that lie anywhere on the board screen are found.
class IBoardWidget {
public:
    virtual ~IBoardWidget() = default;

    /// Once, before the first level is loaded.
    virtual void Init(BaseBoardController&) {}
    virtual void OnLevelIntroCompleted() {}
    /// The player quits the level.
    virtual void OnQuitLevel() {}
};

/// The question of a quiz, which comes and goes with the board. None: nothing to fade.
class ITriviaPanel {
public:
    virtual ~ITriviaPanel() = default;

    virtual CanvasGroup* TryGetIntroAnimCanvas() = 0;
    virtual CanvasGroup* TryGetOutAnimCanvas() = 0;
};

} // namespace Lexmoor
