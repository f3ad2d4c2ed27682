#pragma once

// What `Listen<T>()` and `Listen<F, T>()` put into the container, with the types taken out.

#include "framework/dependency/BindingKey.h"
#include "framework/dependency/Instance.h"
#include "framework/dependency/Listeners.h"

#include <functional>
#include <optional>
#include <vector>

namespace Brindle::Dependency {

/// Objects in the order they were first seen.
class SeenInstances {
public:
    /// False when the object is there already.
    bool Add(Object* instance);
    void Clear() { _instances.clear(); }
    bool IsEmpty() const { return _instances.empty(); }
    /// All but engine objects that are destroyed by now.
    std::vector<Object*> Present() const;

private:
    std::vector<Instance> _instances;
};

/// May bring a further service to life whenever it has heard of one.
class BaseListener : public IListener {
public:
    void ThenResolve(BindingKey key) { _resolve = std::move(key); }

protected:
    void Trigger(IResolutionContainer& container) const;

private:
    std::optional<BindingKey> _resolve;
};

class ResolutionListener final : public BaseListener {
public:
    using Callback = std::function<void(IResolutionContainer&, Object*)>;

    void Then(Callback callback) { _callback = std::move(callback); }

    void OnResolved(IResolutionContainer& container, const IBinding& binding, const BindingKey& key,
                    Object* instance) override;
    void OnCleared() override { _seen.Clear(); }

private:
    Callback _callback = [](auto&&...) {};
    SeenInstances _seen;
};

class ResolutionPairListener final : public BaseListener {
public:
    using Callback = std::function<void(IResolutionContainer&, Object* from, Object* to)>;

    ResolutionPairListener(BindingKey fromKey, BindingKey toKey)
        : _fromKey(std::move(fromKey)), _toKey(std::move(toKey)) {}

    void Then(Callback callback) { _callback = std::move(callback); }

    void OnResolved(IResolutionContainer& container, const IBinding& binding, const BindingKey& key,
                    Object* instance) override;
    void OnCleared() override;

private:
    BindingKey _fromKey;
    BindingKey _toKey;
    Callback _callback = [](auto&&...) {};
    SeenInstances _from;
    SeenInstances _to;
};

} // namespace Brindle::Dependency
