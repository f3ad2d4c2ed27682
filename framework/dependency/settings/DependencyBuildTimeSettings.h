/*
 * Holds three switches that `BuildTimeSettings::Load` reads from the asset named after this class.
 */
#pragma once

#include "framework/dependency/settings/BuildTimeSettings.h"

#include "engine/base/Fields.h"

namespace Brindle::Dependency {

/// Diagnostic tools that are on without a launch option.
class DependencyBuildTimeSettings final : public BuildTimeSettings {
public:
    bool LoggerEnabled = false;
    bool GraphEnabled = false;
    bool ProfilerEnabled = false;

    // The strings are the names the visitor sees, so renaming a member need not change them.
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("loggerEnabled", LoggerEnabled);
        fields.Field("graphEnabled", GraphEnabled);
        fields.Field("profilerEnabled", ProfilerEnabled);
    }
};

} // namespace Brindle::Dependency
