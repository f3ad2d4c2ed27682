#include "framework/serversync/taxonomy/TaxonomyServices.h"

#include "framework/dependency/Injector.h"
#include "framework/runtime/platform/IAppEvents.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

using Json::JsonToken;

namespace {

/// Objects are merged and lists joined; null replaces nothing.
void Merge(JsonToken& target, const JsonToken& source) {
    for (const auto& [key, value] : source.items()) {
        JsonToken& own = target[key];
        if (own.is_object() && value.is_object())
            Merge(own, value);
        else if (own.is_array() && value.is_array())
            own.insert(own.end(), value.begin(), value.end());
        else if (!value.is_null())
            own = value;
    }
}

} // namespace

void TaxonomyStartupEventsTracker::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_appEvents);
    injector.Required(_eventTracker);
    injector.Required(_items);
    injector.Optional(_features);
    injector.Initializer<&TaxonomyStartupEventsTracker::Initialize>(this);
}

void TaxonomyStartupEventsTracker::Initialize() {
    _appEvents->GameWasLoaded().Add(Bind<&TaxonomyStartupEventsTracker::OnGameWasLoaded>(this));
}

void TaxonomyStartupEventsTracker::OnGameWasLoaded() {
    SendStartupTaxonomyEvents(_items->Items());
    if (!_features)
        return;
    const ActionTaxonomyModel action(ActionCategory::Active, ActionSubcategory::Active, ActionName::Active);
    for (const FeatureTaxonomyModel& feature : _features->Features())
        FeatureGlobalEvent(feature, action).Track(*_eventTracker);
}

void TaxonomyStartupEventsTracker::SendStartupTaxonomyEvents(const std::vector<ItemTaxonomyModel>& items) {
    for (const ItemTaxonomyModel& item : items)
        ItemWalletGlobalEvent(item).Track(*_eventTracker);
}

void TaxonomyEventValidityHydrationService::Hydrate(const std::string&, JsonToken& data) { data.emplace(Key, true); }

void GameTaxonomyHydrationService::InjectMembers(Dependency::Injector& injector) { injector.Required(_provider); }

void GameTaxonomyHydrationService::Hydrate(const std::string&, JsonToken& data) {
    if (!_provider->Ready())
        return;
    const std::unique_ptr<CoreGameTaxonomyModel> model = _provider->GameTaxonomyModel();
    JsonToken game = model->ToJson();
    JsonToken& own = data[model->KeyName()];
    if (own.is_object())
        Merge(game, own);
    own = std::move(game);
}

} // namespace Brindle::ServerEvents
