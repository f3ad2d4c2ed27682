#pragma once

#include "framework/core/storage/IAttrStorage.h"

#include "engine/base/Object.h"

namespace Brindle::Storage {

class IJsonStorage;

/// Keeps trees in a storage of JSON values. Using it without one is an `InvalidOperationException`.
class JsonAttrStorage : public Object, public IAttrStorage {
public:
    IJsonStorage* JsonStorage = nullptr;

    std::optional<Attr> Load(const std::string& key) override;
    void Save(const std::string& key, const Attr& attr) override;
    void Remove(const std::string& key) override;
    bool Has(const std::string& key) override;

private:
    IJsonStorage& Target() const;
};

} // namespace Brindle::Storage
