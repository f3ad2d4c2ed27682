#include "game/events/Register.h"
#include "game/events/screen/EventsScreenManager.h"

#include "framework/dependency/Service.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/tutorials/ITutorialComponent.h"

#include "engine/assets/Registry.h"

namespace Lexmoor {
namespace {

/// Follows every screen that is shown: the events may open while the player is anywhere.
class IsEventsScreenTutorialActiveTrigger : public Tutorial::TutorialComponent {
public:
    void Start() override {
        _isReady = false;
        _screenShown = UI::Screens().ShownScreen().Subscribe(
            [this](UI::UIScreen&) { _isReady = Service<EventsScreenManager>().IsReadyToUnlock(); });
    }
    bool Completed() const override { return _isReady; }
    void Reset() override { _screenShown.Reset(); }

private:
    bool _isReady = false;
    Subscription _screenShown;
};

} // namespace

void RegisterEventsTutorials(Registry& registry) {
    registry.Add<IsEventsScreenTutorialActiveTrigger>("IsEventsScreenTutorialActiveTrigger");
}

} // namespace Lexmoor
