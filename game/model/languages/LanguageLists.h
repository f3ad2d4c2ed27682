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
    std::ranges::stable_partition(offered, [&](const LanguageModel& language) { return language.Id == current; });
    return offered;
}

} // namespace Lexmoor
