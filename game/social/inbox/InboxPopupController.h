/*
 * Declares the inbox popup with its list, its rows and the ways to open it. The list fills a row
 * through SetData, which stores the message and lets the subclass draw it in SetupItem. Rows
 * report back through a callback, the list tells the popup through Emptied, and the popup tells
 * its opener through the callback given to Open.
 */
#pragma once

// The inbox: letters and prizes, newest first.
//
//     InboxPopupController::Open();

#include "game/contracts/social/InboxMessages.h"
#include "game/map/page/MapNeighbours.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/BackButtonManager.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

class SimpleResourceWidget;

using InboxMessagePtr = std::shared_ptr<const BaseInboxMessage>;

/// One message.
class BaseInboxCellView : public Component {
public:
    /// `onGone` hears that it has been claimed, answered or put away.
    void SetData(InboxMessagePtr message, Callback<> onGone);
    // Removes the message from the inbox itself, not just from view, and then reports it gone.
    void DeleteMessage();

protected:
    // Called by SetData once _message is set. Rows are reused, so an implementation must also undo
    // what an earlier message has shown or hidden.
    virtual void SetupItem() = 0;

    InboxMessagePtr _message;
    Callback<> _onGone;
};

class RewardInboxCellView : public BaseInboxCellView {
public:
    void OnAcceptPressed();
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupItem() override;

    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<LocalizedTextBase> _acceptButton;
    Ref<LocalizedTextBase> _moreLabel;
    // Their number is the limit of how many rewards a row can show; _moreLabel tells of the rest.
    std::vector<Ref<SimpleResourceWidget>> _resourceWidgets;
};

class SurveyInboxCellView : public BaseInboxCellView {
public:
    void OnAcceptPressed();
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupItem() override;

    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _description;
    Ref<LocalizedTextBase> _acceptButton;
};

class CommunicationInboxCellView : public BaseInboxCellView {
public:
    void OnButtonPressed() { DeleteMessage(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupItem() override;

    Ref<LocalizedTextBase> _title;
    Ref<LocalizedTextBase> _subjectWithButton;
    Ref<LocalizedTextBase> _buttonLabel;
    Ref<LocalizedTextBase> _subjectTextOnly;
    // Exactly one of this and _textState is active after SetupItem.
    Ref<SceneObject> _buttonState;
    Ref<SceneObject> _textState;
};

class TestMessageInboxCellView : public BaseInboxCellView {
public:
    void VisitFields(FieldVisitor& fields) override;

private:
    void SetupItem() override;

    Ref<Text> _title;
    Ref<Text> _subject;
};

class InboxScrollList : public RecyclingList {
public:
    // Safe to call at any time for a new snapshot, but it doesn't raise Emptied.
    void RetrieveDataAndUpdate();
    /// Raised when the last message has gone.
    Event<> Emptied;

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;
    void OnMessageGone();

    Ref<SceneObject> _surveyCellTemplate;
    Ref<SceneObject> _communicationCellTemplate;
    Ref<SceneObject> _testMessageCellTemplate;

    // The snapshot on show, newest first. A row's index is its place in here, so it may change
    // only together with a Reset of the list.
    std::vector<InboxMessagePtr> _messages;
};

class InboxPopupController : public Component, public ICloseScreen {
public:
    static constexpr const char* kTemplate = "InboxPopup";

    static void Open(Callback<> onClose = {});

    void Close();
    void CloseScreen() override { Close(); }

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<InboxScrollList> _list;
    Callback<> _onClose;
};

/// The map's button. It comes in once nothing else asks for attention, and goes with the last message.
class InboxButtonController : public Component {
public:
    void OnButtonPressed();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void Refresh();
    void Leave();

    // True from when the button comes in until the map stabilizes without it. It therefore stays
    // true after the button has left, which keeps it from coming back at once.
    bool _shown = false;
};

class InboxButtonOnMap : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::INBOX; }
    std::shared_ptr<Template> MapWidget() const override;
};

/// Opens the inbox by itself when a prize waits in it.
class InboxRewardPopupInserter : public PopupInserter {
protected:
    void DisplayImpl() override;
    bool IsNotReady() override;
};

} // namespace Lexmoor
