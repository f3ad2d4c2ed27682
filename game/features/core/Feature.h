#pragma once

// A feature that the configuration switches on, in a table of its own:
//
//     "feature_gacha": {"globals": {"enabled": true, "minimum_level": 0, "minimum_version": ""}, ...}
//
// A feature is one service, bound with `BindFeature`, and owns its parts. One that runs from time to time is a
// `ScheduledFeature`; one with a card on the events screen is an `EventFeature`.

#include "game/contracts/events/EventCards.h"
#include "game/model/Sections.h"
#include "game/model/config/ConfigParser.h"

#include "framework/dependency/IDisposable.h"
#include "framework/runtime/lifecycle/AppEventListeners.h"

namespace Lexmoor {

class IPlayerData;

/// What a feature's table or its globals must have. Without it the whole configuration is refused, by a
/// `KeyNotFoundException`.
Attr RequiredEntry(const AttrDic& table, const char* key);

class Feature : public Object, public IFeature, public Dependency::IInjectable {
public:
    bool IsEnabled() const { return _enabled; }
    bool IsCorrectVersion() const;
    bool PlayerIsEnoughLevel() const;
    int MinLevel() const { return _minLevel; }
    /// Seconds after which the main popup may open by itself again.
    std::int64_t TimeToAutoShow() const { return _timeToAutoShow; }

    /// Whether the feature is switched on in this version of the game.
    bool IsActive() const { return IsEnabled() && IsCorrectVersion() && IsActiveCustom(); }
    /// Whether the feature is active, and the player has come far enough.
    bool IsUnlocked() const { return IsActive() && PlayerIsEnoughLevel() && IsUnlockedCustom(); }

    /// Raises a `KeyNotFoundException` for a table without what every feature has.
    void InitWithConfig(const AttrDic& featureConfig) override;
    void InjectMembers(Dependency::Injector& injector) override;

protected:
    /// The whole table, and the values of its "globals". Replaces all that an earlier table said.
    virtual void SetConfig(const AttrDic& featureConfig, const AttrDic& globals) = 0;
    virtual bool IsActiveCustom() const { return true; }
    virtual bool IsUnlockedCustom() const { return true; }

private:
    IPlayerData* _playerData = nullptr;

    bool _enabled = false;
    int _minLevel = 0;
    std::string _minVersion;
    std::int64_t _timeToAutoShow = 0;
};

/// The feature's entry in the player document. Reading a document replaces all of it.
class FeatureStorageManager : public IPlayerSection {
public:
    /// The last run that the player saw start.
    std::int32_t LastScheduleHashId = 0;
    /// On its schedule's clock; 0 in documents of earlier versions.
    std::int64_t LastScheduleStart = 0;
    /// The last run whose card, popup or tutorial the player saw.
    std::int32_t LastTutorialHashId = 0;
    /// The main popup has been opened before, in whatever run.
    bool ShowedTutorial = false;
    /// When the main popup may open by itself again, on the local clock.
    std::int64_t LastAutoShowTimestamp = 0;

    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;

protected:
    virtual std::string StorageKey() const = 0;
    /// What is missing reads as nothing; a new player's data is empty.
    virtual void CustomParseData(const AttrDic& /*data*/) {}
    virtual void CustomSerializeData(AttrDic& /*data*/) const {}
};

template <class T, class... Roles>
void BindRoles(Dependency::IBindingContainer& container) {
    const auto bind = [&container]<class Role>(Role*) {
        if constexpr (std::derived_from<T, Role>)
            container.Bind<Role>().template ToLookup<T>();
    };
    (bind(static_cast<Roles*>(nullptr)), ...);
}

/// As one service, under its class and all that the framework asks of it.
template <class T>
void BindFeature(Dependency::IBindingContainer& container) {
    container.Bind<T>().ToSingle();
    BindRoles<T, IFeature, IPlayerSection, IEventCardProvider, AppEvents::IAfterGameWasLoadedListener,
              AppEvents::IGameWillRestartListener, Dependency::IDisposable>(container);
}

} // namespace Lexmoor
