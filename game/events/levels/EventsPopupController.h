#pragma once

// Level events on the events page: a card, and the popup that it opens, with the way into the event and the trophies.

#include "game/events/model/PlayerEventsModel.h"
#include "game/events/screen/EventCardController.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

/// A shelf with a place for each trophy, and some that are still free.
class EventsTrophiesListController : public RecyclingList {
public:
    void SetData(const std::vector<std::string>& trophies);

    void VisitFields(FieldVisitor& fields) override;

private:
    void Fill(SceneObject& row, int index) override;

    std::vector<std::string> _trophies;
    int _minimumRowCount = 2;
};

class TrophyListCell : public Component {
public:
    /// No name is an empty place.
    void SetData(const std::string& trophy);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _image;
};

class EventsPopupController : public Component {
public:
    static constexpr const char* kTemplate = "EventsPopup";

    void LaunchEvent();
    void Close();

    void VisitFields(FieldVisitor& fields) override;
    void OnStart() override;
    void OnUpdate() override;

private:
    void ShowCurrentEvent();
    void ShowPicture(const std::string& name);

    Ref<LocalizedTextBase> _bannerText;
    Ref<SceneObject> _comingSoon;
    Ref<LocalizedTextBase> _description;
    Ref<LocalizedTextBase> _status;
    Ref<LocalizedTextBase> _timeText;
    Ref<Image> _eventImage;
    Ref<SceneObject> _playButton;
    Ref<CounterComponent> _countdown;
    Ref<EventsTrophiesListController> _trophies;
    /// In server seconds; none when no event is known.
    std::optional<std::int64_t> _nextChange;
};

/// Something to read at a level's end, with a button that closes it.
class LevelEndEventPopup : public Component {
public:
    void Init();
    void Close();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Button> _gotItButton;
};

class LevelEventCardProvider;

class LevelEventCardController : public BaseEventCardController {
public:
    static constexpr const char* kTemplate = "LevelEventCard";

    void Show(const LevelEventCardProvider& provider);

    bool IsEventActive() const override { return _event->IsRunning(); }
    bool IsEventUnlocked() const override;
    bool HasAlert() const override { return _isNew; }
    std::int64_t TimeLeft() const override;
    void ClickCardAction() override;

    void OnEnable() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    /// At its beginning or end another event may take its place.
    void Refresh();

    Ref<LocalizedTextBase> _status;
    Ref<SceneObject> _openButton;
    const LevelEventCardProvider* _provider = nullptr;
    std::shared_ptr<const EventModel> _event;
    bool _isNew = false;
};

/// Speaks of the running event unless it is a tournament, else of the next one.
class LevelEventCardProvider : public Object, public IEventCardProvider, public Dependency::IInjectable {
public:
    bool IsActive() const override { return CurrentEvent() != nullptr; }
    /// The player hasn't begun it.
    bool HasEventCardAlert() const override;
    int EventCardUnlockLevel() const override;
    BaseEventCardController* InstantiateEventCard(SceneObject& parent) override;
    bool IsNewEventPopupAvailable() const override { return false; }
    void ShowNewEventPopup() override {}
    bool IsFastPlayEvent() const override { return false; }

    std::shared_ptr<const EventModel> CurrentEvent() const;

    void InjectMembers(Dependency::Injector& injector) override;

private:
    EventsModel* _events = nullptr;
    PlayerEventsModel* _records = nullptr;
};

} // namespace Lexmoor
