/*
 * Passes a loaded configuration on to the languages and the registered sections, and answers
 * questions that need both configuration and player. Config and Player are injected, so
 * InjectMembers has to come before the methods that use them. Parse raises no event here: Init
 * does that separately, once the load is complete.
 */
#include "game/model/config/GameModel.h"

#include "game/model/Sections.h"
#include "game/model/config/ConfigModel.h"
#include "game/model/player/PlayerModel.h"

#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

#include "engine/base/TypeName.h"

namespace Lexmoor {
namespace {

int Nearest(float value) {
    using Limits = std::numeric_limits<int>;
    // NaN has to stop here, because the clamp would let it through to a cast that is undefined for
    // it. Infinities give 0 too, not the limits.
    if (!std::isfinite(value))
        return 0;
    // Halves go to the even neighbour in the default rounding mode: 2.5 gives 2, 3.5 gives 4. The
    // clamp works in double, since a float can't hold the largest int exactly.
    return static_cast<int>(std::clamp<double>(std::nearbyint(value), Limits::min(), Limits::max()));
}

} // namespace

void RaiseMissingSection(const std::type_info& type) {
    throw InvalidOperationException("No installer has bound the section " + ShortTypeName(type));
}

void GameModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(Config);
    injector.Required(Player);
}

void GameModel::Parse(const AttrDic& config) {
    LanguageModelCollection.Parse(config);
    for (IConfigSection* section : Sections())
        section->Parse(config);
}

GameModel& GameModel::Init() {
    Initialized(*this);
    return *this;
}

void GameModel::Dispose() {
    Config->Dispose();
    Player->Dispose();
}

const LanguageModel* GameModel::CampaignLanguage() const {
    return LanguageModelCollection.GetLanguage(Player->CampaignLanguage());
}

bool GameModel::IsDictionaryAvailable() const {
    const LanguageModel* language = CampaignLanguage();
    return language && !language->DictionaryId.empty();
}

bool GameModel::UseStarProgression() const { return Config->GetGlobal<bool>("star_widget"); }

float GameModel::LevelToStarFactor() const { return Config->GetGlobal<float>("level_to_star_factor"); }

int GameModel::ConvertLevelToStars(int level) const { return Nearest(LevelToStarFactor() * static_cast<float>(level)); }

int GameModel::ConvertStarsToLevel(int stars) const {
    const float factor = LevelToStarFactor();
    // With a factor of 1.5, 10 stars give 6.67 and so level 7.
    return factor == 0 ? 0 : Nearest(static_cast<float>(stars) / factor);
}

std::string GameModel::ToString() const {
    return Format("[GameModel: Config={0}, Player={1}]", Config->ToString(), Player->ToString());
}

} // namespace Lexmoor
