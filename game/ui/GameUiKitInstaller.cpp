/*
 * Binds the back key manager and the memory watcher, creates both at start, and gives button taps
 * a default sound.
 */
#include "game/ui/GameUiKitInstaller.h"

#include "game/ui/BackButtonManager.h"
#include "game/ui/loading/MemoryWatcher.h"

#include "framework/dependency/IResolutionContainer.h"

#include "engine/audio/Audio.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void GameUiKitInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<BackButtonManager>().ToSingle();
    container.Bind<MemoryWatcher>().ToSingle();
    // The three listener interfaces all look up the one MemoryWatcher bound above.
    container.Bind<AppEvents::IGameWasLoadedListener>().ToLookup<MemoryWatcher>();
    container.Bind<AppEvents::IGameWillRestartListener>().ToLookup<MemoryWatcher>();
    container.Bind<AppEvents::IReceivedMemoryWarningListener>().ToLookup<MemoryWatcher>();
}

void GameUiKitInstaller::Initialize(Dependency::IResolutionContainer& container) {
    // The results are dropped: resolving is what brings the objects to life, and the manager hooks
    // itself up when injected.
    container.Resolve<BackButtonManager>();
    container.Resolve<MemoryWatcher>();
    _tapped = Button::tapped.Subscribe([] {
        if (!Audio::HasJustPlayed()) // most buttons have a sound of their own
            Audio::Play("btn_main");
    });
}

} // namespace Lexmoor
