#pragma once

// Changes of players' saved data, each made once. A game derives its own and lists them in its configuration:
//
//     class TicketsMigration : public TypedMigrationConfig<MyConfig, MyModel> {
//         void MigrateBeforeManagers(MyModel& model, MyConfig& config) override { model.Tickets += model.OldKeys; }
//     };

#include "framework/config/BaseGameModel.h"
#include "framework/config/objects/BaseConfig.h"
#include "framework/core/utils/AppVersion.h"

#include <optional>
#include <string>
#include <vector>

namespace Brindle::GameData {
class BaseGameConfig;
}

namespace Brindle::GameDataUserMigration {

using GameData::BaseGameConfig;
using GameData::BaseGameModel;

class MigrationConfig : public GameData::BaseConfig {
public:
    /// What the player's model remembers of it.
    std::string Id;
    bool Enabled = true;

    /// 1.0.0 where the text is no version.
    AppVersion CreatedAtVersion() const;
    void SetCreatedAtVersion(const AppVersion& version) { _createdAtVersion = version.ToString(); }

    std::string ListNiceName() const override { return Id; }

    virtual void ApplyBeforeManagers(BaseGameModel* model, BaseGameConfig* config) = 0;
    virtual void ApplyAfterManagers(BaseGameModel* model, BaseGameConfig* config) = 0;
    virtual void ApplyAfterGameLoaded(BaseGameModel* model, BaseGameConfig* config) = 0;

    void VisitFields(FieldVisitor& fields) override;

private:
    std::string _createdAtVersion;
};

template <class TConfig, class TModel>
class TypedMigrationConfig : public MigrationConfig {
public:
    virtual void MigrateBeforeManagers(TModel&, TConfig&) {}
    virtual void MigrateAfterManagers(TModel&, TConfig&) {}
    virtual void MigrateAfterGameLoaded(TModel&, TConfig&) {}

    void ApplyBeforeManagers(BaseGameModel* model, BaseGameConfig* config) override {
        MigrateBeforeManagers(Model(model), Config(config));
    }
    void ApplyAfterManagers(BaseGameModel* model, BaseGameConfig* config) override {
        MigrateAfterManagers(Model(model), Config(config));
    }
    void ApplyAfterGameLoaded(BaseGameModel* model, BaseGameConfig* config) override {
        MigrateAfterGameLoaded(Model(model), Config(config));
    }

private:
    static TModel& Model(BaseGameModel* model) {
        if (auto* casted = As<TModel>(model))
            return *casted;
        throw ArgumentException("Model can't be casted to type " + ShortTypeName<TModel>());
    }
    static TConfig& Config(BaseGameConfig* config) {
        if (auto* casted = As<TConfig>(config))
            return *casted;
        throw ArgumentException("Config can't be casted to type " + ShortTypeName<TConfig>());
    }
};

class MigrationsListConfig : public GameData::BaseConfig {
public:
    std::vector<std::shared_ptr<MigrationConfig>>& Migrations() { return _migrations.Configs; }
    /// From the oldest version to the newest.
    void InitData();
    /// The id of the first migration that is there twice.
    std::optional<std::string> FindRepeated() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    GameData::ListBaseConfig<MigrationConfig> _migrations;
};

} // namespace Brindle::GameDataUserMigration
