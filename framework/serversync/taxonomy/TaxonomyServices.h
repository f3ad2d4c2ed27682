#pragma once

// What the taxonomy adds by itself. A game that has more to tell binds providers of its own.

#include "framework/backend/events/IGameEventTracker.h"
#include "framework/dependency/IInjectable.h"
#include "framework/serversync/taxonomy/Taxonomy.h"

#include "engine/base/Object.h"

namespace Brindle::AppEvents {
class IAppEvents;
}

namespace Brindle::ServerEvents {

class IGameTaxonomyProvider {
public:
    virtual ~IGameTaxonomyProvider() = default;
    virtual bool Ready() const = 0;
    virtual std::unique_ptr<CoreGameTaxonomyModel> GameTaxonomyModel() const = 0;
};

class BaseTaxonomyProvider : public Object, public IGameTaxonomyProvider {
public:
    bool Ready() const override { return true; }
    std::unique_ptr<CoreGameTaxonomyModel> GameTaxonomyModel() const override {
        return std::make_unique<BaseGameTaxonomyModel>();
    }
};

class ITaxonomyStartupItemsProvider {
public:
    virtual ~ITaxonomyStartupItemsProvider() = default;
    virtual std::vector<ItemTaxonomyModel> Items() const = 0;
};

class TaxonomyDefaultStartupItemsProvider : public Object, public ITaxonomyStartupItemsProvider {
public:
    std::vector<ItemTaxonomyModel> Items() const override { return {}; }
};

class ITaxonomyActiveFeaturesProvider {
public:
    virtual ~ITaxonomyActiveFeaturesProvider() = default;
    virtual std::vector<FeatureTaxonomyModel> Features() const = 0;
};

class ITaxonomyStartupEventsTracker {
public:
    virtual ~ITaxonomyStartupEventsTracker() = default;
    virtual void SendStartupTaxonomyEvents(const std::vector<ItemTaxonomyModel>& items) = 0;
};

/// Reports the providers' items and features whenever the game has loaded.
class TaxonomyStartupEventsTracker : public Object,
                                     public ITaxonomyStartupEventsTracker,
                                     public Dependency::IInjectable {
public:
    void SendStartupTaxonomyEvents(const std::vector<ItemTaxonomyModel>& items) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    void Initialize();
    void OnGameWasLoaded();

    AppEvents::IAppEvents* _appEvents = nullptr;
    IEventTracker* _eventTracker = nullptr;
    ITaxonomyStartupItemsProvider* _items = nullptr;
    ITaxonomyActiveFeaturesProvider* _features = nullptr;
};

class TaxonomyEventValidityHydrationService : public Object, public IEventHydrater {
public:
    static constexpr const char* Key = "is_valid";

    void Hydrate(const std::string& eventName, Json::JsonToken& data) override;
};

/// Gives every event the provider's "game"; what the event has there already counts more.
class GameTaxonomyHydrationService : public Object, public IEventHydrater, public Dependency::IInjectable {
public:
    void Hydrate(const std::string& eventName, Json::JsonToken& data) override;
    void InjectMembers(Dependency::Injector& injector) override;

private:
    IGameTaxonomyProvider* _provider = nullptr;
};

} // namespace Brindle::ServerEvents
