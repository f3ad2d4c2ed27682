#pragma once

#include "framework/Forward.h"

#include "engine/base/Enum.h"

#include <cstdint>
#include <string>

namespace Engine {
class FieldVisitor;
}

namespace Brindle::Hardware {

enum class StorageUnit : std::int32_t { Bytes, KiloBytes, MegaBytes, GigaBytes };
ENUM_NAMES(StorageUnit, Bytes, KiloBytes, MegaBytes, GigaBytes)

/// An amount of storage in a unit for people.
struct StorageAmount {
    std::uint64_t Amount = 0;
    StorageUnit Unit = StorageUnit::Bytes;

    /// The whole units of another kind that fit in.
    std::uint64_t ToAmount(StorageUnit target) const;
    std::uint64_t Bytes() const { return ToAmount(StorageUnit::Bytes); }
    StorageAmount Transform(StorageUnit target) const { return {ToAmount(target), target}; }

    /// "[5 MegaBytes]"
    std::string ToString() const;

    void VisitFields(FieldVisitor& fields);
};

} // namespace Brindle::Hardware
