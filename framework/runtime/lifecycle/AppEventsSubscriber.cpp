#include "framework/runtime/lifecycle/AppEventsSubscriber.h"

#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <functional>

namespace Brindle::AppEvents {
namespace {

template <class Event, class Listener, class Handler>
void Subscribe(Dependency::IBindingContainer& container, Event& (IAppEvents::*event)(),
               int (Listener::*priority)() const, Handler handler) {
    container.Listen<IAppEvents, Listener>().Then([=](auto&, IAppEvents* events, Listener* listener) {
        (events->*event)().Add((listener->*priority)(), std::bind_front(handler, listener));
    });
}

} // namespace

void AppEventsSubscriber::InstallBindings(Dependency::IBindingContainer& container) {
    Subscribe(container, &IAppEvents::WillGoBackground, &IWillGoBackgroundListener::WillGoBackgroundPriority,
              &IWillGoBackgroundListener::OnWillGoBackground);
    Subscribe(container, &IAppEvents::WasOnBackground, &IWasOnBackgroundListener::WasOnBackgroundPriority,
              &IWasOnBackgroundListener::OnWasOnBackground);
    Subscribe(container, &IAppEvents::GameWasLoaded, &IGameWasLoadedListener::GameWasLoadedPriority,
              &IGameWasLoadedListener::OnGameWasLoaded);
    Subscribe(container, &IAppEvents::AfterGameWasLoaded, &IAfterGameWasLoadedListener::AfterGameWasLoadedPriority,
              &IAfterGameWasLoadedListener::AfterGameWasLoaded);
    Subscribe(container, &IAppEvents::MainTutorialFinished,
              &IMainTutorialFinishedListener::MainTutorialFinishedPriority,
              &IMainTutorialFinishedListener::OnMainTutorialFinished);
    Subscribe(container, &IAppEvents::GameWillRestart, &IGameWillRestartListener::GameWillRestartPriority,
              &IGameWillRestartListener::OnGameWillRestart);
    Subscribe(container, &IAppEvents::ReceivedMemoryWarning,
              &IReceivedMemoryWarningListener::ReceivedMemoryWarningPriority,
              &IReceivedMemoryWarningListener::OnReceivedMemoryWarning);
    Subscribe(container, &IAppEvents::ReceivedAppSource, &IReceivedAppSourceListener::ReceviedAppSourcePriority,
              &IReceivedAppSourceListener::OnReceivedAppSource);
    Subscribe(container, &IAppEvents::ApplicationQuit, &IApplicationQuitListener::ApplicationQuitPriority,
              &IApplicationQuitListener::OnApplicationQuit);
}

} // namespace Brindle::AppEvents
