#pragma once

// The side of the container that hands out services:
//
//     IStorage* storage = container.Resolve<IStorage>("volatile");     // none when nothing is bound
//     for (IEventSource* source : container.ResolveList<IEventSource>()) ...
//
// Services belong to the container; everybody else holds plain pointers.

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/DependencyException.h"
#include "framework/dependency/Instance.h"

#include <any>
#include <vector>

namespace Brindle::Dependency {

class IBinding;

class IResolutionContainer {
public:
    virtual ~IResolutionContainer() = default;

    /// The object of the binding with the highest priority, made when it is first asked for.
    template <class T>
    T* Resolve(Tag tag = {}) {
        return CastTo<T>(Resolve(BindingKey::Create<T>(std::move(tag))));
    }

    /// The same, for what an installer can't do without: raises a `MissingDependencyException` when nothing is bound.
    template <class T>
    T& Require(Tag tag = {});

    /// The objects of all bindings of the highest priority, in the order they were bound.
    template <class T>
    std::vector<T*> ResolveList(Tag tag = {});

    virtual Object* Resolve(const BindingKey& key) = 0;
    /// Appends the objects when a list is given; returns how many bindings gave one.
    virtual int ResolveList(const BindingKey& key, std::vector<Object*>* list) = 0;
    /// What was given along with the binding when it was registered.
    virtual const std::any& GetMetadata(const IBinding& binding, const BindingKey& key) const = 0;
    /// Fills the members of an object that was made elsewhere.
    virtual void Inject(Object& instance) = 0;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T& IResolutionContainer::Require(Tag tag) {
    if (T* service = Resolve<T>(tag))
        return *service;
    throw MissingDependencyException(BindingKey::Create<T>(std::move(tag)));
}

template <class T>
std::vector<T*> IResolutionContainer::ResolveList(Tag tag) {
    std::vector<Object*> objects;
    ResolveList(BindingKey::Create<T>(std::move(tag)), &objects);
    std::vector<T*> list;
    list.reserve(objects.size());
    for (Object* object : objects)
        list.push_back(CastTo<T>(object));
    return list;
}

} // namespace Brindle::Dependency
