#pragma once

// What the container and the set-up report. Every operation but `IListener`'s may be left out.

#include "framework/Forward.h"

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

#include <string_view>
#include <typeinfo>

namespace Brindle::Dependency {

class IBinding;
class IInitializable;
class IInstaller;
class IResolutionContainer;
struct BindingKey;

/// Hears of every object that is resolved under the keys it was added for, or under an alias of them.
class IListener {
public:
    virtual ~IListener() = default;
    virtual void OnResolved(IResolutionContainer& container, const IBinding& binding, const BindingKey& key,
                            Object* instance) = 0;
    /// The container lets go of all objects it has reported.
    virtual void OnCleared() {}
};

class IDependencyBindingListener {
public:
    virtual ~IDependencyBindingListener() = default;
    virtual void OnBind(const BindingKey& /*key*/, const std::type_info& /*toType*/, std::string_view /*description*/) {
    }
    virtual void OnAlias(const BindingKey& /*key*/, const BindingKey& /*toKey*/, std::string_view /*description*/) {}
    virtual void BeforeResolution(const BindingKey& /*key*/) {}
    virtual void AfterResolution(const BindingKey& /*key*/, Object* /*instance*/) {}
    /// Somebody was handed the object.
    virtual void AfterConsumption(const BindingKey& /*key*/, Object* /*instance*/) {}
    virtual void BeforeInstantiation(const BindingKey& /*key*/) {}
    virtual void AfterInstantiation(const BindingKey& /*key*/, Object* /*instance*/) {}
    virtual void BeforeSetup(const BindingKey& /*key*/) {}
    virtual void AfterSetup(const BindingKey& /*key*/) {}
};

class IInstallationListener {
public:
    virtual ~IInstallationListener() = default;
    virtual void BeforeInstall(IInstaller& /*installer*/) {}
    virtual void AfterInstall(IInstaller& /*installer*/) {}
};

class IInitializationListener {
public:
    virtual ~IInitializationListener() = default;
    virtual void BeforeInitialize(IInitializable& /*initializable*/) {}
    virtual void AfterInitialize(IInitializable& /*initializable*/) {}
};

class IInjectionListener {
public:
    virtual ~IInjectionListener() = default;
    virtual void BeforeInject(Object& /*instance*/) {}
    /// Not called when the injection failed.
    virtual void AfterInject(Object& /*instance*/) {}
};

/// The steps of a set-up. The first set-up runs all but `Install`, later ones `Install` and `Initialization`.
enum class InstallationPhase { Load, Override, Global, Install, Initialization };
ENUM_NAMES(InstallationPhase, Load, Override, Global, Install, Initialization)

class IDependencyPhaseListener {
public:
    virtual ~IDependencyPhaseListener() = default;
    virtual void StartPhase(InstallationPhase /*phase*/) {}
    virtual void EndPhase(InstallationPhase /*phase*/) {}
};

} // namespace Brindle::Dependency
