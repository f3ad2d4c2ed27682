/*
 * Looks up question texts in a table for the player's campaign language, which is reloaded when
 * that language changes, and falls back on the game's localization.
 */
#include "game/minigames/panel/QuestionTexts.h"

#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"

#include "framework/dependency/Injector.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/table/Localization.h"

#include "engine/assets/Resources.h"
#include "engine/assets/TextAsset.h"

namespace Lexmoor {

std::string QuestionTexts::Get(const std::string& key) {
    if (const std::string& language = _player->CampaignLanguage(); language != _language) {
        // Noted before loading, so a language without a file isn't tried again at each call. Its
        // table is then empty, which drops the former language's texts and sends every key to the
        // fallback.
        _language = language;
        const auto file = Resources::Load<TextAsset>("minigames/questions/texts_" + language);
        _texts = file ? Documents::FromJson(file->Text()).AsDic() : AttrDic();
    }
    const auto text = _texts.TryGet(key);
    return text ? text->AsValue().ToString() : _localization->Localization()->Get(key);
}

void QuestionTexts::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_localization);
}

} // namespace Lexmoor
