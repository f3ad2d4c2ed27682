#pragma once

// Fills the members of one object. A class lists what it needs, its base class last:
//
//     void Login::InjectMembers(Injector& injector) {
//         injector.Required(_tracker);
//         injector.Optional(_storage, "volatile");
//         injector.RequiredList(_sources);
//         injector.Initializer<&Login::OnInjected>(this);      // runs when all members are filled
//         LoginBase::InjectMembers(injector);
//     }
//
// Members are plain pointers (or `Ref`s): services belong to the container. One that is set already stays as it is.

#include "framework/dependency/IInjectable.h"
#include "framework/dependency/IResolutionContainer.h"

#include <string_view>
#include <type_traits>
#include <vector>

namespace Brindle::Dependency {

class Injector {
public:
    Injector(IResolutionContainer& container, Object& instance) : _container(container), _instance(instance) {}

    /// Raises a `MissingDependencyException` when nothing is bound.
    template <class T>
    void Required(T*& member, Tag tag = {});
    /// Left at none when nothing is bound.
    template <class T>
    void Optional(T*& member, Tag tag = {});

    template <class T>
    void Required(Ref<T>& member, Tag tag = {});
    template <class T>
    void Optional(Ref<T>& member, Tag tag = {});

    /// A value, such as a setting; an optional one keeps what it holds when nothing is bound.
    template <class T>
    void Required(T& member, Tag tag = {});
    template <class T>
    void Optional(T& member, Tag tag = {});

    /// All services of the highest priority.
    template <class T>
    void RequiredList(std::vector<T*>& member, Tag tag = {});
    /// Empty when nothing is bound.
    template <class T>
    void OptionalList(std::vector<T*>& member, Tag tag = {});

    template <auto Method, class T>
    void Initializer(T* instance);

    /// Lets the object list its members, then runs its initializers in the order they were listed.
    void Run(IInjectable& injectable);

private:
    enum class Need { Optional, Required };

    struct InitializerCall {
        void* Instance;
        void (*Call)(void* instance);
        std::string_view Signature;
    };

    template <class T>
    T* Find(Tag tag, Need need) {
        return static_cast<T*>(Find(BindingKey::Create<T>(std::move(tag)), need, Cast<T>));
    }
    template <class T>
    void Fill(std::vector<T*>& member, Tag tag, Need need);

    /// To the type of the key.
    template <class T>
    static void* Cast(Object* object) {
        return const_cast<std::remove_const_t<T>*>(CastTo<T>(object));
    }

    void* Find(const BindingKey& key, Need need, void* (*cast)(Object*));
    std::vector<void*> FindAll(const BindingKey& key, Need need, void* (*cast)(Object*));

    IResolutionContainer& _container;
    Object& _instance;
    std::vector<InitializerCall> _initializers;
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
void Injector::Required(T*& member, Tag tag) {
    if (!member)
        member = Find<T>(std::move(tag), Need::Required);
}

template <class T>
void Injector::Optional(T*& member, Tag tag) {
    if (!member)
        member = Find<T>(std::move(tag), Need::Optional);
}

template <class T>
void Injector::Required(Ref<T>& member, Tag tag) {
    if (!member)
        member = Find<T>(std::move(tag), Need::Required);
}

template <class T>
void Injector::Optional(Ref<T>& member, Tag tag) {
    if (!member)
        member = Find<T>(std::move(tag), Need::Optional);
}

template <class T>
void Injector::Required(T& member, Tag tag) {
    member = *Find<T>(std::move(tag), Need::Required);
}

template <class T>
void Injector::Optional(T& member, Tag tag) {
    if (const T* value = Find<T>(std::move(tag), Need::Optional))
        member = *value;
}

template <class T>
void Injector::RequiredList(std::vector<T*>& member, Tag tag) {
    Fill(member, std::move(tag), Need::Required);
}

template <class T>
void Injector::OptionalList(std::vector<T*>& member, Tag tag) {
    Fill(member, std::move(tag), Need::Optional);
}

template <class T>
void Injector::Fill(std::vector<T*>& member, Tag tag, Need need) {
    if (!member.empty())
        return;
    for (void* service : FindAll(BindingKey::Create<T>(std::move(tag)), need, Cast<T>))
        member.push_back(static_cast<T*>(service));
}

template <auto Method, class T>
void Injector::Initializer(T* instance) {
    _initializers.push_back({instance, [](void* self) { (static_cast<T*>(self)->*Method)(); }, __PRETTY_FUNCTION__});
}

} // namespace Brindle::Dependency
