#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

/// The kind of build, as crash reports name it.
class ConfigurationSettings final : public BuildTimeSettings {
public:
    std::string ConfigurationType;

    void VisitFields(FieldVisitor& fields) override { fields.Field("configurationType", ConfigurationType); }
};

} // namespace Brindle::Dependency
