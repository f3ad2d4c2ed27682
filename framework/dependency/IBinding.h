#pragma once

// What the container drives: bindings make the objects of a key, decorators wrap them.
// Both are destroyed when the container is cleared, after the services had their say.

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Instance.h"

namespace Brindle::Dependency {

class IBindingContainer;
class IDependencyBindingListener;
class IResolutionContainer;

class IBinding {
public:
    virtual ~IBinding() = default;

    /// The container has registered the binding and hears what it does through `listener`, as long as the binding
    /// lives.
    virtual void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) = 0;
    /// True asks the container to resolve the binding at the end of set-up though nobody needs it yet.
    virtual bool Initialize(IResolutionContainer& container) = 0;
    virtual Instance Resolve(IResolutionContainer& container) = 0;
    /// Finishes the object (none is possible) once everything that was built along with it is there.
    virtual void OnResolved(IResolutionContainer& container, Object* instance) = 0;

    virtual std::string ToString() const = 0;
};

class IDecorator {
public:
    virtual ~IDecorator() = default;

    virtual Instance Decorate(Object* instance) = 0;
    /// Finishes an object that `Decorate` made.
    virtual void OnDecorated(IResolutionContainer& container, Object* instance) = 0;
    virtual void OnAdded(IBindingContainer& container, IDependencyBindingListener& listener) = 0;

    virtual std::string ToString() const = 0;
};

} // namespace Brindle::Dependency
