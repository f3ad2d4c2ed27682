#pragma once

#include "framework/Forward.h"

namespace Brindle::GameData {

class BaseGameConfig;
class BaseGameModel;

class IBaseGameConfigProvider {
public:
    virtual ~IBaseGameConfigProvider() = default;
    /// None until a login has loaded it.
    virtual BaseGameConfig* GameConfig() const = 0;
};

class IBaseGameModelProvider {
public:
    virtual ~IBaseGameModelProvider() = default;
    /// None until a login has loaded it.
    virtual BaseGameModel* GameModel() const = 0;
};

/// Which configuration wins.
enum class ConfigLoadingModeEnum {
    /// A received record replaces an older one of the program's.
    UseNewest,
    /// The program's own.
    DataAssets,
    /// The received one.
    Remote
};

class IGameConfigLoadingSetup {
public:
    virtual ~IGameConfigLoadingSetup() = default;
    virtual ConfigLoadingModeEnum Mode() const = 0;
};

} // namespace Brindle::GameData
