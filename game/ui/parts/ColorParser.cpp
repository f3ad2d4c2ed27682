/*
 * Converts colours and gradients between configuration attributes and engine values. Each reader
 * puts a default where no colour is given, and the Deserialize functions also return whether
 * reading succeeded.
 */
#include "game/ui/parts/ColorParser.h"

#include "game/model/config/ConfigValues.h"

#include "framework/core/attributes/AttrList.h"

#include "engine/base/ColorText.h"

namespace Lexmoor {

// A list is read as four channels by position, anything else as text. An empty list gives no
// colour, so the default is stored and the result is false.
bool ColorParser::DeserializeColor(const Attr& attr, const Color& defaultColor, Color& color) {
    std::optional<Color> given;
    if (!attr.IsList())
        given = ParseColor(attr.AsValue().ToString());
    else if (const AttrList list = attr.AsList(); list.Count() > 0)
        given = {list.Get<float>(0), list.Get<float>(1), list.Get<float>(2), list.Get<float>(3)};
    color = given.value_or(defaultColor);
    return given.has_value();
}

Attr ColorParser::SerializeColor(const Color& color) {
    AttrList list;
    for (const float channel : {color.r, color.g, color.b, color.a})
        list.AddValue(channel);
    return list;
}

bool ColorGradientParser::DeserializeColorGradient(const Attr& attr, const Color& defaultColor,
                                                   std::vector<Color>& gradient) {
    constexpr int kCorners = 4;
    gradient.assign(kCorners, defaultColor);
    const int count = attr.IsList() ? attr.AsList().Count() : 0;
    if (count != 1 && count != 2 && count != kCorners)
        return false;
    // The index spreads the entries over the corners: one entry gives 0, 0, 0, 0, two give 0, 0,
    // 1, 1 and four give 0, 1, 2, 3. On failure, corners already read keep their colours.
    for (int corner = 0; corner < kCorners; ++corner)
        if (!ColorParser::DeserializeColor(attr.AsList()[corner * count / kCorners], defaultColor,
                                           gradient[static_cast<size_t>(corner)]))
            return false;
    return true;
}

// Each end falls back to white by itself.
VerticalGradientColor::VerticalGradientColor(const Attr& colors)
    : TopColor(ColorHelper::GetColor(colors.AsList().Get<std::string>(0)).value_or(kWhite)),
      BottomColor(ColorHelper::GetColor(colors.AsList().Get<std::string>(1)).value_or(kWhite)) {}

} // namespace Lexmoor
