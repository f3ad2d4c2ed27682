/*
 * Puts a resource's picture into an image that may have shown another one before. The short
 * overloads work out the missing type or name and pass both to the full one. That one clears the
 * image and tries three sources in turn: an animated figure as a child, the bound picture services
 * for vanity items, and last the icon from the assets.
 */
#include "game/ui/resources/ResourceDisplay.h"

#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor::LXResourcesUtils {

std::shared_ptr<Sprite> GetGenericForResourceType(ResourceType type, ResourceIconSize iconSize) {
    // Drawings are sharp at any size: few have a big form of their own.
    if (auto sprite = Resources::Load<Sprite>("ResourceIcons/" + GetResourceSpriteName(type, iconSize)))
        return sprite;
    // The small drawing is the last resort, so each type that gets here needs one.
    return Resources::Require<Sprite>("ResourceIcons/" + GetResourceSpriteName(type, ResourceIconSize::Small));
}

void ShowResourceInImage(Image& image, ResourceType type, bool ignoreSkeletalAsset, ResourceIconSize iconSize) {
    ShowResourceInImage(image, type, ResourceTypeToName(type), iconSize, ignoreSkeletalAsset);
}

void ShowResourceInImage(Image& image, const std::string& resourceName, bool ignoreSkeletalAsset,
                         ResourceIconSize iconSize) {
    ShowResourceInImage(image, ResourceNameToType(resourceName), resourceName, iconSize, ignoreSkeletalAsset);
}

void ShowResourceInImage(Image& image, ResourceType type, const std::string& resourceName, ResourceIconSize iconSize,
                         bool ignoreSkeletalAsset) {
    // A texture still loading for the previous resource could otherwise arrive later and cover the
    // new picture.
    TextureLoadManager::CancelLoad(image);
    image.Object().DestroyChildren();
    // The image is only made transparent, since the figure is its child and has to stay visible.
    if (!ignoreSkeletalAsset && TryGetResourceSkeletalAnimation(type, image.Object()))
        return image.SetAlpha(0);
    // Undoes the transparency that an earlier animated icon left behind.
    image.SetColor(kWhite);
    if (type == ResourceType::VANITY_ITEM || type == ResourceType::VANITY_ITEM_PIECE)
        for (IResourcePictures* pictures : FindServices<IResourcePictures>())
            if (pictures->ShowInImage(image, type, resourceName))
                return;
    image.SetSprite(GetGenericForResourceType(type, iconSize));
    image.SetEnabled(true);
}

IResourceSkeletalAnimation* TryGetResourceSkeletalAnimation(ResourceType type, SceneObject& container) {
    container.DestroyChildren();
    const auto firefly = ResourceHasSkeletalAnimation(type) ? Resources::Load<Template>("Firefly") : nullptr;
    // Checked on the template's root, before a copy is made. The container has been emptied by
    // now, even when the result is none.
    if (!firefly || !firefly->Root().Get<IResourceSkeletalAnimation>())
        return nullptr;
    SceneObject& figure = firefly->Instantiate(&container);
    figure.GetTransform().Stretch(); // as large as the icon that it stands in for
    auto* animation = figure.Get<IResourceSkeletalAnimation>();
    animation->InitAsResourceAnimation();
    return animation;
}

} // namespace Lexmoor::LXResourcesUtils
