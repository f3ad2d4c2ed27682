#pragma once

// Small assets by which the build tells the program how it was made. Each is one file named after its class:
// `assets/Settings/UrlSchemeSettings.asset`.
//
//     const std::string scheme = BuildTimeSettings::Load<UrlSchemeSettings>()->UrlScheme;

#include "framework/Forward.h"

#include "engine/assets/Resources.h"
#include "engine/base/Exception.h"
#include "engine/base/TypeName.h"

namespace Brindle::Dependency {

class BuildTimeSettings : public DataAsset {
public:
    static constexpr const char* ResourcesPath = "Settings";

    /// Raises a `BuildTimeSettingsException` when the build has left none.
    template <class T>
    static std::shared_ptr<T> Load() {
        const std::string& name = ShortTypeName<T>();
        if (auto settings = Resources::Load<T>(std::string(ResourcesPath) + "/" + name))
            return settings;
        RaiseMissing(name);
    }

private:
    [[noreturn]] static void RaiseMissing(const std::string& name);
};

ENGINE_EXCEPTION(BuildTimeSettingsException, Exception);

} // namespace Brindle::Dependency
