#include "game/absent/AbsentInstaller.h"

#include "game/absent/NoEvents.h"

namespace Lexmoor {
namespace {

/// One `Absent` answers for all the interfaces.
template <class Absent, class... Interfaces>
void Answer(Dependency::IBindingContainer& container) {
    container.Bind<Absent>().ToSingle();
    (container.BindDefault<Interfaces>().template ToLookup<Absent>(), ...);
}

} // namespace

void AbsentInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    // events
    Answer<NoEvents, IEventsModel>(container);
}

} // namespace Lexmoor
