/*
 * Makes room for a banner by scaling and lifting its own transform. Changes of the banner's
 * visibility and of the player's resources both lead to the same check, which acts only when the
 * banner's state differs from the one last applied.
 */
#include "game/ui/parts/BannerSizeAndPositionHelper.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"
#include "engine/scene/Transform.h"

namespace Lexmoor {

void BannerSizeAndPositionHelper::OnCreate() {
    const auto update = Bind<&BannerSizeAndPositionHelper::UpdateTransformation>(this);
    _visibilityChanged = Service<IBannerAdsManager>().OnBannerVisibilityChanged.Subscribe(update);
    _resourcesChanged = Service<PlayerModel>().Resources().Modified.Subscribe(update); // "no adverts" is one
    // Covers a banner that is already active, for which no event need follow.
    UpdateTransformation();
}

void BannerSizeAndPositionHelper::UpdateTransformation() {
    const bool isActive = Service<IBannerAdsManager>().IsBannerActive();
    if (std::exchange(_isApplied, isActive) != isActive)
        Place(isActive ? _scaleFactor : 1, isActive ? _bannerHeight * _movePercentage : 0);
}

void BannerSizeAndPositionHelper::Place(float scale, float lift) {
    GetTransform().SetLocalScale(scale);
    // Equal offsets at both edges move the part without resizing it. The defaults give 112 * 1 =
    // 112 at scale 0.9.
    GetTransform().SetOffsetMin({0, lift});
    GetTransform().SetOffsetMax({0, lift});
}

void BannerSizeAndPositionHelper::VisitFields(FieldVisitor& fields) {
    fields.Field("bannerHeight", _bannerHeight);
    fields.Field("movePercentage", _movePercentage);
    fields.Field("scaleFactor", _scaleFactor);
}

} // namespace Lexmoor
