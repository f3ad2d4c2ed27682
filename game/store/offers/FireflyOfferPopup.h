#pragma once

#include "game/board/firefly/FireflyBoardWidgetController.h"
#include "game/store/offers/OfferPopups.h"

namespace Lexmoor {

/// Fireflies by the dozen, for whoever has run out of them.
class FireflyOfferPopup : public Component, public IFireflyOfferPopup {
public:
    void Init(TrackingOpenSource openingSource, Callback<> onSuccessPurchase, Callback<> onPressClose) override;
    void OnPressClose();

    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowView();

    Ref<Image> _background;
    Ref<SceneObject> _light;
    Ref<SceneObject> _sparks;
    Ref<DownloadableUiAssetController> _icon;
    Ref<Locale::LocalizedTextBase> _title;
    Ref<Locale::LocalizedTextBase> _subtitle;
    Ref<Locale::LocalizedTextBase> _description;
    Ref<TextUiAssetController> _titleAsset;
    Ref<TextUiAssetController> _subtitleAsset;
    Ref<TextUiAssetController> _descriptionAsset;
    Ref<BaseStoreCellView> _cell;

    OfferPopupTracking _tracking;
    Callback<> _onClose;
};

} // namespace Lexmoor
