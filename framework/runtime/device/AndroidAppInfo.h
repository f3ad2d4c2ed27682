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
    std::string Version() override;
    std::string ShortVersion() override;

private:
    template <class T>
    T ReadPackageInfo(const char* field);

    Cached<std::string> _packageName;
    Cached<std::string> _version;
    Cached<std::string> _shortVersion;
};

} // namespace Brindle::Hardware
