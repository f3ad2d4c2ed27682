#pragma once

// The strategies of a level mode (EventModeHandlers.h) whose usual behaviour drives the board.

#include "game/board/Forward.h"
#include "game/contracts/board/BoardResult.h"

#include "engine/base/Event.h"
#include "engine/base/Math.h"

#include <optional>
#include <string>

namespace Lexmoor {

class IEndLevelPopupController;
struct LevelTrackingData;

class EndLevelPopupHandler {
public:
    /// Is handed the popup, and what to call when it may go on.
    using AnimationAction = Callback<IEndLevelPopupController&, Callback<>>;

    virtual ~EndLevelPopupHandler() = default;

    /// False leads back to the map, which the handler may prepare first.
    virtual bool CanPlayNextLevel(BaseBoardController& board, const LevelModel& levelModel,
                                  bool firstTimeCompleted) = 0;
    /// Once, when the level's end has been shown.
    virtual void ShowPopup(BaseBoardController& board, const BoardConfigData& config, BoardResult result) = 0;
    virtual void SetEndLevelTitle(Locale::LocalizedTextBase& label, const LevelModel& levelModel);

    /// The board's end-of-level popup for a win, else its lose popup.
    static void ShowPopupStandard(BaseBoardController& board, const BoardConfigData& config, BoardResult result);

    /// A mode's own animation inside the popup; mostly none.
    AnimationAction EndLevelAndAnimationAction;
    void DoWithEndLevelAndAnimationAction(const Callback<const AnimationAction&>& action) const;
};

/// How the board looks and sounds.
class BoardModifier {
public:
    virtual ~BoardModifier() = default;

    /// Filled tiles, the line, the preview.
    virtual Color BaseColor() const = 0;
    /// Letters on the base colour.
    virtual Color TextColor() const = 0;
    /// Letters on the wheel, and hinted ones.
    virtual Color WheelLetterColor() const = 0;
    virtual std::string AmbianceMusic() const { return {}; }
    virtual void LoadBackground(BoardSceneController& boardScene, bool isNewLevel,
                                EventModeHandlers& eventModeHandlers);
    virtual void UpdateLevelNumber(TopBarView& topBar, int newLevel);

    /// The name of the picture behind the board.
    std::string LevelBackground;
};

/// Colours that are not given are those of the configuration.
class StaticBoardModifier : public BoardModifier {
public:
    explicit StaticBoardModifier(std::optional<Color> baseColor = {}, std::optional<Color> textColor = {},
                                 std::optional<Color> wheelLetterColor = {});

    Color BaseColor() const override { return _baseColor; }
    Color TextColor() const override { return _textColor; }
    Color WheelLetterColor() const override { return _wheelLetterColor; }

private:
    Color _baseColor;
    Color _textColor;
    Color _wheelLetterColor;
};

/// Tells analytics of a level under the mode's label. A mode that knows more of it overrides `Describe`.
class LevelTrackingHandler {
public:
    explicit LevelTrackingHandler(std::string levelType) : LevelType(std::move(levelType)) {}
    virtual ~LevelTrackingHandler() = default;

    virtual void LevelStart(BaseBoardController& board, LevelTrackingData level, bool hasStarted);
    virtual void LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t levelPoints,
                          std::int64_t totalPoints, BoardResult result, QuitReason quitReason,
                          int replacementWordsFound);
    virtual void WordFound(BaseBoardController& board, LevelTrackingData level, const std::string& word);
    virtual void ReplacementWordFound(BaseBoardController& board, LevelTrackingData level, const std::string& word,
                                      const std::string& replacedWord);

    const std::string& TrackingCategory() const { return LevelType; }

    const std::string LevelType;

protected:
    virtual void Describe(BaseBoardController& board, LevelTrackingData& level) const;
};

} // namespace Lexmoor
