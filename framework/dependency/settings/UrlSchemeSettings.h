#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

/// The scheme of addresses that open the app ("lexmoor" in "lexmoor://...").
class UrlSchemeSettings final : public BuildTimeSettings {
public:
    std::string UrlScheme;

    void VisitFields(FieldVisitor& fields) override { fields.Field("urlScheme", UrlScheme); }
};

} // namespace Brindle::Dependency
