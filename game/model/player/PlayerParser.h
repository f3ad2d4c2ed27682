#pragma once

// The player document: what is saved on the device and sent to the server. Keys that nobody reads are gone at the next
// save.

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/IInjectable.h"
#include "game/model/Sections.h"
#include "game/model/player/PlayerServices.h"

namespace Lexmoor {

class PlayerParser : public Object, public IPlayerParser, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    Event<const AttrDic&>& Parsing() override { return _parsing; }
    Event<AttrDic&>& Serializing() override { return _serializing; }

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
    Event<const AttrDic&> _parsing;
    Event<AttrDic&> _serializing;
};

} // namespace Lexmoor
