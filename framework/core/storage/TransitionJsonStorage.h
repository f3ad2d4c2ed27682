#pragma once

#include "framework/core/storage/IJsonStorage.h"
#include "framework/dependency/IInjectable.h"

#include "engine/base/Object.h"

namespace Brindle::Storage {

/// Keeps values in two storages, so that either can be lost. Without the second it is the first alone.
class TransitionJsonStorage : public Object, public IJsonStorage, public Dependency::IInjectable {
public:
    TransitionJsonStorage() = default;
    explicit TransitionJsonStorage(IJsonStorage& from, IJsonStorage* to = nullptr) : _from(&from), _to(to) {}

    /// What only one storage has, the other one gets.
    std::optional<JsonToken> Load(const std::string& key) override;
    /// When the second storage fails, the first one is as before and the error is raised.
    void Save(const std::string& key, const JsonToken& value) override;
    /// Whether the second storage had it. Fails like `Save`.
    bool Remove(const std::string& key) override;
    bool ContainsKey(const std::string& key) override;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    IJsonStorage* _from = nullptr;
    IJsonStorage* _to = nullptr;
};

} // namespace Brindle::Storage
