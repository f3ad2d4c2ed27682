/*
 * Gathers the faults of one file by line and writes them to the console together, and words the
 * spelling hints that go into such messages. DidYouMean picks the known name with the smallest
 * Distance, and NearestOf lists names when that gives no hint.
 */
#include "engine/assets/language/Faults.h"

#include "engine/base/Application.h"
#include "engine/base/Console.h"

#include <algorithm>
#include <cctype>
#include <numeric>
#include <utility>

namespace Engine {
namespace {

/// How many letters must change to turn one name into the other.
size_t Distance(std::string_view a, std::string_view b) {
    const auto lower = [](char c) { return std::tolower(static_cast<unsigned char>(c)); };
    std::vector<size_t> row(b.size() + 1);
    std::iota(row.begin(), row.end(), size_t{0});
    // After each round row[j] is the distance from the first i + 1 letters of `a` to the first j
    // of `b`; `diagonal` keeps the value about to be overwritten. "colour" to "color" gives 1.
    for (size_t i = 0; i < a.size(); ++i) {
        size_t diagonal = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < b.size(); ++j) {
            const size_t changed = diagonal + (lower(a[i]) == lower(b[j]) ? 0 : 1);
            diagonal = row[j + 1];
            row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
        }
    }
    return row.back();
}

} // namespace

Faults::Faults(const std::string& file) : _file(Application::Current().packagedFolder / file) {
    const std::filesystem::path& framework = Application::Current().frameworkFolder;
    // The error_code overloads keep a failing lookup from throwing.
    std::error_code error;
    if (!framework.empty() && !std::filesystem::exists(_file, error) &&
        std::filesystem::exists(framework / file, error))
        _file = framework / file;
}

void Faults::Add(int line, std::string message) { _faults.emplace(line, std::move(message)); }

void Faults::Log() const {
    for (const auto& [line, message] : _faults)
        Console::Error(_file + ":" + std::to_string(line) + ": " + message);
}

std::string DidYouMean(std::string_view name, const std::vector<std::string>& known) {
    const auto nearest = std::min_element(known.begin(), known.end(), [&](const auto& a, const auto& b) {
        return Distance(name, a) < Distance(name, b);
    });
    const size_t changes = nearest == known.end() ? name.size() : Distance(name, *nearest);
    // A name of 4 letters may differ by 2, one of 10 by 5, one of 2 only by 1. With nothing known
    // `changes` equals the length, so the end iterator isn't dereferenced.
    const bool isNear = changes < name.size() && changes <= std::max<size_t>(2, name.size() / 2);
    return isNear ? "; did you mean '" + *nearest + "'?" : "";
}

std::string NearestOf(std::string_view name, const std::vector<std::string>& known) {
    std::string hint = DidYouMean(name, known);
    if (!hint.empty() || known.empty())
        return hint;
    for (size_t i = 0; i < std::min<size_t>(known.size(), 12); ++i)
        hint += (i == 0 ? "; known are " : ", ") + known[i];
    return hint + (known.size() > 12 ? ", ..." : "");
}

} // namespace Engine
