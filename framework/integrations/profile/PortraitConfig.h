/*
 * Describes the portraits a player can choose from: items that pair an id with a picture asset, a
 * read-only view of them, and the config that loads and owns the list.
 */
#pragma once

#include "framework/config/objects/BaseConfig.h"
#include "framework/content/ContentKeys.h"

namespace Brindle::UserProfile {

struct PortraitItem {
    std::string Id;
    ContentAssets::AssetIdentifier Portrait{};

    void VisitFields(FieldVisitor& fields);
};

/// Which pictures players can show themselves with.
class IPortraitConfig {
public:
    // Virtual, so that an implementation can be destroyed through the interface.
    virtual ~IPortraitConfig() = default;
    virtual const std::vector<PortraitItem>& PortraitItems() const = 0;
    /// None, and a logged error, when there is no such portrait.
    virtual const ContentAssets::AssetIdentifier* GetPortrait(const std::string& portraitId) const = 0;
};

class IPortraitConfigProvider {
public:
    virtual ~IPortraitConfigProvider() = default;
    virtual const IPortraitConfig* PortraitConfig() const = 0;
};

class PortraitConfig : public GameData::BaseConfig, public IPortraitConfig {
public:
    const std::vector<PortraitItem>& PortraitItems() const override { return _portraitItems; }
    const ContentAssets::AssetIdentifier* GetPortrait(const std::string& portraitId) const override;
    void VisitFields(FieldVisitor& fields) override;

private:
    // GetPortrait hands out pointers into this vector, so changing it, for example by visiting the
    // fields again, can leave them dangling.
    std::vector<PortraitItem> _portraitItems;
};

} // namespace Brindle::UserProfile
