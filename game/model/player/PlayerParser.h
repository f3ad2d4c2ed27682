#pragma once

// The player document: what is saved on the device and sent to the server. Keys that nobody reads are gone at the next
// save.

#include "game/model/Sections.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"

#include <functional>

namespace Lexmoor {

class PlayerParser : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// The documents from which a damaged part may come, the best one first. Asked only when there is one.
    using StandIns = std::function<std::vector<AttrDic>()>;

    /// Fills the one player model. A part that can't be read costs no other: it is logged, and read from a stand-in.
    PlayerModel& Parse(const Attr& data, const StandIns& standIns = {});
    /// After `Parse`: takes over what must not go with the player's other document, which has lost.
    void InheritFrom(const AttrDic& beaten) const;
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
