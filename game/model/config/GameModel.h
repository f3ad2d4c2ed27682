#pragma once

// The root of the loaded game data. Features' tables are sections: `game.Get<MapConfig>()`.

#include "game/model/SectionList.h"
#include "game/model/languages/Languages.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Event.h"

namespace Lexmoor {

class GameModel : public Object, public SectionList<IConfigSection>, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    ConfigModel* Config = nullptr;
    PlayerModel* Player = nullptr;
    Lexmoor::LanguageModelCollection LanguageModelCollection;

    /// A load has succeeded: configuration and player are fresh.
    Event<GameModel&> Initialized;

    void Parse(const AttrDic& config);
    GameModel& Init();
    void Dispose();

    /// The language whose levels the player plays; none when the configuration doesn't list it.
    const LanguageModel* CampaignLanguage() const;
    bool IsDictionaryAvailable() const;

    bool UseStarProgression() const;
    /// For whoever misses no word. The reward of level 10 waits for 10 times as many stars.
    static constexpr int kMostStarsPerLevel = 3;
    /// What most players earn in a level. Looks that a level opens wait for so many.
    float LevelToStarFactor() const;
    // Halves go to the even neighbour. Without a factor the result is 0.
    int ConvertLevelToStars(int level) const;
    int ConvertStarsToLevel(int stars) const;

    std::string ToString() const;
};

} // namespace Lexmoor
