#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

/// The app's identifier in the store of the other mobile platform.
class AppStoreSettings final : public BuildTimeSettings {
public:
    std::string AppStoreAppId;

    void VisitFields(FieldVisitor& fields) override { fields.Field("appStoreAppId", AppStoreAppId); }
};

} // namespace Brindle::Dependency
