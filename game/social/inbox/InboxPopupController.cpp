/*
 * Shows the inbox manager's messages as rows and leads the player into them from the map. The list
 * takes a snapshot of the messages, picks a row template by message type and hands each row its
 * message with a callback. A row acts on the manager first and then calls back, whereupon the list
 * takes a new snapshot. When nothing is left, the list raises Emptied and the popup closes. The
 * map button looks at the inbox again when the popup that it opened closes, and when the map has
 * no more popups.
 */
#include "game/social/inbox/InboxPopupController.h"

#include "game/map/page/SagaMapPage.h"
#include "game/model/player/PlayerServices.h"
#include "game/rewards/feedback/RewardImagePopupController.h"
#include "game/social/inbox/InboxManager.h"
#include "game/ui/popups/Popups.h"
#include "game/ui/resources/SimpleResourceWidget.h"

#include "framework/dependency/Service.h"
#include "framework/locale/text/LocalizedTextBase.h"
#include "framework/locale/text/TextLabelExtensions.h"
#include "framework/ui/screens/canvas/IUIInteractionBlocker.h"

#include "engine/animation/Tween.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Button.h"
#include "platform/OpenUrl.h"

namespace Lexmoor {
namespace {

InboxManager& Inbox() { return Service<InboxManager>(); }

} // namespace

// --- Messages --------------------------------------------------------------------------------------------------------

void BaseInboxCellView::SetData(InboxMessagePtr message, Callback<> onGone) {
    // Both members are set before SetupItem, which reads _message and may run again and again on
    // the same row with other messages.
    _message = std::move(message);
    _onGone = std::move(onGone);
    SetupItem();
}

// The manager must forget the message before _onGone runs, because the list then reads the manager
// again and would otherwise show the row once more. After _onGone this row may already hold
// another message.
void BaseInboxCellView::DeleteMessage() {
    Inbox().DeleteMessages({_message->MessageId});
    // The second half of a double click would put away the next one unread.
    Service<UI::IUIInteractionBlocker>().SetEnabledFor(true, 0.4f);
    _onGone();
}

void RewardInboxCellView::SetupItem() {
    // The cast to a reference throws std::bad_cast for a message of another kind, so OriginalOf
    // has to give this row reward messages only.
    const auto& message = dynamic_cast<const RewardInboxMessage&>(*_message);
    _title->SetTextKey(message.TitleTid);
    _description->SetTextKey(message.BodyTid);
    _acceptButton->SetTextKey(message.AcceptButtonTid);
    // The row may have shown a longer prize before, so the label starts hidden and comes back only
    // when the widgets run out.
    _moreLabel->Object().SetActive(false);

    // Counts the filled widgets and is at the same time the index of the next free one. With three
    // widgets and five rewards, none of them NO_ADS, it stands at 3 when the fourth reward comes,
    // and the label tells of 5 - 3 = 2 more.
    size_t shown = 0;
    for (const ResourcePool::Entry& reward : message.Rewards) {
        const ResourceType type = LXResourcesUtils::ResourceNameToType(reward.Name);
        // Skipped before the check for a free widget, so a NO_ADS entry neither takes a widget nor
        // brings up the label by itself.
        if (type == ResourceType::NO_ADS)
            continue;
        if (shown == _resourceWidgets.size()) {
            _moreLabel->Object().SetActive(true);
            _moreLabel->SetLocalizedTextKey(
                LocalizeTextKey("tid_and_x_more").AddParamValue(message.Rewards.Count() - static_cast<int>(shown)));
            break;
        }
        _resourceWidgets[shown]->Object().SetActive(true);
        _resourceWidgets[shown++]->Setup(type, reward.Name, reward.Amount);
    }
    // Goes on from where the loop above stopped. With two rewards and three widgets it hides index
    // 2, which may still show a prize of the row's previous message.
    for (; shown < _resourceWidgets.size(); ++shown)
        _resourceWidgets[shown]->Object().SetActive(false);
}

void RewardInboxCellView::OnAcceptPressed() {
    // Nothing comes back when the message is no longer there. Then no reward popup opens, but the
    // row still reports itself gone below, so that the list drops it. The lambda holds its own
    // copy of what was given.
    if (const auto given = Inbox().ClaimReward(_message->MessageId))
        RewardImagePopupController::SpawnPopup(
            [given](RewardImagePopupController& popup) { popup.Init(*given, {}, {}); });
    _onGone();
}

void RewardInboxCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("acceptButton", _acceptButton);
    fields.Required("moreLabel", _moreLabel);
    fields.Field("resourceWidgets", _resourceWidgets);
    fields.Operation<&RewardInboxCellView::OnAcceptPressed>("OnAcceptPressed", this);
}

void SurveyInboxCellView::SetupItem() {
    const auto& message = dynamic_cast<const SurveyInboxMessage&>(*_message);
    _title->SetTextKey(message.TitleTid);
    _description->SetTextKey(message.BodyTid);
    _acceptButton->SetTextKey(message.AcceptButtonTid);
}

void SurveyInboxCellView::OnAcceptPressed() {
    // A copy, since the message is shared and const. Only the first "{0}" is replaced, its three
    // characters by the player's id: "id={0}" becomes "id=42" for player 42. An address without
    // the mark is opened as it is.
    std::string url = dynamic_cast<const SurveyInboxMessage&>(*_message).Url;
    if (const size_t place = url.find("{0}"); place != std::string::npos) // an address may have other braces
        url.replace(place, 3, Service<IPlayerData>().Id());
    OpenUrl(url);
    // Comes last, because the row may get another message in it. The letter goes once the address
    // is handed over; whether the player finishes the survey isn't known here.
    DeleteMessage();
}

void SurveyInboxCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("description", _description);
    fields.Required("acceptButton", _acceptButton);
    fields.Operation<&SurveyInboxCellView::OnAcceptPressed>("OnAcceptPressed", this);
}

void CommunicationInboxCellView::SetupItem() {
    const auto& message = dynamic_cast<const CommunicationInboxMessage&>(*_message);
    _title->SetTextKey(message.TitleTid);
    // The same body text goes into both labels, as ShowButton decides below which of the two
    // layouts is seen.
    _subjectWithButton->SetTextKey(message.BodyTid);
    _subjectTextOnly->SetTextKey(message.BodyTid);
    _buttonLabel->SetTextKey(message.ButtonTid);
    _buttonState->SetActive(message.ShowButton);
    _textState->SetActive(!message.ShowButton);
    // Filling the row is enough to count as seen; the player needn't press anything. A refill of
    // the list marks it again.
    Inbox().MarkSeen(message.MessageId);
}

void CommunicationInboxCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("subjectWithButton", _subjectWithButton);
    fields.Required("buttonLabel", _buttonLabel);
    fields.Required("subjectTextOnly", _subjectTextOnly);
    fields.Required("buttonState", _buttonState);
    fields.Required("textState", _textState);
    fields.Operation<&CommunicationInboxCellView::OnButtonPressed>("OnButtonPressed", this);
}

void TestMessageInboxCellView::SetupItem() {
    const auto& message = dynamic_cast<const TestInboxMessage&>(*_message);
    // These texts are shown as they are, not looked up as keys. Without the escaping, the label
    // could take characters in them for markup.
    Locale::TextLabelExtensions::Set(*_title, EscapeMarkup(message.Title));
    Locale::TextLabelExtensions::Set(*_subject, EscapeMarkup(message.Subject));
}

void TestMessageInboxCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("title", _title);
    fields.Required("subject", _subject);
    fields.Operation<&TestMessageInboxCellView::DeleteMessage>("DeleteMessage", this);
}

// --- The list --------------------------------------------------------------------------------------------------------

void InboxScrollList::OnStart() {
    RecyclingList::OnStart();
    // An inbox that is empty from the start doesn't raise Emptied; that happens only in
    // OnMessageGone.
    RetrieveDataAndUpdate();
}

void InboxScrollList::RetrieveDataAndUpdate() {
    // Copies the list, so sorting leaves the manager's order of arrival alone, and the shared
    // pointers keep the shown messages alive even if the manager replaces its own.
    _messages = Inbox().Messages();
    // Newest first. The sort isn't stable, so messages with the same stamp may come in either
    // order.
    std::ranges::sort(_messages, std::greater(), [](const InboxMessagePtr& each) { return each->CreationTs; });
    Reset(static_cast<int>(_messages.size()));
}

// Chooses the row by message type. The choice must fit the cast in that row's SetupItem; a type
// without a case of its own gets the list's default item.
SceneObject& InboxScrollList::OriginalOf(int index) {
    switch (_messages[static_cast<size_t>(index)]->Type()) {
    case BaseInboxMessage::MessageType::SURVEY:
        return *_surveyCellTemplate;
    case BaseInboxMessage::MessageType::COMMUNICATION:
        return *_communicationCellTemplate;
    case BaseInboxMessage::MessageType::TEST:
        return *_testMessageCellTemplate;
    default:
        return *Item();
    }
}

void InboxScrollList::Fill(SceneObject& row, int index) {
    row.Get<BaseInboxCellView>()->SetData(_messages[static_cast<size_t>(index)],
                                          Bind<&InboxScrollList::OnMessageGone>(this));
}

void InboxScrollList::OnMessageGone() {
    // Must come before the check for emptiness, which would otherwise look at the old snapshot
    // that still holds the message.
    RetrieveDataAndUpdate();
    if (_messages.empty())
        Emptied();
}

void InboxScrollList::VisitFields(FieldVisitor& fields) {
    fields.Required("surveyCellTemplate", _surveyCellTemplate);
    fields.Required("communicationCellTemplate", _communicationCellTemplate);
    fields.Required("testMessageCellTemplate", _testMessageCellTemplate);
    RecyclingList::VisitFields(fields);
}

// --- The popup and its ways in ---------------------------------------------------------------------------------------

void InboxPopupController::Open(Callback<> onClose) {
    PushPopup<InboxPopupController>(
        kTemplate, [onClose = std::move(onClose)](InboxPopupController& popup) { popup._onClose = onClose; });
}

// The popup closes by the same way whether the last message goes or the player presses the button,
// with the same sound.
void InboxPopupController::OnCreate() { _list->Emptied.Add(Bind<&InboxPopupController::Close>(this)); }

void InboxPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
    _onClose();
}

void InboxPopupController::VisitFields(FieldVisitor& fields) {
    fields.Required("list", _list);
    fields.Operation<&InboxPopupController::Close>("Close", this);
}

void InboxButtonController::OnStart() {
    Object().SetActive(false);
    auto& map = *Object().GetInParents<SagaMapPage>();
    // Once the button has left, this sets _shown back to false, which lets the next Refresh bring
    // it in again. If it is still there, _shown stays true.
    map.OnMapStabilized.Add(Bind(this, [this] { _shown = Object().IsActive(); }));
    map.PopupPool.OnNoMorePopups.Add(Bind<&InboxButtonController::Refresh>(this));
}

void InboxButtonController::Refresh() {
    if (!Inbox().IsInboxActiveAndHasMessages())
        Leave(); // and stays away until the player comes back to the map
    else if (!std::exchange(_shown, true))
        Object().SetActive(true);
}

void InboxButtonController::Leave() {
    Button& button = *Object().GetInChildren<Button>();
    // A disabled button means that it is already shrinking, so a second Refresh meanwhile doesn't
    // start a second tween.
    if (!Object().IsActive() || !button.IsEnabled())
        return;
    button.SetEnabled(false);
    Tween::ScaleTo(&Object(), 0, 0.3f).SetEase(Ease::InBack).OnComplete([this, &button] {
        Object().SetActive(false);
        // Enabled again only when hidden, so it can't be pressed while it shrinks, yet works when
        // it next comes in.
        button.SetEnabled(true);
    });
}

void InboxButtonController::OnButtonPressed() {
    InboxPopupController::Open(Bind<&InboxButtonController::Refresh>(this));
}

void InboxButtonController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&InboxButtonController::OnButtonPressed>("OnButtonPressed", this);
}

std::shared_ptr<Template> InboxButtonOnMap::MapWidget() const {
    return Resources::Require<Template>("social/inbox/map_button");
}

// Both conditions count: messages without a reward bring in the map button, but don't open the
// inbox by themselves.
bool InboxRewardPopupInserter::IsNotReady() {
    return !Inbox().IsInboxActiveAndHasMessages() || !Inbox().HasRewardedMessages();
}

void InboxRewardPopupInserter::DisplayImpl() {
    PushPopup(InboxPopupController::kTemplate, Bind<&PopupInserter::OnPopupCreated>(this));
}

} // namespace Lexmoor
