#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

/// The framework's version, as crash reports name it.
class KeystoneVersionSetting final : public BuildTimeSettings {
public:
    std::string Version;

    void VisitFields(FieldVisitor& fields) override { fields.Field("version", Version); }
};

} // namespace Brindle::Dependency
