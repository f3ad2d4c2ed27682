/*
 * Lays out and runs the promotion popup, its banner cells and the button that opens it. The popup
 * measures its frame on the canvas, sizes a prototype cell and clones it for each banner of the
 * campaign. A cell then fills itself with pictures and text, reports once that it has been
 * scrolled into view, and hands clicks to the popup by its position. Cells and popup look the
 * banner up by that position in the campaign, which stays with the data provider. Closing reports
 * the time shown, lets go of the textures and ends with the owner's callback.
 */
#include "framework/integrations/promotion/CrossPromotionViews.h"

#include "framework/core/time/TimeUtils.h"
#include "framework/extensions/UIImageExtensions.h"
#include "framework/locale/text/LocalizeTextKey.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/assets/Template.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Canvas.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/Input.h"
#include "engine/ui/layout/LayoutElement.h"

#include "BR/Rpc/Cindral/cross_promotion.pb.h"

#include <cmath>

namespace Brindle::CrossPromotion {

using EngineExtensions::UIImageExtensions;

namespace {

// Of a banner that is this wide.
constexpr float kDefaultBannerWidth = 800;
// This size and the two below scale with the real width: in a banner 400 wide the icon is 64 and
// its margin 5.
constexpr float kIconSize = 128;
constexpr float kIconMargin = 10;
constexpr float kButtonHeight = 64;
// Fractions of the cell, from its lower left corner.
constexpr Vector2 kLandscapeButtonPlace{0.73f, 0.2f};

// Kept free on each side, so it counts twice: a portrait popup leaves 120 of the width and 270 of
// the height.
constexpr Vector2 kPortraitMargin{60, 135};
constexpr Vector2 kLandscapeMargin{135, 60};

/// The player goes on to the game even if the event doesn't arrive.
constexpr double kLongestWaitForEvent = 2;

void Show(Component& part, bool isShown) { part.Object().SetActive(isShown); }

/// The text of the key, else the key itself. Without a key the label is hidden.
void ShowText(Text& label, const std::string& key) {
    Locale::TextLabelExtensions::Set(label,
                                     key.empty() ? "" : EscapeMarkup(Locale::LocalizeTextKey(key, key).Localize()));
    Show(label, !key.empty());
}

/// False, and the image as it was, without a picture.
bool ShowPicture(Image& image, const std::shared_ptr<Texture>& picture) {
    UIImageExtensions::SetTexture(image, picture);
    return picture != nullptr;
}

// The minimum height equals the preferred one, so a layout group has no room to squeeze the rows
// when the list is longer than its view. The width gets no minimum.
void SetLayoutSize(SceneObject& object, float width, float height) {
    auto& element = object.GetOrAdd<LayoutElement>();
    element.SetPreferredWidth(width);
    element.SetMinHeight(height);
    element.SetPreferredHeight(height);
}

// Judged by the safe area, not the whole screen. A square one counts as landscape.
bool IsPortrait() {
    const Rect& area = Screen::Current().SafeArea();
    return area.width < area.height;
}

// Pixels become canvas units: 1080 by 1920 at a scale factor of 2 gives 540 by 960. The object
// must already lie on a canvas.
Vector2 ScreenSize(const SceneObject& object) { return Screen::Current().Size() / Canvas::Of(object)->ScaleFactor(); }

} // namespace

// --- A banner --------------------------------------------------------------------------------------------------------

void CrossPromoCellController::SetElementsSize(float width, float height, SceneObject& separator, float separatorRatio,
                                               bool isPortrait) {
    // Everything below is laid out on the prototype, before it is cloned, so that the copies start
    // with these sizes.
    const float unit = width / kDefaultBannerWidth;
    _separatorRatio = separatorRatio;
    SetLayoutSize(Object(), width, height);
    SetLayoutSize(separator, width, height * separatorRatio);

    const float iconSize = unit * kIconSize, iconMargin = unit * kIconMargin;
    Transform& icon = _iconImage->Object().GetTransform();
    if (isPortrait) {
        icon.SetPivot({0.5f, 1});
        icon.SetAnchors({0.5f, 1}, {0.5f, 1});
        icon.SetSizeDelta({iconSize, iconSize});
        // Hangs from the middle of the top edge, lowered by a quarter of its size: 32 for an icon
        // of 128.
        icon.SetAnchoredPosition({0, -0.25f * iconSize});
    } else {
        // Here the offsets count from the top left corner. At the default width the icon reaches
        // from 10 to 138, both to the right and down.
        icon.SetAnchors({0, 1}, {0, 1});
        icon.SetOffsetMin({iconMargin, -(iconMargin + iconSize)});
        icon.SetOffsetMax({iconMargin + iconSize, -iconMargin});
    }

    Transform& flag = _newGameFlag->GetTransform();
    const Vector2 low = flag.OffsetMin(), high = flag.OffsetMax();
    const float flagHeight = iconMargin + iconSize;
    // The flag grows evenly until it reaches down as far as the icon with its margin. At the
    // default width that is 138, so a template flag reaching 69 down doubles, and its other
    // offsets double too. The template's lower offset must not be zero.
    const float growth = std::abs(flagHeight / low.y);
    flag.SetAnchors({1, 1}, {1, 1});
    flag.SetOffsetMin({-std::abs(low.x * growth), -flagHeight});
    flag.SetOffsetMax({std::abs(high.x * growth), std::abs(high.y * growth)});

    // At most a fifth of the cell: in one that is 200 high, a button of 64 becomes 40.
    const float buttonHeight = std::min(unit * kButtonHeight, height * 0.2f);
    Transform& button = _buttonContainer->GetTransform();
    if (isPortrait) {
        button.SetPivot({0.5f, 1});
        button.SetAnchors({0.5f, 0}, {0.5f, 0});
        button.SetHeight(buttonHeight);
        // The pivot is the button's top edge, so half a button's height stays free beneath it.
        button.SetAnchoredPosition({0, 1.5f * buttonHeight});
    } else {
        // The container is larger than the nominal height, 1.5 times as high and 4.5 times as
        // wide: 96 by 288 for a height of 64.
        const float half = 0.75f * buttonHeight;
        button.SetAnchors(kLandscapeButtonPlace, kLandscapeButtonPlace);
        button.SetOffsetMin({-3 * half, -half});
        button.SetOffsetMax({3 * half, half});
    }
}

void CrossPromoCellController::Init(const Banner& banner, int position, CrossPromoPopupController& popup) {
    // The popup is stored first because ShowButton reads it from the field.
    _position = position;
    _popup = &popup;
    const auto count = static_cast<float>(popup.Services().Data->Data()->popup().banners_size());
    // A cell's share of the whole list, whose length is 1: with three banners and a separator
    // ratio of 0.5 it is 1 / (1 + 3) = 0.25. The point below lies just short of the cell's middle,
    // counted from the bottom of the list. For position 1 that is 1 - 0.375 - 0.1225 = 0.5025.
    const float cell = 1 / (_separatorRatio * (count - 1) + count);
    _visibilityPointInScroll = 1 - (cell + _separatorRatio * cell) * static_cast<float>(position) - 0.49f * cell;

    _newGameFlag->SetActive(banner.ribbon());
    ICrossPromotionTextureProvider& textures = *popup.Services().Textures;
    if (ShowPicture(*_bannerImage, textures.GetUrlTexture(banner.background())))
        _bannerImage->SetColor(kWhite); // the template's is for a banner without a picture
    ShowPicture(*_iconImage, textures.GetUrlTexture(banner.icon()));
    ShowButton(banner);
    for (const auto& button : _buttons)
        button->clicked.Add(Bind<&CrossPromoCellController::OnClicked>(this));
}

void CrossPromoCellController::ShowButton(const Banner& banner) {
    // A picture wins over the text, and the background stays while there is either. The accent
    // colour comes from the popup, so its theme must be set before cells are made.
    const bool hasPicture = ShowPicture(*_buttonImage, _popup->Services().Textures->GetUrlTexture(banner.button()));
    Show(*_buttonImage, hasPicture);
    ShowText(*_buttonText, hasPicture ? "" : banner.button_text());
    Show(*_buttonBackground, hasPicture || !banner.button_text().empty());
    _buttonBackground->SetColor(_popup->AccentColor());
}

bool CrossPromoCellController::IsVisible() const {
    const Campaign* campaign = _popup->Services().Data->Data();
    if (!campaign)
        return false;
    // The view's lower edge, counted from the top of the list, must have reached the cell's point.
    // With four banners, two in view and no separators, position 2 needs 0.6225: unscrolled the
    // edge is at 0.5, a quarter scrolled at 0.625. The share in view leaves separators out. A cell
    // that has moved out at the top still counts.
    const float shown = campaign->popup().height_factor() / static_cast<float>(campaign->popup().banners_size());
    const float scrolled = 1 - _scrollContainer->Position(Axis::Vertical);
    return shown + (1 - shown) * scrolled >= 1 - _visibilityPointInScroll;
}

void CrossPromoCellController::OnUpdate() {
    // One report per cell. IsVisible is false without a campaign, so the lookup below has one.
    if (_visibleCalled || !_popup || !IsVisible())
        return;
    _visibleCalled = true;
    const auto& banner = _popup->Services().Data->Data()->popup().banners(_position);
    _popup->Services().Tracker->TrackBannerImpressed(banner.id(), _position);
}

void CrossPromoCellController::OnClicked() { _popup->OnBannerClicked(_position); }

void CrossPromoCellController::VisitFields(FieldVisitor& fields) {
    fields.Required("scrollContainer", _scrollContainer);
    fields.Required("bannerImage", _bannerImage);
    fields.Required("iconImage", _iconImage);
    fields.Required("buttonImage", _buttonImage);
    fields.Required("buttonBackground", _buttonBackground);
    fields.Required("buttonText", _buttonText);
    fields.Required("buttonContainer", _buttonContainer);
    fields.Required("newGameFlag", _newGameFlag);
    fields.Field("buttons", _buttons);
    fields.Field("separatorRatio", _separatorRatio); // the prototype's copies take it over
}

// --- The popup -------------------------------------------------------------------------------------------------------

void CrossPromoPopupController::Init(const CampaignServices& services, const PopupThemeConfig& theme,
                                     Callback<> closeCallback) {
    // The order matters: the steps below read the campaign through the services, the cells take
    // the theme's accent colour, and their size is measured in the frame that SetSize has set.
    _services = services;
    _closeCallback = std::move(closeCallback);
    _timeOpened = TimeUtils::Timestamp();
    _activityView->SetActive(false);
    // The popup must lie on its canvas before it can be measured.
    ScreenSpaceOverlayViewController::Show();
    ShowTitle();
    ShowTheme(theme);
    SetSize();
    MakeCells();
    _services.Tracker->TrackPopupImpressed();
}

void CrossPromoPopupController::ShowTitle() {
    const auto& popup = _services.Data->Data()->popup();
    const bool hasPicture = ShowPicture(*_titleImage, _services.Textures->GetUrlTexture(popup.title()));
    // Qualified, since the inherited Show would hide the helper of the same name.
    CrossPromotion::Show(*_titleImage, hasPicture);
    if (!hasPicture)
        ShowText(*_titleText, popup.title_text());
}

void CrossPromoPopupController::ShowTheme(const PopupThemeConfig& theme) {
    // A theme without a sprite keeps the template's, while the colours are taken over in any case.
    if (theme.CompanyLogo)
        _companyLogo->SetSprite(theme.CompanyLogo);
    _logoBackground->SetColor(theme.LogoBackgroundColor);
    if (theme.PopupBackground)
        _popupBackground->SetSprite(theme.PopupBackground);
    _accentColor = theme.PopupAccentColor;
}

Vector2 CrossPromoPopupController::CellSize() const {
    const float width = _cellContainer->Object().GetTransform().Width();
    return {width, width / _services.Data->Data()->popup().aspect_ratio()};
}

float CrossPromoPopupController::DesiredAspectRatio() const {
    const float banners = _services.Data->Data()->popup().height_factor();
    const float cellHeight = CellSize().y;
    // Room for the banners in view and the separators between them: 2.5 banners of 200 with a
    // ratio of 0.1 need 500 + 2 * 20 = 540.
    const float content = cellHeight * banners + cellHeight * _separatorCellRatio * (std::ceil(banners) - 1);
    const Transform& frame = _mainContainer->GetTransform();
    // Assumes that the list keeps its share of the frame. If it now has 270 of 400, a content of
    // 540 asks for a frame of 800.
    const float height = content / _cellContainer->Object().GetTransform().Height() * frame.Height();
    return frame.Width() / height;
}

Vector2 CrossPromoPopupController::AvailableSize() const {
    return ScreenSize(Object()) - (IsPortrait() ? kPortraitMargin : kLandscapeMargin) * 2;
}

void CrossPromoPopupController::SetSize() {
    // Measured before the frame changes, as the result depends on its present size.
    const float aspectRatio = DesiredAspectRatio();
    const Vector2 available = AvailableSize();
    // The largest frame of this shape that fits. In 1000 by 600, a ratio of 2 gives 1000 by 500,
    // and a ratio of 1 is bound by the height and gives 600 by 600.
    const Vector2 size = available.x / aspectRatio > available.y ? Vector2{aspectRatio * available.y, available.y}
                                                                 : Vector2{available.x, available.x / aspectRatio};
    Transform& frame = _mainContainer->GetTransform();
    frame.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    frame.SetOffsetMin(size * -0.5f);
    frame.SetOffsetMax(size * 0.5f);
}

/// In a window that has become too small, the popup's close button would be out of reach.
void CrossPromoPopupController::Shrink() {
    Transform& frame = _mainContainer->GetTransform();
    const Vector2 available = AvailableSize(), size = frame.GetRect().Size();
    // Only the scale changes, so the cells needn't be laid out again. A frame 1000 wide with 500
    // available is halved, and the limit of 1 keeps a large window from enlarging it.
    frame.SetLocalScale(std::min({1.0f, available.x / size.x, available.y / size.y}));
}

void CrossPromoPopupController::MakeCells() {
    SceneObject& prototype = _cellPrototype->Object();
    // The copies start hidden like their prototype, and each is shown only once it has been
    // filled.
    prototype.SetActive(false);
    _separatorPrototype->SetActive(false);
    const Vector2 size = CellSize();
    _cellPrototype->SetElementsSize(size.x, size.y, *_separatorPrototype, _separatorCellRatio, IsPortrait());

    int position = 0;
    for (const Banner& banner : _services.Data->Data()->popup().banners()) {
        // Separators go between cells only: three banners get two.
        if (position > 0)
            _separatorPrototype->Clone(_separatorPrototype->Parent()).SetActive(true);
        SceneObject& cell = prototype.Clone(prototype.Parent());
        cell.Get<CrossPromoCellController>()->Init(banner, position++, *this);
        cell.SetActive(true);
    }
}

void CrossPromoPopupController::OnEnable() { StartRoutine(ScrollToTop()); }

Routine CrossPromoPopupController::ScrollToTop() {
    // The new cells need a frame to be laid out before the scroll position means anything. 1 is
    // the top.
    co_await NextFrame();
    _cellContainer->SetPosition(Axis::Vertical, 1);
    _cellContainer->StopMovement();
}

Task<> CrossPromoPopupController::PressBanner(int position) {
    // A copy, because it is used after the wait, when the provider may have dropped the campaign.
    const Banner banner = _services.Data->Data()->popup().banners(position);
    _activityView->SetActive(!banner.current());
    // Both callbacks share this completion, and whichever comes first ends the wait. The later one
    // changes nothing.
    const TaskCompletion<> isTracked;
    _services.Tracker->TrackBannerClicked(banner.id(), position, !banner.current()).Then([isTracked](const Task<>&) {
        isTracked.TrySetResult();
    });
    Delay(kLongestWaitForEvent).Then([isTracked](const Task<>&) { isTracked.TrySetResult(); });
    co_await isTracked.GetTask();
    _activityView->SetActive(false);
    if (!banner.current())
        _services.Opener->OpenApp(banner);
}

void CrossPromoPopupController::OnUpdate() {
    if (HearsBackKey())
        OnClose();
    else
        Shrink();
}

void CrossPromoPopupController::OnClose() {
    // The back key and the close button can both lead here, but the closing is reported and
    // carried out once.
    if (std::exchange(_isClosing, true))
        return;
    _services.Tracker->TrackPopupClosed(TimeUtils::Timestamp() - _timeOpened);
    Hide();
    _services.Textures->DisposePopupTextures();
    // Comes last, so nothing here touches the popup after its owner has been told.
    _closeCallback();
}

void CrossPromoPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("mainContainer", _mainContainer);
    fields.Required("cellContainer", _cellContainer);
    fields.Required("cellPrototype", _cellPrototype);
    fields.Required("separatorPrototype", _separatorPrototype);
    fields.Field("separatorCellRatio", _separatorCellRatio);
    fields.Required("titleImage", _titleImage);
    fields.Required("titleText", _titleText);
    fields.Required("companyLogo", _companyLogo);
    fields.Required("logoBackground", _logoBackground);
    fields.Required("popupBackground", _popupBackground);
    fields.Required("activityView", _activityView);
    fields.Operation<&CrossPromoPopupController::OnClose>("Close", this);
    ScreenSpaceOverlayViewController::VisitFields(fields);
}

// --- The button ------------------------------------------------------------------------------------------------------

CrossPromoButtonController& CrossPromoButtonController::Create(ICrossPromotionPopupOpener& opener,
                                                               ICrossPromotionEventTracker& tracker,
                                                               ICrossPromotionTextureProvider& textures,
                                                               Template& button) {
    // The template must carry this controller. The object outlives a change of scene, so it stays
    // until someone destroys it.
    SceneObject& object = button.Instantiate(nullptr, CopyName::Same);
    object.KeepAcrossScenes();
    auto& controller = *object.Get<CrossPromoButtonController>();
    controller._opener = &opener;
    controller._tracker = &tracker;
    // Without a usable icon the template's sprite stays, and the impression is reported all the
    // same.
    if (const auto icon = textures.GetIcon(); icon && !icon->Frames.empty()) {
        controller._icon->SetSprite(icon->Frames[0]);
        if (icon->Frames.size() > 1)
            World::Current().StartRoutine(controller.Animate(icon));
    }
    tracker.TrackIconImpressed();
    return controller;
}

/// The routine goes on while the map is hidden and the button with it.
Routine CrossPromoButtonController::Animate(std::shared_ptr<const CrossPromoIcon> icon) {
    constexpr float kShortest = 0.05f;
    // The routine belongs to the world and can outlive the controller, so it works on its own
    // reference and ends when the image is gone.
    const Ref image = _icon;
    for (size_t i = 0; image; i = (i + 1) % icon->Frames.size()) {
        image->SetSprite(icon->Frames[i]);
        // A missing or tiny delay becomes 0.05 seconds, which keeps the loop from racing: three
        // frames with the single delay 0.5 last 0.5, 0.05 and 0.05.
        co_await Seconds(std::max(kShortest, i < icon->Delays.size() ? icon->Delays[i] : kShortest));
        // The animation rests while nobody touches the device and goes on with the next input.
        co_await Until([] { return !Input::IsLeftAlone(); });
    }
}

void CrossPromoButtonController::OnPressButton() {
    // Reported first, so a press counts even when the popup doesn't open.
    _tracker->TrackIconClicked();
    _opener->TryOpenPopup();
}

void CrossPromoButtonController::VisitFields(FieldVisitor& fields) {
    fields.Required("icon", _icon);
    fields.Operation<&CrossPromoButtonController::OnPressButton>("Press", this);
}

} // namespace Brindle::CrossPromotion
