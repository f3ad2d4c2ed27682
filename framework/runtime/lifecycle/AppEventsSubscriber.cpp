/*
 * Connects listener interfaces to the app events while bindings are installed. Each call to the
 * helper pairs one event with a handler and with the getter of that listener's priority, and
 * leaves a callback with the container. When the callback receives the event source and a
 * listener, it adds the bound handler to the event at the priority this listener reports.
 */
#include "framework/runtime/lifecycle/AppEventsSubscriber.h"

#include "framework/runtime/lifecycle/AppEventListeners.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Brindle::AppEvents {
namespace {

// The handler is a template argument because Bind needs it at compile time. Event and Listener are
// deduced from the two member pointers, so a call spells out the handler alone.
template <auto Handler, class Event, class Listener>
void Subscribe(Dependency::IBindingContainer& container, Event& (IAppEvents::*event)(),
               int (Listener::*priority)() const) {
    // The member pointers are captured by copy, so the callback does not depend on the parameters
    // of this call. The priority is read when the callback runs, since it comes from the listener
    // object itself.
    container.Listen<IAppEvents, Listener>().Then([=](auto&, IAppEvents* events, Listener* listener) {
        (events->*event)().Add((listener->*priority)(), Bind<Handler>(listener));
    });
}

} // namespace

void AppEventsSubscriber::InstallBindings(Dependency::IBindingContainer& container) {
    Subscribe<&IWillGoBackgroundListener::OnWillGoBackground>(container, &IAppEvents::WillGoBackground,
                                                              &IWillGoBackgroundListener::WillGoBackgroundPriority);
    Subscribe<&IWasOnBackgroundListener::OnWasOnBackground>(container, &IAppEvents::WasOnBackground,
                                                            &IWasOnBackgroundListener::WasOnBackgroundPriority);
    Subscribe<&IGameWasLoadedListener::OnGameWasLoaded>(container, &IAppEvents::GameWasLoaded,
                                                        &IGameWasLoadedListener::GameWasLoadedPriority);
    Subscribe<&IAfterGameWasLoadedListener::AfterGameWasLoaded>(
        container, &IAppEvents::AfterGameWasLoaded, &IAfterGameWasLoadedListener::AfterGameWasLoadedPriority);
    Subscribe<&IMainTutorialFinishedListener::OnMainTutorialFinished>(
        container, &IAppEvents::MainTutorialFinished, &IMainTutorialFinishedListener::MainTutorialFinishedPriority);
    Subscribe<&IGameWillRestartListener::OnGameWillRestart>(container, &IAppEvents::GameWillRestart,
                                                            &IGameWillRestartListener::GameWillRestartPriority);
    Subscribe<&IReceivedMemoryWarningListener::OnReceivedMemoryWarning>(
        container, &IAppEvents::ReceivedMemoryWarning, &IReceivedMemoryWarningListener::ReceivedMemoryWarningPriority);
    Subscribe<&IReceivedAppSourceListener::OnReceivedAppSource>(container, &IAppEvents::ReceivedAppSource,
                                                                &IReceivedAppSourceListener::ReceviedAppSourcePriority);
    Subscribe<&IApplicationQuitListener::OnApplicationQuit>(container, &IAppEvents::ApplicationQuit,
                                                            &IApplicationQuitListener::ApplicationQuitPriority);
}

} // namespace Brindle::AppEvents
