#pragma once

#include "game/board/tiles/BoardGenerator.h"
#include "game/duels/match/MatchInfo.h"
#include "game/modes/EventModeHandlers.h"

#include "framework/dependency/IInjectable.h"

#include "engine/base/Random.h"

namespace Lexmoor {

class MultiplayerModel;

/// The level mode of one duel.
class MultiplayerModeHandlers : public EventModeHandlers {
public:
    explicit MultiplayerModeHandlers(const MatchInfoPtr& match);
};

/// Lays a match's tokens out: the same on the boards of both players.
class MultiplayerCollectibleAdder : public Object, public CollectibleAdder, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    void SetupMatch(std::int32_t seed) { _random = Random(seed); }

private:
    bool CanModifyTiles(const std::vector<Ref<Tile>>& tiles, GameType gameType, const LevelModel& levelModel) override;
    void AddCollectibleSetup() override;
    Tile* TryAddCollectible(const std::vector<Ref<Tile>>& freeTiles) override;

    MultiplayerModel* _rules = nullptr;
    Random _random{0};
    int _left = 0;
};

} // namespace Lexmoor
