#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/contracts/social/Social.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// Shows the picture that the board has just taken, and sends it to friends who may help.
class ShareScreenShotHintPopupController : public Component, public IShareScreenShotPopup {
public:
    void SetUp(BaseBoardController& board) override;
    void OnShareByEmail() { Share(ShareType::MAIL); }
    void OnShareBySMS() { Share(ShareType::SMS); }
    void OnShareOthers() { Share(ShareType::ALL); }
    void OnClose();

    void VisitFields(FieldVisitor& fields) override;
    void OnEnable() override;

private:
    Routine ShowWhenWritten(std::string path);
    void Share(ShareType type);

    Ref<Image> _screenShot;
    Ref<BaseBoardController> _board;
    bool _isClosing = false;
};

} // namespace Lexmoor
