#pragma once

// The player document: what is saved on the device and sent to the server. Keys that nobody reads are gone at the next
// save.

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"
#include "game/model/Sections.h"

namespace Lexmoor {

class PlayerParser : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// Fills the one player model.
    PlayerModel& Parse(const Attr& data);
    AttrDic Serialize(PlayerModel& player) const;

private:
    void OnDependencyReady();
    void ParseGoals(const Attr& data);
    std::string CampaignLanguageOf(const AttrDic& document) const;
    std::string InitialCampaignLanguage() const;

    PlayerModel* _player = nullptr;
    GameModel* _game = nullptr;
    std::vector<IPlayerSection*> _sections;
};

} // namespace Lexmoor
