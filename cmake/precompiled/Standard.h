// What nearly every source needs of the C++ library, and JSON, which takes the longest to read.

#include <nlohmann/json.hpp>

#include <algorithm>
#include <any>
#include <array>
#include <atomic>
#include <charconv>
#include <chrono>
#include <cmath>
#include <compare>
#include <concepts>
#include <coroutine>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <deque>
#include <exception>
#include <filesystem>
#include <functional>
#include <iterator>
#include <limits>
#include <map>
#include <memory>
#include <mutex>
#include <numbers>
#include <numeric>
#include <optional>
#include <ranges>
#include <set>
#include <span>
#include <sstream>
#include <string>
#include <string_view>
#include <thread>
#include <tuple>
#include <type_traits>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>
#include <utility>
#include <variant>
#include <vector>

namespace Precompiled {

/// Never called: what it uses is instantiated here once, instead of in every source.
inline void Use(std::vector<std::string>& texts, std::map<std::string, std::string>& table, std::vector<int>& numbers,
                std::vector<std::function<void()>>& calls, std::vector<std::exception_ptr>& errors,
                const std::function<bool()>& condition, std::optional<std::string>& text,
                std::variant<std::string, std::int64_t, float, double>& value, nlohmann::ordered_json& json) {
    // Only the types and the overloads they choose matter in this body, not the values: index 0
    // needs no element, and the empty strings mean nothing. A line may change without changing
    // what the program does.
    texts.push_back(texts[0] + "" + std::to_string(condition()));
    // Unlike the line above, which moves a temporary in, this copies an existing string into
    // place.
    texts.emplace_back(texts[0]);
    // Copies the whole vector, then assigns it by move; the map and the variant below do the same.
    texts = std::vector(texts);
    table[""] = texts[0];
    table = std::map(table);
    // The shared pointer is what counts here; its char is zero and merely converts to a number.
    numbers.push_back(*std::make_shared<char>());
    calls.push_back(calls[0]);
    calls[0]();
    errors.push_back(errors[0]);
    text = texts[0];
    // A string selects the first alternative, the one that std::get<0> takes out again below.
    value = texts[0];
    value = std::variant(value);
    texts[0] = std::get<0>(value);
    // Brings in both the writer and the parser of JSON.
    json = nlohmann::ordered_json::parse(json.dump());
    json[""] = json.value("", json);
    // Pairs that begin with a string make an object, not an array.
    json = {{"", 1}, {"", ""}};
    for (auto& item : json)
        item = texts[0];
}

} // namespace Precompiled
