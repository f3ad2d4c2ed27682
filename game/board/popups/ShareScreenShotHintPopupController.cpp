/*
 * Shows the screenshot once its file can be read, and passes the player's choice of channel to the
 * share service together with the board. SetUp supplies that board and has the popup close whether
 * sharing becomes ready or fails. Loading starts separately, when the component is enabled.
 */
#include "game/board/popups/ShareScreenShotHintPopupController.h"

#include "game/board/level/BaseBoardController.h"
#include "game/model/utils/LXUtils.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/base/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void ShareScreenShotHintPopupController::SetUp(BaseBoardController& board) {
    _board = &board;
    Service<IShareController>().OnShareReady.Add(Bind<&ShareScreenShotHintPopupController::OnClose>(this));
    Service<IShareController>().OnShareFailed.Add(Bind<&ShareScreenShotHintPopupController::OnClose>(this));
}

void ShareScreenShotHintPopupController::OnEnable() { StartRoutine(ShowWhenWritten(LXUtils::GetScreenShotPath(true))); }

// The path is taken by value because the routine goes on after its caller's temporary string is
// gone.
Routine ShareScreenShotHintPopupController::ShowWhenWritten(std::string path) {
    _screenShot->SetEnabled(false);
    std::optional<std::string> png;
    // The file may not be there yet, so it is tried again every tenth of a second, with the image
    // switched off meanwhile.
    while (!(png = ReadWholeFile(path)))
        co_await Seconds(0.1);
    _screenShot->SetSprite(std::make_shared<Sprite>(co_await Texture::FromFileAsync(std::move(*png))));
    _screenShot->SetEnabled(true);
}

void ShareScreenShotHintPopupController::Share(ShareType type) {
    Service<IShareController>().ScreenShotShare(type, _board);
}

void ShareScreenShotHintPopupController::OnClose() {
    // The close button and both share events lead here; only the first call pops the popup.
    if (std::exchange(_isClosing, true))
        return;
    PopPopup(*this);
    Audio::Play("btn_close");
}

void ShareScreenShotHintPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("screenShot", _screenShot);
    fields.Operation<&ShareScreenShotHintPopupController::OnShareByEmail>("OnShareByEmail", this);
    fields.Operation<&ShareScreenShotHintPopupController::OnShareBySMS>("OnShareBySMS", this);
    fields.Operation<&ShareScreenShotHintPopupController::OnShareOthers>("OnShareOthers", this);
    fields.Operation<&ShareScreenShotHintPopupController::OnClose>("OnClose", this);
}

} // namespace Lexmoor
