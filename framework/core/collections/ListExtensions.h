#pragma once

// What lists are asked for beyond the standard library. Lists are vectors and whatever else has an index and a size.

#include "framework/Forward.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/SeededRandom.h"

#include "engine/base/Object.h"
#include "engine/base/TypeName.h"

#include <algorithm>
#include <compare>
#include <concepts>
#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace Brindle::Collections {

template <class List>
using ElementOf = std::remove_cvref_t<decltype(*std::begin(std::declval<List&>()))>;

template <class List>
bool IsValidIndex(const List& list, std::int64_t index) {
    return index >= 0 && index < static_cast<std::int64_t>(list.size());
}

/// False, and `value` its type's default, when there is no such index.
template <class List>
bool TryGetValue(const List& list, std::int64_t index, ElementOf<List>& value) {
    const bool isValid = IsValidIndex(list, index);
    value = isValid ? list[static_cast<size_t>(index)] : ElementOf<List>();
    return isValid;
}

/// Beyond either end, the element at that end; of an empty list, its type's default.
template <class List>
ElementOf<List> AtOrNearest(const List& list, std::int64_t index) {
    const auto count = static_cast<std::int64_t>(list.size());
    return count == 0 ? ElementOf<List>() : list[static_cast<size_t>(std::clamp<std::int64_t>(index, 0, count - 1))];
}

template <class List>
ElementOf<List> First(const List& list, ElementOf<List> defaultValue = {}) {
    return std::begin(list) == std::end(list) ? std::move(defaultValue) : *std::begin(list);
}

template <class List>
ElementOf<List> Last(const List& list, ElementOf<List> defaultValue = {}) {
    return std::begin(list) == std::end(list) ? std::move(defaultValue) : *std::prev(std::end(list));
}

/// The first element that satisfies `predicate`, else its type's default: none, zero, empty.
template <class List, class Predicate>
ElementOf<List> FirstOrDefault(const List& list, Predicate predicate) {
    const auto found = std::find_if(std::begin(list), std::end(list), predicate);
    return found == std::end(list) ? ElementOf<List>() : *found;
}

/// Pointers, handles and optionals.
template <class T>
concept MayBeNone = requires(const T& value) {
    *value;
    !value;
};

/// The text of any value or of what it leads to; empty for none, a class's name for objects without a text.
template <class T>
std::string TextOf(const T& value, const Culture& culture = Culture::Current()) {
    if constexpr (MayBeNone<T>)
        if (!value)
            return "";
    if constexpr (std::convertible_to<const T&, std::string_view>)
        return std::string(std::string_view(value));
    else if constexpr (MayBeNone<T>)
        return TextOf(*value, culture);
    else if constexpr (requires { value.ToString(); })
        return value.ToString();
    else if constexpr (std::constructible_from<FormatValue, const T&>)
        return FormatValue(value).ToString({}, culture);
    else
        return ShortTypeName<T>();
}

/// True when one of the pointers leads to this very object, through whatever interface.
template <class List, class T>
bool ContainsReference(const List& list, const T* object) {
    return std::any_of(std::begin(list), std::end(list),
                       [object](const auto& element) { return element && IsSameObject(&*element, object); });
}

/// Inserts into a list kept in ascending order of what `key` says of an element (by default the element itself).
/// Equal to the last one, the item goes behind it: what comes in order keeps its order. Else it goes in front of an
/// equal element.
template <class T, class Key = std::identity>
void AddSorted(std::vector<T>& list, std::type_identity_t<T> item, Key key = {}) {
    const auto compare = [&](const T& element) { return std::invoke(key, element) <=> std::invoke(key, item); };
    size_t begin = 0;
    size_t end = list.size();
    if (list.empty() || compare(list.back()) <= 0)
        begin = end;
    else if (compare(list.front()) >= 0)
        end = begin;
    while (begin < end) {
        const size_t middle = begin + (end - 1 - begin) / 2;
        const auto order = compare(list[middle]);
        if (order < 0)
            begin = middle + 1;
        else
            end = middle;
        if (order == 0)
            break;
    }
    list.insert(list.begin() + static_cast<std::ptrdiff_t>(end), std::move(item));
}

inline constexpr std::int32_t kNoSeed = std::numeric_limits<std::int32_t>::min();

/// Permutes the list in place. The same seed gives the same order for ever; without one, each order is as likely.
template <class List>
void Shuffle(List& list, std::int32_t seed = kNoSeed) {
    SeededRandom random = seed == kNoSeed ? SeededRandom() : SeededRandom(seed);
    const auto count = static_cast<std::int32_t>(list.size());
    for (std::int32_t i = 0; i < count - 1; ++i)
        std::iter_swap(std::begin(list) + i, std::begin(list) + random.Next(i, count));
}

template <class List, class Selector>
auto Select(const List& list, Selector selector) {
    std::vector<std::remove_cvref_t<std::invoke_result_t<Selector&, const ElementOf<List>&>>> results;
    for (const auto& element : list)
        results.push_back(std::invoke(selector, element));
    return results;
}

template <class List, class Predicate>
std::vector<ElementOf<List>> Where(const List& list, Predicate predicate) {
    std::vector<ElementOf<List>> results;
    std::copy_if(std::begin(list), std::end(list), std::back_inserter(results), predicate);
    return results;
}

/// The elements that `except` does not hold.
template <class List, class Other>
std::vector<ElementOf<List>> Except(const List& list, const Other& except) {
    return Where(list, [&](const auto& element) {
        return std::find(std::begin(except), std::end(except), element) == std::end(except);
    });
}

/// The elements' texts with `separator` between them. Pointers and optionals give what they lead to, or nothing.
template <class List>
std::string Join(const List& list, std::string_view separator) {
    std::string text;
    bool isFirst = true;
    for (const auto& element : list) {
        if constexpr (MayBeNone<ElementOf<List>>)
            if (!element)
                continue;
        if (!std::exchange(isFirst, false))
            text += separator;
        text += TextOf(element, Culture::Invariant());
    }
    return text;
}

} // namespace Brindle::Collections
