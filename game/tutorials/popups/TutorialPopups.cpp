/*
 * Closes a plain tutorial popup and fills a tournament one from the current event. Init either
 * hands the event to Fill or closes the popup at once; Fill sets the title and lets ShowEach pair
 * the three lists of parts with the event's names by index. Both Close methods share one helper
 * and are exposed as operations in VisitFields.
 */
#include "game/tutorials/popups/TutorialPopups.h"

#include "game/contracts/events/Events.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/popups/Popups.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {
namespace {

void CloseWithSound(const Component& popup) {
    Audio::Play("btn_close");
    PopPopup(popup);
}

/// Parts for which the event has no name are hidden.
template <class Part>
void ShowEach(const std::vector<Ref<Part>>& parts, const std::vector<std::string>& names, const auto& show) {
    for (size_t i = 0; i < parts.size(); ++i) {
        // The size is tested first, so names[i] is never read past the end. With three parts and
        // the names "a" and "", part 0 is shown and parts 1 and 2 are hidden; names beyond the
        // last part are ignored.
        const bool isNamed = i < names.size() && !names[i].empty();
        parts[i]->Object().SetActive(isNamed);
        if (isNamed)
            show(*parts[i], names[i]);
    }
}

} // namespace

void ScoreTutorialPopupController::Close() { CloseWithSound(*this); }

void ScoreTutorialPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&ScoreTutorialPopupController::Close>("Close", this);
}

void TournamentTutorialPopupController::Init() {
    const EventModel* event = Service<IEventsModel>().CurrentEvent(false);
    // The title alone decides: an event with subtitles but no title closes the popup as well.
    if (event && !event->TutoTitleTid.empty()) // an excursion has none
        Fill(*event);
    else
        Close();
}

void TournamentTutorialPopupController::Fill(const EventModel& event) {
    const auto showText = [](LocalizedTextBase& label, const std::string& key) { label.SetTextKey(key); };
    showText(*_title, event.TutoTitleTid);
    ShowEach(_subtitles, event.TutoSubtitleTids, showText);
    ShowEach(_explanations, event.TutoExplanationsTids, showText);
    ShowEach(_images, event.TutoImages,
             [](Image& image, const std::string& name) { TextureLoadManager::LoadTexture(name, image); });
}

void TournamentTutorialPopupController::Close() { CloseWithSound(*this); }

void TournamentTutorialPopupController::VisitFields(FieldVisitor& fields) {
    // Fill dereferences the title every time, whereas an empty list merely leaves ShowEach nothing
    // to do.
    fields.Required("title", _title);
    fields.Field("subtitles", _subtitles);
    fields.Field("explanations", _explanations);
    fields.Field("images", _images);
    fields.Operation<&TournamentTutorialPopupController::Close>("Close", this);
}

} // namespace Lexmoor
