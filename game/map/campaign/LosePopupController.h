#pragma once

#include "game/board/screen/BoardNeighbours.h"
#include "game/board/screen/BoardSceneController.h"

#include "engine/scene/Component.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

/// After a lost level: once more, or back to the map. The back key is `Exit`.
class LosePopupController : public Component, public ILosePopup, public ICloseScreen {
public:
    void Init(BaseBoardController& board, const std::string& loseTid) override;
    void Replay();
    void Exit();
    void CloseScreen() override { Exit(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    /// Gives the board to the first answer alone.
    BoardSceneController* Answer(const char* sound);

    Ref<Locale::LocalizedTextBase> _description;
    Ref<BoardSceneController> _board;
};

} // namespace Lexmoor
