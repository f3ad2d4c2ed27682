#pragma once

// A service bound under one of these interfaces takes part in the app event of that name, without subscribing:
//
//     container.Bind<IGameWasLoadedListener>().ToLookup<IStore>();
//
// A listener's priority is asked once; higher ones are called first. A service hears nothing before it is made, which
// is when somebody first asks for it: where nobody does so during the start, the installer's `Initialize` has to.

#include "framework/Forward.h"

#include "engine/base/Routine.h"

namespace Brindle::AppEvents {

class AppSource;

class IWillGoBackgroundListener {
public:
    virtual ~IWillGoBackgroundListener() = default;
    virtual int WillGoBackgroundPriority() const = 0;
    virtual void OnWillGoBackground() = 0;
};

class IWasOnBackgroundListener {
public:
    virtual ~IWasOnBackgroundListener() = default;
    virtual int WasOnBackgroundPriority() const = 0;
    virtual void OnWasOnBackground() = 0;
};

class IGameWasLoadedListener {
public:
    virtual ~IGameWasLoadedListener() = default;
    virtual int GameWasLoadedPriority() const = 0;
    virtual void OnGameWasLoaded() = 0;
};

class IAfterGameWasLoadedListener {
public:
    virtual ~IAfterGameWasLoadedListener() = default;
    virtual int AfterGameWasLoadedPriority() const = 0;
    virtual Routine AfterGameWasLoaded() = 0;
};

class IMainTutorialFinishedListener {
public:
    virtual ~IMainTutorialFinishedListener() = default;
    virtual int MainTutorialFinishedPriority() const = 0;
    virtual void OnMainTutorialFinished() = 0;
};

class IGameWillRestartListener {
public:
    virtual ~IGameWillRestartListener() = default;
    virtual int GameWillRestartPriority() const = 0;
    virtual void OnGameWillRestart() = 0;
};

class IReceivedMemoryWarningListener {
public:
    virtual ~IReceivedMemoryWarningListener() = default;
    virtual int ReceivedMemoryWarningPriority() const = 0;
    virtual void OnReceivedMemoryWarning() = 0;
};

class IReceivedAppSourceListener {
public:
    virtual ~IReceivedAppSourceListener() = default;
    virtual int ReceviedAppSourcePriority() const = 0;
    virtual void OnReceivedAppSource(const AppSource& source) = 0;
};

class IApplicationQuitListener {
public:
    virtual ~IApplicationQuitListener() = default;
    virtual int ApplicationQuitPriority() const = 0;
    virtual void OnApplicationQuit() = 0;
};

} // namespace Brindle::AppEvents
