#pragma once

#include "framework/Forward.h"

#include <string>

namespace Brindle::Hardware {

/// Names and versions of the installed program.
class IAppInfo {
public:
    virtual ~IAppInfo() = default;

    virtual std::string SeedId() = 0;
    virtual std::string Id() = 0;
    virtual std::string StoreId() = 0;
    /// The build's number.
    virtual std::string Version() = 0;
    /// The version that players see: "1.4.2".
    virtual std::string ShortVersion() = 0;
};

} // namespace Brindle::Hardware
