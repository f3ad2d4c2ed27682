#pragma once

#include "game/board/level/IReplayPopup.h"
#include "game/ui/popups/PayOrVideoPopupController.h"

namespace Lexmoor {

/// More tries for a bomb, or more time, for gold or a video.
class ReplayLevelPayOrVideoPopupController : public PayOrVideoPopupController, public IReplayPopup {
public:
    void InitReplay(const Config& config, const std::string& extraTries) override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _bombPicture;
    Ref<SceneObject> _timePicture;
};

} // namespace Lexmoor
