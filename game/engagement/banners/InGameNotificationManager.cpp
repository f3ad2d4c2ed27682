/*
 * Holds banner messages in a queue and shows them one at a time through a single banner object.
 * AddMessage, a removed screen and the view's Finished signal all lead to CheckShowMessage, which
 * drops stale entries and hands at most one message to the view. That view is made on first need
 * and kept across scenes. A restart dismisses it but leaves the queue alone.
 */
#include "game/engagement/banners/InGameNotificationManager.h"

#include "game/engagement/banners/InGameNotificationController.h"
#include "game/model/player/PlayerServices.h"

#include "framework/core/logging/Log.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/ui/screens/IUIScreenManager.h"
#include "framework/ui/screens/Screens.h"
#include "framework/ui/screens/canvas/IUIScreenManagerHandler.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"

#include <nlohmann/json.hpp>

namespace Lexmoor {
namespace {

// The first screen in the stack that has a gate decides alone; gates further on are not asked.
// Without one, banners are allowed.
bool DoScreensAllowBanners() {
    for (const UI::UIScreen* screen : UI::Screens().ScreenStack())
        if (const auto* gate = screen->Get<IBannerGate>())
            return gate->AllowsBanners();
    return true;
}

} // namespace

void InGameNotificationManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_eventTracker);
    injector.Required(_appEvents);
    injector.Required(_playerData);
    injector.Initializer<&InGameNotificationManager::Init>(this);
}

void InGameNotificationManager::Init() {
    _appEvents->GameWillRestart().Add(Bind<&InGameNotificationManager::OnGameWillRestart>(this));
}

/// All tweens end there, and the banner's with them.
void InGameNotificationManager::OnGameWillRestart() {
    // Tests the field and not View(), which would create a banner only to dismiss it.
    if (_view)
        _view->Dismiss();
}

InGameNotificationController& InGameNotificationManager::View() {
    // The handlers are added only when the object is made, so later calls do not subscribe twice.
    if (!_view) {
        SceneObject& object =
            Resources::Require<Template>(InGameNotificationController::kTemplate)->Instantiate(nullptr, CopyName::Same);
        object.KeepAcrossScenes();
        _view = object.Get<InGameNotificationController>();
        _view->Finished.Add(Bind<&InGameNotificationManager::CheckShowMessage>(this));
        _view->Clicked.Add([this](GameNotificationMessage::MessageType type) { Track("ingamemessage.click", type); });
    }
    return *_view;
}

void InGameNotificationManager::AddMessage(std::shared_ptr<GameNotificationMessage> message) {
    _messages.emplace_back(_playerData->IdAsULong(), std::move(message));
    CheckShowMessage();
}

void InGameNotificationManager::CheckShowMessage() {
    // A screen manager comes and goes with its scene.
    if (!FindService<UI::IUIScreenManagerHandler>())
        return;
    auto& removed = UI::Screens().RemovedScreen();
    const Callback<UI::UIScreen&> check = Bind<&InGameNotificationManager::OnScreenRemoved>(this);
    // Taking the callback off first keeps it from being added twice, however often this method
    // runs.
    removed.Remove(check);
    removed.Add(check);

    // Must come before the head is looked at, so that front() below is a waiting message of the
    // current player.
    std::erase_if(_messages, [player = _playerData->IdAsULong()](const Waiting& waiting) {
        return waiting.Message->IsWaiting() == false || waiting.PlayerId != player;
    });
    // The order matters. With nothing queued and no view, it stops before View() would create one,
    // and so does a closed gate. The second empty test protects front() when a view exists but the
    // queue is empty. A head that cannot appear yet holds back those behind it.
    if ((_messages.empty() && !_view) || !DoScreensAllowBanners() || !View().CanShow() || _messages.empty() ||
        !_messages.front().Message->CanAppear())
        return;
    // Off the queue before Show, so a message without visuals is logged once and not tried again.
    const auto message = std::move(_messages.front().Message);
    _messages.pop_front();
    if (View().Show(message))
        Track("ingamemessage.show", message->Type());
    else
        Log::e("There are no visuals assigned for " + EnumName(message->Type()));
}

void InGameNotificationManager::PauseVisualNotifications() {
    if (_view)
        _view->Pause();
}

void InGameNotificationManager::Track(const std::string& eventName, GameNotificationMessage::MessageType type) const {
    _eventTracker->Track(eventName, {{"ingamemessage", {{"notification_type", EnumName(type)}}}});
}

} // namespace Lexmoor
