/*
 * Converts storage amounts between units by shifting.
 */
#include "framework/runtime/device/StorageAmount.h"

#include "engine/base/Fields.h"

namespace Brindle::Hardware {

std::uint64_t StorageAmount::ToAmount(StorageUnit target) const {
    constexpr int kBitsPerUnit = 10;
    // Relies on the enum's order, one step per factor of 1024: 5 MegaBytes to Bytes gives 20, so 5
    // << 20 = 5242880.
    const int bits = (static_cast<int>(Unit) - static_cast<int>(target)) * kBitsPerUnit;
    return bits > 0 ? Amount << bits : Amount >> -bits;
}

std::string StorageAmount::ToString() const { return "[" + std::to_string(Amount) + " " + EnumName(Unit) + "]"; }

void StorageAmount::VisitFields(FieldVisitor& fields) {
    fields.Field("amount", Amount);
    fields.Field("unit", Unit);
}

} // namespace Brindle::Hardware
