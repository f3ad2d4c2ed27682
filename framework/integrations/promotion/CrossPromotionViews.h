/*
 * Declares the views of a cross-promotion campaign: a button, a popup and the cells that fill the
 * popup. The popup is set up with borrowed services, a theme and a close callback. A cell is given
 * its banner, its position and the popup, and a press is identified to the popup by position
 * alone. Sizes are handed to the cell from outside, so layout must be decided before a cell can
 * measure itself.
 */
#pragma once

// What a campaign looks like: a button, and a popup with a list of banners. Their templates are the game's.

#include "framework/extensions/ScreenSpaceOverlayViewController.h"
#include "framework/integrations/promotion/CrossPromotionManager.h"
#include "framework/login/services/legal/UserAgreementViews.h"

#include "engine/assets/Forward.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"

namespace Brindle::CrossPromotion {

using Login::UserAgreement::PopupThemeConfig;

/// The popup sees the campaign through these.
struct CampaignServices {
    // The struct owns nothing: copying it copies four addresses, so the services have to outlive
    // every popup that holds a copy. A pointer that is not filled in stays null.
    ICrossPromotionDataProvider* Data = nullptr;
    ICrossPromotionAppOpener* Opener = nullptr;
    ICrossPromotionTextureProvider* Textures = nullptr;
    ICrossPromotionEventTracker* Tracker = nullptr;
};

// Declared ahead because the two classes refer to each other: a cell keeps its popup, and the
// popup keeps a prototype cell.
class CrossPromoPopupController;

/// One banner. All its measures follow from its width.
class CrossPromoCellController : public Component {
public:
    void SetElementsSize(float width, float height, SceneObject& separator, float separatorRatio, bool isPortrait);
    void Init(const Banner& banner, int position, CrossPromoPopupController& popup);

    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowButton(const Banner& banner);
    bool IsVisible() const;
    void OnClicked();

    Ref<ScrollView> _scrollContainer;
    Ref<Image> _bannerImage;
    Ref<Image> _iconImage;
    Ref<Image> _buttonImage;
    Ref<Image> _buttonBackground;
    Ref<Text> _buttonText;
    Ref<SceneObject> _buttonContainer;
    Ref<SceneObject> _newGameFlag;
    /// Each presses the banner.
    std::vector<Ref<Button>> _buttons;

    float _separatorRatio = 0;
    /// Where the list must stand for this banner to be seen.
    float _visibilityPointInScroll = 0;
    int _position = 0;
    Ref<CrossPromoPopupController> _popup;
    bool _visibleCalled = false;
};

class CrossPromoPopupController : public EngineExtensions::ScreenSpaceOverlayViewController {
public:
    void Init(const CampaignServices& services, const PopupThemeConfig& theme, Callback<> closeCallback);

    /// Only the first call counts.
    void OnClose();
    // Starts the press as a detached task, so the caller neither waits for it nor learns how it
    // ended.
    void OnBannerClicked(int position) { PressBanner(position).Forget(); }

    // Both getters hand out references to the popup's own members, which are valid only while the
    // popup lives.
    const CampaignServices& Services() const { return _services; }
    const Color& AccentColor() const { return _accentColor; }

    void OnEnable() override;
    void OnUpdate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void ShowTitle();
    void ShowTheme(const PopupThemeConfig& theme);
    Vector2 AvailableSize() const;
    void SetSize();
    void Shrink();
    Vector2 CellSize() const;
    float DesiredAspectRatio() const;
    void MakeCells();
    Routine ScrollToTop();
    Task<> PressBanner(int position);

    Ref<SceneObject> _mainContainer;
    Ref<ScrollView> _cellContainer;
    Ref<CrossPromoCellController> _cellPrototype;
    Ref<SceneObject> _separatorPrototype;
    /// Of a cell's height.
    float _separatorCellRatio = 0.1f;
    Ref<Image> _titleImage;
    Ref<Text> _titleText;
    Ref<Image> _companyLogo;
    Ref<Image> _logoBackground;
    Ref<Image> _popupBackground;
    Ref<SceneObject> _activityView;

    // A copy of the pointers given to Init, so the caller's struct may go away afterwards but the
    // services may not.
    CampaignServices _services;
    Color _accentColor;
    Callback<> _closeCallback;
    std::int64_t _timeOpened = 0;
    bool _isClosing = false;
};

class CrossPromoButtonController : public Component {
public:
    // Returns a reference, not ownership. The component has pointer members for the opener and the
    // tracker, so these must outlive it; it has none for the texture provider.
    static CrossPromoButtonController& Create(ICrossPromotionPopupOpener& opener, ICrossPromotionEventTracker& tracker,
                                              ICrossPromotionTextureProvider& textures, Template& button);
    void OnPressButton();
    void VisitFields(FieldVisitor& fields) override;

private:
    // The icon is taken by value, so the routine holds its own share and the pictures stay alive
    // across its pauses even if the campaign's data is replaced meanwhile.
    Routine Animate(std::shared_ptr<const CrossPromoIcon> icon);

    /// Keeps the template's picture when the campaign has none.
    Ref<Image> _icon;
    ICrossPromotionPopupOpener* _opener = nullptr;
    ICrossPromotionEventTracker* _tracker = nullptr;
};

} // namespace Brindle::CrossPromotion
