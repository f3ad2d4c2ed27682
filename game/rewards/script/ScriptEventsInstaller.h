#pragma once

#include "game/model/Sections.h"
#include "game/rewards/script/Script.h"

#include "framework/dependency/IInitializable.h"
#include "framework/dependency/Installer.h"

namespace Lexmoor {

/// The configuration's list "scripts".
class ScriptsConfig : public Object, public IConfigSection {
public:
    std::vector<ScriptModel> Scripts;

    void Parse(const AttrDic& config) override;
};

/// The bus, with its actions "action.base.run_script", "action.log" and "action.wait".
class ScriptEventsInstaller : public Dependency::SubInstaller, public Dependency::IInitializable {
public:
    void InstallBindings(Dependency::IBindingContainer& container) override;
    void Initialize(Dependency::IResolutionContainer& container) override;
};

} // namespace Lexmoor
