/*
 * Reads a feature's tutorial from its table, requests the pictures ahead of time and shows it in
 * one of two popups. Slides of the default event come first; without them the single popup is
 * filled from the plain texts. Both popups take copies of their data, so a later SetConfig doesn't
 * change one that is already requested. In the slides popup a forced reading begins in Init, holds
 * back CloseScreen and ends in OnPageChanged at the last page.
 */
#include "game/features/core/FeatureTutorial.h"

#include "game/model/player/PlayerModel.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/parts/PaginationWidget.h"
#include "game/ui/popups/Popups.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

constexpr std::string_view kImageKey = "slide_image";
// The underscore at the end keeps the plain picture's key out: "slide_image_de" gives the language
// "de", while "slide_image" doesn't match.
constexpr std::string_view kLocalizedImageKey = "slide_image_";
constexpr float kBounceStrength = 1.1f;
// For the way there and back, so each half takes 0.5.
constexpr float kBounceDuration = 1;

/// Nothing unless there are as many names as parts.
template <class Part>
void ShowEach(const std::vector<Ref<Part>>& parts, const std::vector<std::string>& names, const auto& show) {
    // Parts and names pair up by position. With 3 labels and 2 names nothing is touched, and the
    // labels stay as the popup's template has them.
    if (parts.size() == names.size())
        for (size_t i = 0; i < parts.size(); ++i)
            show(*parts[i], names[i]);
}

} // namespace

// --- What the table says ---------------------------------------------------------------------------------------------

void FeatureTutorialModel::SetConfig(const AttrList& table) {
    const AttrDic row = table[0].AsDic();
    TutorialMainTitleTid = row.GetValue("tutorial_title_tid").ToString();
    // The lists may differ in length here; each is compared with the popup's own parts only when
    // it is shown.
    TidTutorialTitles = row["tutorial_titles_tid"].AsList().ToList<std::string>();
    TidTutorialDescriptions = row["tutorial_desc_tid"].AsList().ToList<std::string>();
    TutorialImages = row["tutorial_images"].AsList().ToList<std::string>();
}

// Groups the rows by event. Rows for events a, b, a give two entries, a with two slides and b with
// one, and the slides keep the order of the rows.
void FeatureTutorialSlidesModel::SetConfig(const AttrList& table) {
    Events.clear();
    for (const Attr& entry : table) {
        const AttrDic row = entry.AsDic();
        Slide slide{.HeaderTid = row.GetValue("slide_header_tid").ToString(),
                    .DescTid = row.GetValue("slide_desc_tid").ToString(),
                    .Image = row.GetValue(kImageKey).ToString(),
                    .LocalizedImages = {}};
        // Languages are found from the column names, so a new one needs no change here. Empty
        // cells are skipped, as an empty entry would win over the plain picture in UpdateView.
        for (const auto& [key, value] : row)
            if (const std::string image = value.ToString(); key.starts_with(kLocalizedImageKey) && !image.empty())
                slide.LocalizedImages[std::string(key.substr(kLocalizedImageKey.size()))] = image;

        const std::string eventId = row.GetValue("event_id").ToString();
        auto event = std::ranges::find(Events, eventId, &EventSlides::EventId);
        // The popup's title comes from the event's first row; titles in its later rows are not
        // read.
        if (event == Events.end())
            event = Events.insert(Events.end(), {eventId, row.GetValue("popup_title_tid").ToString(), {}});
        event->Slides.push_back(std::move(slide));
    }
}

// Null when the event has no rows. The pointer goes into Events and holds only until the next
// SetConfig.
const FeatureTutorialSlidesModel::EventSlides*
FeatureTutorialSlidesModel::TryGetEventSlides(const std::string& eventId) const {
    const auto event = std::ranges::find(Events, eventId, &EventSlides::EventId);
    return event == Events.end() ? nullptr : &*event;
}

void FeatureTutorial::SetConfig(const AttrDic& featureConfig, AssetBundlesClient::AssetBundleManager& assets) {
    // Both are emptied first, because a table that is missing from the new config would otherwise
    // leave its old content in use.
    Texts = {};
    Slides = {};
    if (const auto table = featureConfig.TryGet("tutorial"))
        Texts.SetConfig(table->AsList());
    if (const auto table = featureConfig.TryGet("tutorial_slides"))
        Slides.SetConfig(table->AsList());
    for (const std::string& image : Texts.TutorialImages)
        assets.DownloadPngAsyncRequestAndForget(image);
    for (const auto& event : Slides.Events)
        for (const auto& slide : event.Slides)
            assets.DownloadPngAsyncRequestAndForget(slide.Image);
}

// The starting object and the forced reading matter only for slides; the single popup can always
// be closed.
void FeatureTutorial::SpawnPopup(ScreenCallback onCreated, SceneObject* fromTransform, bool forceRead) const {
    if (const auto* slides = Slides.TryGetEventSlides())
        FeatureTutorialSlidesPopupController::SpawnPopup(*slides, std::move(onCreated), fromTransform, forceRead);
    else
        FeatureTutorialController::SpawnPopup(Texts, _templateId, std::move(onCreated));
}

// --- The popup with all of it ----------------------------------------------------------------------------------------

void FeatureTutorialController::SpawnPopup(const FeatureTutorialModel& model, const std::string& templateId,
                                           ScreenCallback onCreated) {
    // The model is captured by value, so the popup doesn't depend on the caller's copy. It is
    // filled before the callback gets the screen.
    PushPopup(templateId, [model, onCreated = std::move(onCreated)](UIScreen& screen) {
        screen.Get<FeatureTutorialController>()->Init(model);
        onCreated(screen);
    });
}

void FeatureTutorialController::Init(const FeatureTutorialModel& model) {
    const auto showText = [](LocalizedTextBase& label, const std::string& key) { label.SetTextKey(key); };
    _title->SetTextKey(model.TutorialMainTitleTid);
    ShowEach(_subtitles, model.TidTutorialTitles, showText);
    ShowEach(_descriptions, model.TidTutorialDescriptions, showText);
    ShowEach(_images, model.TutorialImages,
             [](Image& image, const std::string& name) { TextureLoadManager::LoadTexture(name, image); });
}

void FeatureTutorialController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void FeatureTutorialController::VisitFields(FieldVisitor& fields) {
    // Only the title has to be there. A template may leave out the other parts, since ShowEach
    // fills a group only when the counts match.
    fields.Required("title", _title);
    fields.Field("subtitles", _subtitles);
    fields.Field("descriptions", _descriptions);
    fields.Field("images", _images);
    fields.Operation<&FeatureTutorialController::Close>("Close", this);
}

// --- Slides ----------------------------------------------------------------------------------------------------------

void FeatureTutorialSlidesCellView::UpdateView(const FeatureTutorialSlidesModel::Slide& slide) {
    _header->SetTextKey(slide.HeaderTid);
    _description->SetTextKey(slide.DescTid);
    // Looks for the picture in the player's campaign language and falls back to the plain one. The
    // language has to be written just as in the column name after the prefix.
    const auto localized = slide.LocalizedImages.find(Service<PlayerModel>().CampaignLanguage());
    TextureLoadManager::ReplaceTexture(localized == slide.LocalizedImages.end() ? slide.Image : localized->second,
                                       *_image);
}

void FeatureTutorialSlidesCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("header", _header);
    fields.Required("description", _description);
    fields.Required("image", _image);
}

void FeatureTutorialSlidesPopupController::SpawnPopup(const FeatureTutorialSlidesModel::EventSlides& eventSlides,
                                                      ScreenCallback onCreated, SceneObject* fromTransform,
                                                      bool forceRead) {
    // Capturing by value copies the slides themselves, although the parameter is a reference, so
    // they don't hang on the model's Events.
    PushPopup(kTemplate, [=, from = Ref<SceneObject>(fromTransform)](UIScreen& screen) {
        screen.Get<FeatureTutorialSlidesPopupController>()->Init(eventSlides, from, forceRead);
        onCreated(screen);
    });
}

void FeatureTutorialSlidesPopupController::Init(const FeatureTutorialSlidesModel::EventSlides& eventSlides,
                                                SceneObject* fromTransform, bool forceRead) {
    // The base class's overload, which the using declaration in the header keeps visible beside
    // this one.
    Init(fromTransform);
    _slides = eventSlides;
    const bool hasPages = _slides.Slides.size() > 1;
    // A single slide is never forced, as it has no page to turn that would bring back the close
    // button. Three forced slides start with the right arrow and without the close button.
    _forceRead = forceRead && hasPages;
    _title->SetTextKey(_slides.PopupTitleTid);
    _leftArrow->SetActive(false);
    _rightArrow->SetActive(hasPages);
    _pagination->Object().SetActive(hasPages);
    _pagination->Init(static_cast<int>(_slides.Slides.size()));
    _closeButton->SetActive(!_forceRead);
}

// Relies on Init having stored the slides. Both handlers are set before ShowPages, so that rows
// filled or pages reported during that call reach them.
void FeatureTutorialSlidesPopupController::OnStart() {
    _scroll->filling.Add(Bind(this, [this](SceneObject& row, int index) {
        row.Get<FeatureTutorialSlidesCellView>()->UpdateView(_slides.Slides[static_cast<size_t>(index)]);
    }));
    _scroll->OnPageChanged = Bind<&FeatureTutorialSlidesPopupController::OnPageChanged>(this);
    _scroll->ShowPages(static_cast<int>(_slides.Slides.size()));
}

void FeatureTutorialSlidesPopupController::OnScreenShown(UIScreen& screen) {
    InOutAnimatedPopupController::OnScreenShown(screen);
    // Draws the eye to the arrow while the popup can't be closed yet. The loop has no end of its
    // own; OnPageChanged stops it.
    if (_forceRead)
        _bouncing = Tween::ScaleTo(_rightArrow, kBounceStrength, kBounceDuration / 2)
                        .SetEase(Ease::Linear)
                        .SetLoops(kForever, Loop::BackAndForth);
}

void FeatureTutorialSlidesPopupController::OnPageChanged(int page) {
    _leftArrow->SetActive(!_scroll->IsFirstPage());
    _rightArrow->SetActive(!_scroll->IsLastPage());
    _pagination->ActivatePage(page);
    // The flag is cleared only on the last page, because the exchange runs only if the first
    // condition holds. Of three slides the third frees the popup, and paging back afterwards
    // doesn't lock it again.
    if (_scroll->IsLastPage() && std::exchange(_forceRead, false)) {
        // Rewound before it is killed, so that the arrow returns to its starting size and doesn't
        // stay as it was in mid-bounce.
        _bouncing.Rewind();
        _bouncing.Kill();
        _closeButton->SetActive(true);
    }
}

void FeatureTutorialSlidesPopupController::NextPage() {
    // Arrows, dots and the forced reading follow in OnPageChanged, not here.
    _scroll->NextPage();
    Audio::Play("btn_close");
}

void FeatureTutorialSlidesPopupController::PreviousPage() {
    _scroll->PreviousPage();
    Audio::Play("btn_close");
}

void FeatureTutorialSlidesPopupController::CloseScreen() {
    // Hiding the button isn't enough, since the screen can be asked to close in other ways too.
    if (!_forceRead)
        InOutAnimatedPopupController::CloseScreen();
}

void FeatureTutorialSlidesPopupController::VisitFields(FieldVisitor& fields) {
    InOutAnimatedPopupController::VisitFields(fields);
    // All of these are required, because Init, OnStart and OnPageChanged use them without
    // checking.
    fields.Required("scroll", _scroll);
    fields.Required("pagination", _pagination);
    fields.Required("leftArrow", _leftArrow);
    fields.Required("rightArrow", _rightArrow);
    fields.Required("title", _title);
    fields.Required("closeButton", _closeButton);
    fields.Operation<&FeatureTutorialSlidesPopupController::NextPage>("NextPage", this);
    fields.Operation<&FeatureTutorialSlidesPopupController::PreviousPage>("PreviousPage", this);
}

} // namespace Lexmoor
