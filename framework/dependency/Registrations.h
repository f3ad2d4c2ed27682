#pragma once

// What the container remembers about the keys that installers registered.

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/IBinding.h"
#include "framework/dependency/Instance.h"

#include <any>
#include <memory>
#include <unordered_map>
#include <vector>

namespace Brindle::Dependency {

class IInstaller;

enum class BindingStateType { Pending, Resolving, Resolved };

struct BindingData {
    std::unique_ptr<IBinding> binding;
    BindingKey key;
    int priority;
    std::any metadata;
    BindingStateType state = BindingStateType::Pending;
    /// What the binding made, and the same after the key's decorators.
    Instance internalInstance = {};
    Instance instance = {};
};

struct DecoratorData {
    std::unique_ptr<IDecorator> decorator;
    BindingKey key;
    int priority;
    /// The keys under which its results are found, too.
    std::vector<BindingKey> lookupKeys = {};
    /// All it has made, oldest first.
    std::vector<Instance> instances = {};
};

struct LookupData {
    BindingKey key;
    const IBinding* binding;

    bool operator==(const LookupData&) const = default;
};

struct KeyData {
    /// Both by falling priority, equal ones as they were added.
    std::vector<BindingData*> bindings;
    std::vector<DecoratorData*> decorators;
    /// Decorators of other keys that make what this key asks for.
    std::vector<DecoratorData*> producers;
    /// The aliases that point at this key.
    std::vector<LookupData> lookups;
};

struct InstallerData {
    std::shared_ptr<IInstaller> installer;
    /// False while it registers its bindings, and for good when it fails: what it has registered may refer to it.
    bool isInstalled;
};

struct Registrations {
    std::vector<InstallerData> installers;
    std::vector<std::unique_ptr<BindingData>> bindings;
    std::vector<std::unique_ptr<DecoratorData>> decorators;

    std::unordered_map<BindingKey, KeyData> keys;
    /// The keys with bindings, in the order they got their first one.
    std::vector<KeyData*> boundKeys;
    /// Finished services; whoever uses another comes after it.
    std::vector<BindingData*> finished;
};

} // namespace Brindle::Dependency
