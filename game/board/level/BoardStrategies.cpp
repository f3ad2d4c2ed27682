/*
 * Gives a level mode its usual behaviour for the end popup, the look of the board and analytics,
 * which a mode can override piece by piece. The popup part picks a template by result and lets the
 * board configure what is pushed. The look part settles its colours once, when it is constructed,
 * and keeps the background's name after loading it. The tracking part passes each event through
 * `Describe` before sending it, so one override reaches all of them.
 */
#include "game/board/level/BoardStrategies.h"

#include "game/board/level/BaseBoardController.h"
#include "game/board/screen/BoardBackgroundLoader.h"
#include "game/board/screen/BoardSceneController.h"
#include "game/hud/TopBarView.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/levels/LevelModel.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/base/ColorText.h"

namespace Lexmoor {
namespace {

// A given colour wins without the configured text being parsed; text that is no colour yields
// `kClear`.
Color GivenOr(const std::optional<Color>& given, const std::string& configured) {
    return given ? *given : ParseColor(configured).value_or(kClear);
}

} // namespace

void EndLevelPopupHandler::SetEndLevelTitle(Locale::LocalizedTextBase& label, const LevelModel& levelModel) {
    label.SetLocalizedTextKey(
        Locale::LocalizeTextKey("level_complete_subtitle").AddParamText(std::to_string(levelModel.Level)));
}

void EndLevelPopupHandler::ShowPopupStandard(BaseBoardController& board, const BoardConfigData& config,
                                             BoardResult result) {
    // Anything other than `Success` gets the lose popup. The board fills in either one through the
    // bound method.
    if (result == BoardResult::Success)
        PushPopup<IWonLevelPopup>(config.EndLevelPopupTemplate,
                                  Bind<&BaseBoardController::ConfigureEndLevelPopup>(&board));
    else
        PushPopup<ILosePopup>(config.LosePopupTemplate, Bind<&BaseBoardController::ConfigureLevelLosePopup>(&board));
}

void EndLevelPopupHandler::DoWithEndLevelAndAnimationAction(const Callback<const AnimationAction&>& action) const {
    // With no animation set, `action` is not called at all, so a caller must not wait for it in
    // order to go on.
    if (EndLevelAndAnimationAction)
        action(EndLevelAndAnimationAction);
}

void BoardModifier::LoadBackground(BoardSceneController& boardScene, bool, EventModeHandlers&) {
    // The name can be read only after the load, as it comes from the loader. This default ignores
    // whether the level is new and the mode's handlers.
    boardScene.BackgroundLoader().LoadLevelBackground(boardScene.CurrentLevel());
    LevelBackground = boardScene.BackgroundLoader().LoadedTexture();
}

void BoardModifier::UpdateLevelNumber(TopBarView& topBar, int newLevel) { topBar.UpdateLevel(newLevel); }

StaticBoardModifier::StaticBoardModifier(std::optional<Color> baseColor, std::optional<Color> textColor,
                                         std::optional<Color> wheelLetterColor) {
    // The configuration is read here and not again, so a later change there does not recolour an
    // existing modifier. All three settings are read even when every colour is given.
    const ConfigModel& config = Service<ConfigModel>();
    _baseColor = GivenOr(baseColor, config.GetGlobal<std::string>("board_base_color"));
    _textColor = GivenOr(textColor, config.GetGlobal<std::string>("board_text_color"));
    _wheelLetterColor = GivenOr(wheelLetterColor, config.GetGlobal<std::string>("wheel_letter_color"));
}

void LevelTrackingHandler::LevelStart(BaseBoardController& board, LevelTrackingData level, bool hasStarted) {
    // `level` is a copy, so the label set on it does not reach the caller's data.
    Describe(board, level);
    Service<TrackingManager>().LevelStart(level, hasStarted);
}

void LevelTrackingHandler::LevelEnd(BaseBoardController& board, LevelTrackingData level, std::int64_t levelPoints,
                                    std::int64_t totalPoints, BoardResult result, QuitReason quitReason,
                                    int replacementWordsFound) {
    Describe(board, level);
    LevelEndTrackingData end{.Result = result,
                             .Quit = quitReason,
                             .LevelPoints = levelPoints,
                             .TotalPoints = totalPoints,
                             .TimePlayed = board.TimePlayed,
                             .ReplacementWordsFound = replacementWordsFound};
    // The combinations have to be in `end` before it is sent.
    board.ValidatorTracker().AddTrackingGameData(end.Combinations);
    Service<TrackingManager>().LevelEnd(level, end);
}

void LevelTrackingHandler::WordFound(BaseBoardController& board, LevelTrackingData level, const std::string& word) {
    Describe(board, level);
    Service<TrackingManager>().WordFound(level, word);
}

void LevelTrackingHandler::ReplacementWordFound(BaseBoardController& board, LevelTrackingData level,
                                                const std::string& word, const std::string& replacedWord) {
    Describe(board, level);
    Service<TrackingManager>().ReplacementWordFound(level, word, replacedWord);
}

void LevelTrackingHandler::Describe(BaseBoardController&, LevelTrackingData& level) const {
    // The one thing the usual version adds is the mode's label. An override replaces this, so it
    // must set the label itself or call this version.
    level.LevelType = LevelType;
}

} // namespace Lexmoor
