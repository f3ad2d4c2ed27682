#pragma once

// A resource as a picture. The icons lie in `assets/kit/ResourceIcons`.

#include "game/model/resources/LXResourcesUtils.h"
#include "game/ui/Forward.h"

#include <memory>

namespace Lexmoor {

/// On the root of the template "Firefly", which stands in for that power-up's icon.
class IResourceSkeletalAnimation {
public:
    virtual ~IResourceSkeletalAnimation() = default;
    virtual void InitAsResourceAnimation() = 0;
};

/// A feature whose things draw themselves: cosmetic items and their pieces. All that are bound are asked.
class IResourcePictures {
public:
    virtual ~IResourcePictures() = default;
    /// False for what is none of its own.
    virtual bool ShowInImage(Image& image, ResourceType type, const std::string& resourceName) = 0;
};

namespace LXResourcesUtils {

std::shared_ptr<Sprite> GetGenericForResourceType(ResourceType type,
                                                  ResourceIconSize iconSize = ResourceIconSize::Small);

// Showing a resource destroys the image's children. An animated icon takes the image's place unless it is ignored.
void ShowResourceInImage(Image& image, ResourceType type, bool ignoreSkeletalAsset = false,
                         ResourceIconSize iconSize = ResourceIconSize::Small);
void ShowResourceInImage(Image& image, const std::string& resourceName, bool ignoreSkeletalAsset = false,
                         ResourceIconSize iconSize = ResourceIconSize::Small);
void ShowResourceInImage(Image& image, ResourceType type, const std::string& resourceName, ResourceIconSize iconSize,
                         bool ignoreSkeletalAsset);

inline bool ResourceHasSkeletalAnimation(ResourceType type) { return type == ResourceType::POWER_UP_FIREFLY; }
/// Empties the container and puts the kind's animated icon there; none when it has none.
IResourceSkeletalAnimation* TryGetResourceSkeletalAnimation(ResourceType type, SceneObject& container);

} // namespace LXResourcesUtils
} // namespace Lexmoor
