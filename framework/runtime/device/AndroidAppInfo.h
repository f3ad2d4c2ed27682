#pragma once

#include "framework/runtime/device/Cached.h"
#include "framework/runtime/device/IAppInfo.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {

/// What the phone has on record about the installed package.
class AndroidAppInfo : public Object, public IAppInfo {
public:
    /// Raises an error on other platforms.
    AndroidAppInfo();

    std::string SeedId() override { return Id(); }
    std::string Id() override;
    std::string StoreId() override { return Id(); }
    /// Empty, like the short one, as long as the phone has no record of the package.
    std::string Version() override;
    std::string ShortVersion() override;

private:
    Cached<std::string> _packageName;
    std::string _version;
    std::string _shortVersion;
};

} // namespace Brindle::Hardware
