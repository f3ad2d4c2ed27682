#pragma once

#include "framework/Forward.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"

namespace Brindle::ScenesManagement {

/// The names of the scenes, for tools that offer a choice of them.
class ScenesData : public DataAsset {
public:
    static constexpr const char* ResourcePath = "ScenesData/ScenesData";

    /// None when the game has no such list.
    static std::shared_ptr<ScenesData> Instance() { return Resources::Load<ScenesData>(ResourcePath); }

    const std::vector<std::string>& ScenesNames() const { return _scenesNames; }

    void VisitFields(FieldVisitor& fields) override { fields.Field("scenesNames", _scenesNames); }

private:
    std::vector<std::string> _scenesNames;
};

} // namespace Brindle::ScenesManagement
