#pragma once

// Trees kept from one run to the next. Bound under the same tags as `IJsonStorage`.

#include "framework/core/attributes/Attr.h"

#include <optional>

namespace Brindle::Storage {

class IAttrStorage {
public:
    virtual ~IAttrStorage() = default;

    /// None when nothing is stored. Numbers with a fraction come back as `FLOAT`.
    virtual std::optional<Attr> Load(const std::string& key) = 0;
    virtual void Save(const std::string& key, const Attr& attr) = 0;
    virtual void Remove(const std::string& key) = 0;
    virtual bool Has(const std::string& key) = 0;
};

} // namespace Brindle::Storage

namespace Brindle {
using Storage::IAttrStorage;
}
