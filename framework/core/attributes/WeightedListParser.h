#pragma once

// Weighted lists in data: [{"w": 3, "v": "gold"}, {"w": 1, "v": "hint"}]

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/collections/WeightedList.h"
#include "framework/core/utils/Numbers.h"

#include "engine/base/Exception.h"

namespace Brindle::Attributes {

namespace Detail {

/// Trees read a text that is no number as 0, which could be drawn then.
template <class T>
T ReadWeighted(const AttrValue& value) {
    if constexpr (std::is_arithmetic_v<T> && sizeof(T) >= 4) {
        if (const auto number = ParseNumber<T>(value.ToString()))
            return *number;
        throw FormatException("'" + value.ToString() + "' is no number.");
    } else {
        return value.ToValue<T>();
    }
}

} // namespace Detail

/// Fills the list anew. False when nothing has a weight, and at the first entry that is no dictionary.
template <class T>
bool TryParse(const AttrList& dataList, Collections::WeightedList<T>& weightedList) {
    weightedList.Clear();
    for (const Attr& entry : dataList) {
        if (!entry.IsDic())
            return false;
        const AttrDic data = entry.AsDic();
        weightedList.Add(Detail::ReadWeighted<T>(data.GetValue("v")), data.GetValue("w").ToDouble());
    }
    return weightedList.Count() > 0;
}

} // namespace Brindle::Attributes
