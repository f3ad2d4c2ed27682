#pragma once

// A feature keeps its part of the player document, or of the configuration, in a section: a service of its own that is
// filled anew at every load. So no header knows all features.
//
//     BindPlayerSection<TutorialPlayerModel>(container);      // in the feature's installer
//     BindConfigSection<MapConfig>(container);
//
//     player.Get<TutorialPlayerModel>()       game.Get<MapConfig>()       or injected, as any service is
//
// Sections take their turns in the order they were bound.

#include "game/model/Forward.h"

#include "framework/dependency/IBindingContainer.h"

namespace Lexmoor {

class IPlayerSection {
public:
    virtual ~IPlayerSection() = default;

    /// Replaces all it holds by what its keys in the whole document say. The player is not filled yet.
    virtual void Parse(const AttrDic& document) = 0;
    virtual void Serialize(AttrDic& document) const = 0;

    /// The player is filled; its `Initialized` comes next.
    virtual void InitServiceDependencies(PlayerModel&) {}
    /// The last step of a parse.
    virtual void AfterInit(PlayerModel&) {}
    /// `beaten` is the same player's document from another device, and has lost against the one that was parsed. Adds
    /// what only that one got and nobody gives again: what was paid for, or came by letter.
    virtual void InheritFrom(const AttrDic& /*beaten*/, PlayerModel&) {}
    /// Any level of the campaign or the endless replay, also one that was won before.
    virtual void OnLevelCompleted(PlayerModel&) {}
    /// Only one that was new.
    virtual void OnNewLevelCompleted(PlayerModel&) {}
    virtual void OnCampaignLanguageChanged(PlayerModel&) {}
};

class IConfigSection {
public:
    virtual ~IConfigSection() = default;

    /// Replaces all it holds by what its tables in the whole configuration say. Globals and languages are read by now.
    virtual void Parse(const AttrDic& config) = 0;
};

template <class T>
void BindPlayerSection(Dependency::IBindingContainer& container) {
    container.Bind<T>().ToSingle();
    container.Bind<IPlayerSection>().ToLookup<T>();
}

template <class T>
void BindConfigSection(Dependency::IBindingContainer& container) {
    container.Bind<T>().ToSingle();
    container.Bind<IConfigSection>().ToLookup<T>();
}

} // namespace Lexmoor
