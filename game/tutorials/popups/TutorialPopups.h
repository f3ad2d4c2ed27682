#pragma once

// Popups that explain a part of the top bar.

#include "game/hud/TopBarView.h"

namespace Lexmoor {

struct EventModel;

/// Of the template "Tutorials/PopupTutorialScoreVariant".
class ScoreTutorialPopupController : public Component {
public:
    void Close();

    void VisitFields(FieldVisitor& fields) override;
};

/// Shows the texts and pictures that the running event brings, and closes when there are none.
class TournamentTutorialPopupController : public Component, public ITournamentTutorialPopup {
public:
    void Init() override;
    void Close();

    void VisitFields(FieldVisitor& fields) override;

private:
    void Fill(const EventModel& event);

    Ref<Locale::LocalizedTextBase> _title;
    std::vector<Ref<Locale::LocalizedTextBase>> _subtitles;
    std::vector<Ref<Locale::LocalizedTextBase>> _explanations;
    std::vector<Ref<Image>> _images;
};

} // namespace Lexmoor
