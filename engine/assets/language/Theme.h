#pragma once

// The named values of the game's look: colours, type sizes, spacings, radii. `theme.values` lists them:
//
//     accent: #F2A33A
//     gap: 24
//     card_padding: $gap $gap
//
// Templates, scenes and data assets write `$accent` wherever a value may stand. What a game's theme doesn't name is
// looked up in the framework's.

#include "engine/assets/language/Syntax.h"
#include "engine/base/Asset.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Theme : public Asset {
public:
    Theme(const std::string& path, std::string text);

    /// The game's theme, else the framework's; an empty one when there is no file.
    static std::shared_ptr<const Theme> Current();

    /// The value with what its names stand for. Raises an error for an unknown name.
    Value Expand(const Value& value) const;

private:
    Value Expand(const Value& value, int depth) const;
    const Value& Find(std::string_view name) const;
    const Value* FindOwn(std::string_view name) const;

    std::string _text;
    std::vector<Statement> _values;
};

} // namespace Engine
