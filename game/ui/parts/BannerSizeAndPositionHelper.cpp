#include "game/ui/parts/BannerSizeAndPositionHelper.h"

#include "game/contracts/adverts/Adverts.h"
#include "game/model/player/PlayerModel.h"

#include "framework/dependency/Service.h"

#include "engine/base/Fields.h"
#include "engine/scene/Transform.h"

namespace Lexmoor {
namespace {

constexpr float kBannerHeight = 112;

} // namespace

void BannerSizeAndPositionHelper::OnCreate() {
    const auto update = Bind(this, [this] { UpdateTransformation(false, false); });
    _visibilityChanged = Service<IBannerAdsManager>().OnBannerVisibilityChanged.Subscribe(update);
    _resourcesChanged = Service<PlayerModel>().Resources().Modified.Subscribe(update); // "no adverts" is one
    UpdateTransformation(false, false);
}

void BannerSizeAndPositionHelper::UpdateTransformation(bool forceApply, bool forceUnapply) {
    const bool isActive = Service<IBannerAdsManager>().IsBannerActive();
    if (_isApplied == isActive && !(isActive ? forceApply : forceUnapply))
        return;
    _isApplied = isActive;
    Place(isActive ? _scaleFactor : 1, isActive ? kBannerHeight * _movePercentage : 0);
}

void BannerSizeAndPositionHelper::Place(float scale, float lift) {
    GetTransform().SetLocalScale(scale);
    GetTransform().SetOffsetMin({0, lift});
    GetTransform().SetOffsetMax({0, lift});
}

void BannerSizeAndPositionHelper::VisitFields(FieldVisitor& fields) {
    fields.Field("movePercentage", _movePercentage);
    fields.Field("scaleFactor", _scaleFactor);
}

} // namespace Lexmoor
