/*
 * Runs the popup after a lost level. Init must come first: it sets the text and keeps the board's
 * scene, which the two buttons act on. Both go through Answer, which closes the popup and hands
 * over the scene, and then replay or quit.
 */
#include "game/map/campaign/LosePopupController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/ui/popups/Popups.h"

#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"

namespace Lexmoor {

void LosePopupController::Init(BaseBoardController& board, const std::string& loseTid) {
    Audio::Play("sfx_stinger_negative_01");
    _description->SetTextKey(loseTid);
    _board = &board.BoardScene();
}

void LosePopupController::Replay() {
    if (BoardSceneController* board = Answer("btn_main"))
        board->ReplayCurrentLevel();
}

void LosePopupController::Exit() {
    if (BoardSceneController* board = Answer("btn_close"))
        board->QuitLevel(false, false);
}

BoardSceneController* LosePopupController::Answer(const char* sound) {
    // Before Init, or after an answer, there is no scene: no sound plays and nothing is closed.
    if (_board) {
        Audio::Play(sound);
        PopPopup(*this);
    }
    return std::exchange(_board, nullptr);
}

void LosePopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("description", _description);
    fields.Operation<&LosePopupController::Replay>("Replay", this);
    fields.Operation<&LosePopupController::Exit>("Exit", this);
}

} // namespace Lexmoor
