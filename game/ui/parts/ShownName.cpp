#include "game/ui/parts/ShownName.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/player/UserNameUtils.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/ui/canvas/Text.h"

namespace Lexmoor {

void ShowName(Text& label, const std::string& name) {
    Locale::TextLabelExtensions::Set(label, EscapeMarkup(ShownName(name)), false); // its place has chosen the side
}

void ShowPlayerName(Text& label) { ShowName(label, Service<PlayerModel>().Name()); }

std::string ShownName(const std::string& name) {
    const std::string guestId = UserNameUtils::GuestIdOf(name);
    return guestId.empty() ? name : Locale::LocalizeTextKey("profile.guest").AddParamText(guestId).Localize();
}

} // namespace Lexmoor
