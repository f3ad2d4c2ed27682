#pragma once

// What the container remembers about the keys that installers registered.

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/IBinding.h"
#include "framework/dependency/Instance.h"

#include <any>
#include <exception>
#include <memory>
#include <unordered_map>
#include <vector>

namespace Brindle::Dependency {

class IInstaller;

enum class BindingStateType { Pending, Resolving, Resolved };

struct BindingData {
    std::unique_ptr<IBinding> Binding;
    BindingKey Key;
    int Priority;
    std::any Metadata;
    BindingStateType State = BindingStateType::Pending;
    /// What the binding made, followed by what each of the key's decorators made of it. The last one is handed out.
    std::vector<Instance> Results = {};

    Object* Made() const { return Results.empty() ? nullptr : Results.front().Get(); }
    Object* Given() const { return Results.empty() ? nullptr : Results.back().Get(); }
};

struct DecoratorData {
    std::unique_ptr<IDecorator> Decorator;
    BindingKey Key;
    int Priority;
    /// The keys under which its results are found, too.
    std::vector<BindingKey> LookupKeys = {};
    /// All it has made, oldest first.
    std::vector<Instance> Instances = {};
};

struct LookupData {
    BindingKey Key;
    const IBinding* Binding;

    bool operator==(const LookupData&) const = default;
};

struct KeyData {
    // By falling priority, equal ones as they were added.
    std::vector<BindingData*> Bindings;
    std::vector<DecoratorData*> Decorators;
    /// Decorators of other keys that make what this key asks for.
    std::vector<DecoratorData*> Producers;
    /// The aliases that point at this key.
    std::vector<LookupData> Lookups;
};

struct InstallerData {
    std::shared_ptr<IInstaller> Installer;
    /// False while it registers its bindings, and for good when it fails: what it has registered may refer to it.
    bool IsInstalled;
};

struct Registrations {
    std::vector<InstallerData> Installers;
    std::vector<std::unique_ptr<BindingData>> Bindings;
    std::vector<std::unique_ptr<DecoratorData>> Decorators;

    std::unordered_map<BindingKey, KeyData> Keys;
    /// The keys with bindings, in the order they got their first one.
    std::vector<KeyData*> BoundKeys;
    /// Finished services; whoever uses another comes after it.
    std::vector<BindingData*> Finished;
    /// Services whose set-up or injection failed, and how. Whoever asks for one gets its error.
    std::unordered_map<const Object*, std::exception_ptr> Broken;
};

} // namespace Brindle::Dependency
