/*
 * Filters the configured languages into one list for the interface and one for the campaign,
 * working on copies so that the collection keeps its rows and order.
 */
#pragma once

// What the two language popups offer.

#include "game/model/languages/Languages.h"

#include <algorithm>

namespace Lexmoor {

inline std::vector<LanguageModel> UiLanguages(const LanguageModelCollection& languages) {
    std::vector<LanguageModel> offered = languages.LanguageModels;
    std::erase_if(offered, [](const LanguageModel& language) { return !language.EnabledUi; });
    return offered;
}

/// The one being played comes first.
inline std::vector<LanguageModel> CampaignLanguages(const LanguageModelCollection& languages,
                                                    std::string_view current) {
    std::vector<LanguageModel> offered = languages.LanguageModels;
    std::erase_if(offered, [](const LanguageModel& language) { return !language.EnabledCampaign; });
    // Rotating keeps the others in order: en, de, fr with fr played becomes fr, en, de. An id that
    // is not offered changes nothing.
    if (const auto played = std::ranges::find(offered, current, &LanguageModel::Id); played != offered.end())
        std::rotate(offered.begin(), played, played + 1);
    return offered;
}

} // namespace Lexmoor
