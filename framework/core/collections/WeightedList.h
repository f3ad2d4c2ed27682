#pragma once

// Distinct values, drawn at random with a probability proportional to their weight.

#include "framework/core/collections/ListExtensions.h"

#include "engine/base/Random.h"

#include <algorithm>
#include <concepts>
#include <string>
#include <type_traits>
#include <utility>
#include <vector>

namespace Brindle::Collections {

template <class T>
class WeightedList {
public:
    struct WeightedData {
        T Value;
        double Weight;
    };

    WeightedList() = default;
    /// Repeated values add up.
    WeightedList(const std::vector<T>& list, double weight) {
        for (const T& item : list)
            Add(item, weight);
    }

    /// Adds to the weight of an equal value that is there. A weight of zero or less adds nothing.
    void Add(T value, double weight);
    /// False when the value is not there.
    bool Remove(const T& value);
    void Clear();

    /// The type's default (none, empty) when the list is empty.
    T Get();
    T GetAndRemove();

    /// The smallest and the largest value; the first and the last one when the type has no order.
    T MinValue() const;
    T MaxValue() const;

    size_t Count() const { return _dataList.size(); }
    double TotalWeight() const { return _totalWeight; }

    /// In the order in which the values were first added.
    const std::vector<WeightedData>& DataList() const { return _dataList; }
    auto begin() const { return _dataList.begin(); }
    auto end() const { return _dataList.end(); }

    /// For logs.
    std::string ToString() const;

private:
    /// Of pointers, the values behind them count.
    template <class U>
    static constexpr bool HasOrder() {
        if constexpr (MayBeNone<U>)
            return HasOrder<std::remove_cvref_t<decltype(*std::declval<const U&>())>>();
        else
            return std::totally_ordered<U>;
    }
    template <class U>
    static bool IsLess(const U& a, const U& b) {
        if constexpr (MayBeNone<U>)
            return b && (!a || IsLess(*a, *b));
        else
            return a < b;
    }
    static bool IsLessData(const WeightedData& a, const WeightedData& b) { return IsLess(a.Value, b.Value); }

    auto Find(const T& value) {
        return std::find_if(_dataList.begin(), _dataList.end(), [&](const auto& data) { return data.Value == value; });
    }

    std::vector<WeightedData> _dataList;
    double _totalWeight = 0;
};

template <class T>
void WeightedList<T>::Add(T value, double weight) {
    if (!(weight > 0))
        return;
    _totalWeight += weight;
    if (const auto data = Find(value); data != _dataList.end())
        data->Weight += weight;
    else
        _dataList.push_back({std::move(value), weight});
}

template <class T>
bool WeightedList<T>::Remove(const T& value) {
    const auto data = Find(value);
    if (data == _dataList.end())
        return false;
    _totalWeight -= data->Weight;
    _dataList.erase(data);
    return true;
}

template <class T>
void WeightedList<T>::Clear() {
    _dataList.clear();
    _totalWeight = 0;
}

template <class T>
T WeightedList<T>::Get() {
    if (_dataList.empty() || _totalWeight <= 0)
        return T();
    double rest = Random::Shared().Next() / 4294967296.0 * _totalWeight;
    for (const auto& [value, weight] : _dataList) {
        if (rest <= weight)
            return value;
        rest -= weight;
    }
    return _dataList.back().Value;
}

template <class T>
T WeightedList<T>::GetAndRemove() {
    T value = Get();
    Remove(value);
    return value;
}

template <class T>
T WeightedList<T>::MinValue() const {
    if (_dataList.empty())
        return T();
    if constexpr (HasOrder<T>())
        return std::min_element(_dataList.begin(), _dataList.end(), IsLessData)->Value;
    else
        return _dataList.front().Value;
}

template <class T>
T WeightedList<T>::MaxValue() const {
    if (_dataList.empty())
        return T();
    if constexpr (HasOrder<T>())
        return std::max_element(_dataList.begin(), _dataList.end(), IsLessData)->Value;
    else
        return _dataList.back().Value;
}

template <class T>
std::string WeightedList<T>::ToString() const {
    std::string text = "Weighted list: {";
    for (const auto& [value, weight] : _dataList)
        text += Format(" [w:{0}]-->{1} ", weight, TextOf(value));
    return text + Format("}}  [ MinValue: {0}  MaxValue: {1}  TotalWeight: {2} ]\n", TextOf(MinValue()),
                         TextOf(MaxValue()), _totalWeight);
}

} // namespace Brindle::Collections
