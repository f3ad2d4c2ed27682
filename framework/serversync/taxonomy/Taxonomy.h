#pragma once

// The vocabulary that all games share in their analytics. A game fills models instead of inventing keys:
//
//     const FeatureTaxonomyModel feature(FeatureType::LiveOp, FeatureCategory::Event, "race", "Spring race", "17");
//     const ActionTaxonomyModel action(ActionCategory::Open, ActionSubcategory::Open, "open");
//     FeatureGlobalEvent(feature, action).Track(*_eventTracker);
//
// Texts that were never set are written as null.

#include "framework/core/json/JsonToken.h"
#include "framework/core/reporting/IEventTracker.h"

#include "engine/base/Enum.h"

#include <optional>
#include <vector>

namespace Brindle::ServerEvents {

class ITaxonomy {
public:
    using Text = std::optional<std::string>;

    virtual ~ITaxonomy() = default;
    /// Where the model stands in an event's data.
    virtual std::string KeyName() const = 0;
    virtual Json::JsonToken ToJson() const = 0;
};

/// Games derive their own from it.
class CoreGameTaxonomyModel : public ITaxonomy {
public:
    std::string KeyName() const override { return "game"; }
    Json::JsonToken ToJson() const override;
};

class BaseGameTaxonomyModel : public CoreGameTaxonomyModel {
public:
    BaseGameTaxonomyModel() = default;
    BaseGameTaxonomyModel(int basicLevel, std::int64_t hardCurrency, std::int64_t softCurrency)
        : BasicLevel(basicLevel), HardCurrencyCurrentAmount(hardCurrency), SoftCurrencyCurrentAmount(softCurrency) {}

    Json::JsonToken ToJson() const override;

protected:
    int BasicLevel = 0;
    std::int64_t HardCurrencyCurrentAmount = 0;
    std::int64_t SoftCurrencyCurrentAmount = 0;
};

enum class ActionCategory { Active, Open, Engage, Complete };
enum class ActionSubcategory {
    Active,
    Open,
    ProgressUnlock,
    ProgressClaim,
    ConvertIap,
    ConvertAd,
    ConvertHardCurrency,
    OtherEngagement,
    Complete,
};
enum class ActionName { Active, Complete, CompleteTutorial, SpecificUnlockProgress, CombatFail };

class ActionTaxonomyModel : public ITaxonomy {
public:
    ActionTaxonomyModel(ActionCategory category, ActionSubcategory subcategory, Text name)
        : Category(category), Subcategory(subcategory), Name(std::move(name)) {}
    ActionTaxonomyModel(ActionCategory category, ActionSubcategory subcategory, ActionName name);

    std::string KeyName() const override { return "action"; }
    Json::JsonToken ToJson() const override;

    ActionCategory Category;
    ActionSubcategory Subcategory;
    Text Name;
    Text ItemName;
    Text ItemId;
};

enum class FeatureType { Permanent, LiveOp };
enum class FeatureCategory { Event, Offer, Va, Shop, Core, Admin };

class FeatureTaxonomyModel : public ITaxonomy {
public:
    FeatureTaxonomyModel(FeatureType type, FeatureCategory category, Text subcategory, Text name, Text id)
        : Type(type), Category(category), Subcategory(std::move(subcategory)), Name(std::move(name)),
          Id(std::move(id)) {}

    std::string KeyName() const override { return "feature"; }
    Json::JsonToken ToJson() const override;

    Text Campaign;
    FeatureType Type;
    FeatureCategory Category;
    Text Subcategory;
    Text Name;
    Text Id;
    int StepParent = 0;
    int StepChild = 0;
    int Attempt = 0;
    Text AttemptType;
    std::int64_t CurrencyCurrentAmount = 0;
};

enum class ItemCategory { PermanentCurrency, LiveOpCurrency, Iap, Ad, Bundle, Custom };

class ItemTaxonomyModel : public ITaxonomy {
public:
    ItemTaxonomyModel(bool isFinal, Text category, Text subcategory, Text name, Text id)
        : IsFinal(isFinal), Category(std::move(category)), Subcategory(std::move(subcategory)), Name(std::move(name)),
          Id(std::move(id)) {}
    ItemTaxonomyModel(bool isFinal, ItemCategory category, Text subcategory, Text name, Text id);

    std::string KeyName() const override { return "item"; }
    Json::JsonToken ToJson() const override;

    bool IsFinal;
    Text Category;
    Text Subcategory;
    Text CurrentAmount;
    Text Name;
    Text Id;
    Text Uid;
    int Level = 0;
    Text FeatureName;
    Text FeatureId;
};

enum class TechCategory { Info, Warning, Error };
enum class TechOutputType { Count, Value };

class TechTaxonomyModel : public ITaxonomy {
public:
    TechTaxonomyModel(TechCategory category, Text subcategory, Text name, Text id)
        : Category(category), Subcategory(std::move(subcategory)), Name(std::move(name)), Id(std::move(id)) {}

    std::string KeyName() const override { return "tech_event"; }
    Json::JsonToken ToJson() const override;

    TechCategory Category;
    Text Subcategory;
    Text Name;
    Text Id;
    Text StepName;
    int StepId = 0;
    TechOutputType OutputType = TechOutputType::Count;
    float OutputValue = 0;
};

/// Takes its models as they are when it is made. Of two with the same key the later one counts; null ones are skipped.
class BaseTaxonomyEvent {
public:
    using Taxonomies = std::vector<const ITaxonomy*>;

    const Json::JsonToken& GetData() const { return *_data; }
    Task<ErrorPtr> Track(IEventTracker& eventTracker, CancellationToken cancellation = {}) const {
        return eventTracker.Track(_name, *_data, _options, std::move(cancellation));
    }

protected:
    BaseTaxonomyEvent(const char* name, TrackOptions options, Taxonomies main, const Taxonomies& additional);

private:
    const char* _name;
    TrackOptions _options;
    std::shared_ptr<Json::JsonToken> _data;
};

class FeatureGlobalEvent : public BaseTaxonomyEvent {
public:
    static constexpr const char* Name = "feature.global";

    FeatureGlobalEvent(const FeatureTaxonomyModel& feature, const ActionTaxonomyModel& action,
                       const Taxonomies& additional = {})
        : BaseTaxonomyEvent(Name, TrackOptions::None, {&feature, &action}, additional) {}
};

class ItemWalletGlobalEvent : public BaseTaxonomyEvent {
public:
    static constexpr const char* Name = "item_wallet.global";

    explicit ItemWalletGlobalEvent(const ItemTaxonomyModel& item, const Taxonomies& additional = {})
        : BaseTaxonomyEvent(Name, TrackOptions::None, {&item}, additional) {}
};

class TechGlobalEvent : public BaseTaxonomyEvent {
public:
    static constexpr const char* Name = "tech_events.global";

    /// `feature` may be none.
    TechGlobalEvent(const TechTaxonomyModel& tech, const FeatureTaxonomyModel* feature,
                    const Taxonomies& additional = {})
        : BaseTaxonomyEvent(Name, TrackOptions::System, {&tech, feature}, additional) {}
};

} // namespace Brindle::ServerEvents
