#pragma once

// What a feature explains itself with: slides to page through, or one popup with all of it. The feature's table has
// them in "tutorial_slides" or "tutorial".

#include "game/contracts/Forward.h"
#include "game/ui/parts/PageScroll.h"
#include "game/ui/popups/PopupBehaviours.h"

#include "framework/core/attributes/AttrList.h"

#include <map>
#include <string>
#include <vector>

namespace Brindle::AssetBundlesClient {
class AssetBundleManager;
}

namespace Lexmoor {

class PaginationWidget;

struct FeatureTutorialModel {
    // Keys of texts, and pictures of bundles, from top to bottom.
    std::string TutorialMainTitleTid;
    std::vector<std::string> TidTutorialTitles;
    std::vector<std::string> TidTutorialDescriptions;
    std::vector<std::string> TutorialImages;

    /// Reads the list's first row.
    void SetConfig(const AttrList& table);
};

struct FeatureTutorialSlidesModel {
    struct Slide {
        std::string HeaderTid;
        std::string DescTid;
        std::string Image;
        /// By language.
        std::map<std::string, std::string> LocalizedImages;
    };
    struct EventSlides {
        std::string EventId;
        std::string PopupTitleTid;
        std::vector<Slide> Slides;
    };

    /// In the order of their first rows.
    std::vector<EventSlides> Events;

    void SetConfig(const AttrList& table);
    const EventSlides* TryGetEventSlides(const std::string& eventId = "default") const;
};

class FeatureTutorial {
public:
    static constexpr const char* kPopup = "PopupTutorial_FeatureVariant";

    FeatureTutorialModel Texts;
    FeatureTutorialSlidesModel Slides;

    /// `templateId` is the popup for a feature without slides.
    explicit FeatureTutorial(std::string templateId = kPopup) : _templateId(std::move(templateId)) {}

    void SetConfig(const AttrDic& featureConfig, AssetBundlesClient::AssetBundleManager& assets);
    /// With `forceRead` slides can be closed only from the last one.
    void SpawnPopup(ScreenCallback onCreated = {}, SceneObject* fromTransform = nullptr, bool forceRead = false) const;

private:
    std::string _templateId;
};

/// The popup with all of it. Its subtitles, descriptions or pictures are filled only when the table has as many.
class FeatureTutorialController : public Component {
public:
    static void SpawnPopup(const FeatureTutorialModel& model, const std::string& templateId,
                           ScreenCallback onCreated = {});

    void Init(const FeatureTutorialModel& model);
    void Close();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _title;
    std::vector<Ref<LocalizedTextBase>> _subtitles;
    std::vector<Ref<LocalizedTextBase>> _descriptions;
    std::vector<Ref<Image>> _images;
};

/// One page of the slides.
class FeatureTutorialSlidesCellView : public Component {
public:
    void UpdateView(const FeatureTutorialSlidesModel::Slide& slide);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<LocalizedTextBase> _header;
    Ref<LocalizedTextBase> _description;
    Ref<Image> _image;
};

class FeatureTutorialSlidesPopupController : public InOutAnimatedPopupController {
public:
    static constexpr const char* kTemplate = "TutorialSlides";

    static void SpawnPopup(const FeatureTutorialSlidesModel::EventSlides& eventSlides, ScreenCallback onCreated = {},
                           SceneObject* fromTransform = nullptr, bool forceRead = false);

    using InOutAnimatedPopupController::Init;
    void Init(const FeatureTutorialSlidesModel::EventSlides& eventSlides, SceneObject* fromTransform, bool forceRead);
    void NextPage();
    void PreviousPage();

    void CloseScreen() override;
    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;

protected:
    void OnScreenShown(UIScreen& screen) override;

private:
    void OnPageChanged(int page);

    Ref<PageScroll> _scroll;
    Ref<PaginationWidget> _pagination;
    Ref<SceneObject> _leftArrow;
    Ref<SceneObject> _rightArrow;
    Ref<LocalizedTextBase> _title;
    Ref<SceneObject> _closeButton;

    FeatureTutorialSlidesModel::EventSlides _slides;
    bool _forceRead = false;
    Tween _bouncing;
};

} // namespace Lexmoor
