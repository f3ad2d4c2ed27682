#pragma once

// The valid or the offensive words of a language, as the codes of AlphabetConstraints.h.
// The level editor writes the files; the game gets them from the bundles "wordvalues_en_bytes" and
// "offensive_en_bytes".

#include "game/Forward.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace Lexmoor {

class WordValueSet {
public:
    WordValueSet() = default;
    explicit WordValueSet(std::vector<std::int64_t> codes);

    /// Raises a `SerializationException` for bytes that are no such file.
    static WordValueSet Read(std::string_view bytes);
    /// The file of these codes, in their order. Readers ignore `version`.
    static std::string Write(std::span<const std::int64_t> codes, std::int32_t version = 0);

    bool Contains(std::int64_t code) const;
    /// Ascending, each once.
    const std::vector<std::int64_t>& Codes() const { return _codes; }

private:
    std::vector<std::int64_t> _codes;
};

} // namespace Lexmoor
