#include "framework/serversync/taxonomy/Taxonomy.h"

#include "engine/base/Fields.h"

#include <nlohmann/json.hpp>

namespace Brindle::ServerEvents {

using Json::JsonToken;

namespace {

// In the order of their enumerations.
constexpr std::array kActionCategories = {"active", "open", "engage", "complete"};
constexpr std::array kActionSubcategories = {"active",      "open",       "progress_unlock",       "progress_claim",
                                             "convert_iap", "convert_ad", "convert_hard_currency", "other_engagement",
                                             "complete"};
constexpr std::array kActionNames = {"active", "complete", "complete_tutorial", "specific_unlock_progress",
                                     "combat_fail"};
constexpr std::array kFeatureTypes = {"permanent", "live_op"};
constexpr std::array kFeatureCategories = {"event", "offer", "va", "shop", "core", "admin"};
constexpr std::array kItemCategories = {"permanent_currency", "live_op_currency", "iap", "ad", "bundle", "Custom"};
constexpr std::array kTechCategories = {"info", "warning", "error"};
constexpr std::array kTechOutputTypes = {"count", "value"};

const char* NameOf(auto member, const auto& names) { return names.at(static_cast<size_t>(member)); }

JsonToken OrNull(const ITaxonomy::Text& text) { return text ? JsonToken(*text) : JsonToken(); }

} // namespace

JsonToken CoreGameTaxonomyModel::ToJson() const { return JsonToken::object(); }

JsonToken BaseGameTaxonomyModel::ToJson() const {
    return {{"basic_level", BasicLevel},
            {"hard_currency_current_amount", HardCurrencyCurrentAmount},
            {"soft_currency_current_amount", SoftCurrencyCurrentAmount}};
}

ActionTaxonomyModel::ActionTaxonomyModel(ActionCategory category, ActionSubcategory subcategory, ActionName name)
    : ActionTaxonomyModel(category, subcategory, NameOf(name, kActionNames)) {}

JsonToken ActionTaxonomyModel::ToJson() const {
    return {{"category", NameOf(Category, kActionCategories)},
            {"subcategory", NameOf(Subcategory, kActionSubcategories)},
            {"name", OrNull(Name)},
            {"item_name", OrNull(ItemName)},
            {"item_id", OrNull(ItemId)}};
}

JsonToken FeatureTaxonomyModel::ToJson() const {
    return {{"campaign", OrNull(Campaign)},
            {"type", NameOf(Type, kFeatureTypes)},
            {"category", NameOf(Category, kFeatureCategories)},
            {"subcategory", OrNull(Subcategory)},
            {"name", OrNull(Name)},
            {"id", OrNull(Id)},
            {"step_parent", StepParent},
            {"step_child", StepChild},
            {"attempt", Attempt},
            {"attempt_type", OrNull(AttemptType)},
            {"currency_current_amount", CurrencyCurrentAmount}};
}

ItemTaxonomyModel::ItemTaxonomyModel(bool isFinal, ItemCategory category, Text subcategory, Text name, Text id)
    : ItemTaxonomyModel(isFinal, NameOf(category, kItemCategories), std::move(subcategory), std::move(name),
                        std::move(id)) {}

JsonToken ItemTaxonomyModel::ToJson() const {
    return {{"is_final", IsFinal},
            {"category", OrNull(Category)},
            {"subcategory", OrNull(Subcategory)},
            {"current_amount", OrNull(CurrentAmount)},
            {"name", OrNull(Name)},
            {"id", OrNull(Id)},
            {"uid", OrNull(Uid)},
            {"level", Level},
            {"feature_name", OrNull(FeatureName)},
            {"feature_id", OrNull(FeatureId)}};
}

JsonToken TechTaxonomyModel::ToJson() const {
    return {{"category", NameOf(Category, kTechCategories)},
            {"subcategory", OrNull(Subcategory)},
            {"name", OrNull(Name)},
            {"id", OrNull(Id)},
            {"step_name", OrNull(StepName)},
            {"step_id", StepId},
            {"output_type", NameOf(OutputType, kTechOutputTypes)},
            {"output_value", Detail::ShortestDouble(OutputValue)}};
}

BaseTaxonomyEvent::BaseTaxonomyEvent(const char* name, TrackOptions options, Taxonomies main,
                                     const Taxonomies& additional)
    : _name(name), _options(options), _data(std::make_shared<JsonToken>(JsonToken::object())) {
    main.insert(main.end(), additional.begin(), additional.end());
    for (const ITaxonomy* model : main)
        if (model)
            (*_data)[model->KeyName()] = model->ToJson();
}

} // namespace Brindle::ServerEvents
