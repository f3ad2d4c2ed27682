/*
 * Turns the game data of a load into the configuration and game models. GameParser checks the
 * data, applies the patches and makes sure there is a campaign, then has ConfigParser fill the
 * globals, the goals and the features, and fills the game model last. Patches must come first,
 * because whatever was read before them would keep the old values.
 */
#include "game/model/config/ConfigParser.h"

#include "game/model/Sections.h"
#include "game/model/config/GameModel.h"
#include "game/model/goals/GoalTypes.h"

#include "framework/core/attributes/AttrPatcher.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utils/Format.h"
#include "framework/dependency/Injector.h"

namespace Lexmoor {

void ConfigParser::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_goalsParser);
    injector.OptionalList(_modifiers);
    injector.OptionalList(_features);
}

ConfigModel& ConfigParser::Parse(const AttrDic& config) {
    // The globals are filled before the features get their tables, so a feature may read them
    // while it is set up.
    _config->Init(config, _goalsParser->Parse(config["goals"]), _modifiers);
    for (IFeature* feature : _features) {
        const std::string name = feature->ConfigTableName();
        const auto table = config.TryGet(name);
        try {
            // A feature without a table is not called, and keeps what an earlier load gave it.
            if (table)
                feature->InitWithConfig(ParseGlobalJson(*table));
        } catch (const KeyNotFoundException& error) { // ends the start, so whoever mends it must know where
            throw KeyNotFoundException(name + ": " + error.what());
        }
    }
    return *_config;
}

AttrDic ConfigParser::ParseGlobalJson(const Attr& table) {
    // Cloned, so that changes to the result do not reach the configuration.
    if (table.IsDic())
        return table.Clone().AsDic();
    AttrDic globals;
    for (const Attr& entry : table.AsList()) {
        const AttrDic row = entry.AsDic();
        // A row without a key is skipped: a list of {"key": "a", "value": 1} and {"value": 2}
        // gives just a = 1.
        if (const std::string key = row.GetValue("key").ToString(); !key.empty())
            globals.Set(key, row["value"].Clone());
    }
    return globals;
}

ResourcePool ConfigParser::GetGlobalResourcePool(const AttrDic& globals, std::string_view name) {
    return ResourcePoolParser::TryParse(globals[name]);
}

std::int64_t GetConfigVersion(const Attr& gameData) {
    // The outer "globals" holds the tables of the categories, the inner one is the default
    // category's table. Patches that are not applied yet do not count.
    const Attr globals = gameData.AsDic()["config"].AsDic()["globals"].AsDic()["globals"];
    return ConfigParser::ParseGlobalJson(globals).GetValue("config_version").ToLong();
}

ConfigPatch ConfigPatch::Parse(const Attr& data) { return {data.IsList() ? data.AsList() : AttrList()}; }

void ConfigPatch::ApplyTo(const Attr& config) const {
    try {
        Attributes::AttrPatcher::Patch(Patch, config);
    } catch (const Exception& error) {
        // The error goes no further, so the load carries on with whatever the earlier operations
        // changed.
        Log::e(std::string("A patch of the configuration failed: ") + error.what());
    }
}

std::string ConfigPatch::ToString() const { return Format("[ConfigPatch: Patches={0}]", Patch.ToString()); }

void GameParser::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_configParser);
    injector.Required(_game);
    injector.OptionalList(_sections);
    injector.Initializer<&GameParser::OnDependencyReady>(this);
}

// Runs once after injection and not at each parse, which would add the sections again.
void GameParser::OnDependencyReady() {
    for (IConfigSection* section : _sections)
        _game->AddSection(*section);
}

GameModel& GameParser::Parse(const Attr& gameData) {
    if (!gameData.IsDic())
        throw InvalidDataException("There is no game data");
    const AttrDic config = gameData.AsDic()["config"].AsDic();
    ConfigPatch::Parse(gameData.AsDic()["config_patches"]).ApplyTo(config);
    // Checked after the patches, which may change the languages, and before any model is filled,
    // so a refused configuration leaves the models as they were.
    if (!LanguageModelCollection(config).FirstCampaignLanguage())
        throw InvalidDataException("The configuration has no campaign");
    _configParser->Parse(config);
    _game->Parse(config);
    return *_game;
}

} // namespace Lexmoor
