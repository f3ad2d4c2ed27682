/*
 * Runs the friends page: decides whether it is open, which cards it lists and when they are
 * rebuilt. OnPageShown switches between the locked notice and the list, then has the list refresh.
 * RefreshCells filters the configured cards into _cards, and the recycling list turns each index
 * into a template through OriginalOf and into content through Fill. Events from login, friends,
 * inbox, language and connectivity lead back to RefreshCells, as do cards that call RefreshPage.
 */
#include "game/social/page/SocialScreenController.h"

#include "game/contracts/social/Social.h"
#include "game/contracts/tutorials/Tutorials.h"
#include "game/map/menu/PortraitMenuControl.h"
#include "game/model/player/PlayerServices.h"
#include "game/social/friends/FriendsManager.h"
#include "game/social/inbox/InboxManager.h"
#include "game/social/invites/InviteManager.h"
#include "game/ui/parts/SmallComponents.h"
#include "game/ui/popups/Popups.h"

#include "framework/backend/connectivity/IConnectivityWatcher.h"
#include "framework/dependency/Service.h"
#include "framework/locale/ILocalizationManager.h"
#include "framework/locale/text/LocalizedTextBase.h"

#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/controls/Button.h"

namespace Lexmoor {

void BaseSocialCellView::SetData(const SocialScreenCardModel& card) {
    _titleText->SetTextKey(card.TitleTid);
    // Clears the glow a previous use of the card may have left; derived cards switch it on after
    // this call.
    SetGlow(false);
}

void BaseSocialCellView::SetGlow(bool isActive) {
    // The glow is optional in a template, so cards may call this without checking.
    if (_glow)
        _glow->SetGlow(isActive);
}

// Works for a card placed somewhere beneath the list; the result of the lookup is used unchecked.
void BaseSocialCellView::RefreshPage() { Object().GetInParents<SocialScreenListController>()->RefreshCells(); }

void BaseSocialCellView::VisitFields(FieldVisitor& fields) {
    fields.Required("titleText", _titleText);
    fields.Field("glow", _glow);
}

// --- The list --------------------------------------------------------------------------------------------------------

void SocialScreenListController::OnStart() {
    RecyclingList::OnStart();
    const auto refresh = [this] { RefreshCells(); };
    auto& connection = Service<IFacebookConnectionController>();
    _changes.push_back(connection.LoggedIn.Subscribe(refresh));
    _changes.push_back(connection.LoggedOut.Subscribe(refresh));
    _changes.push_back(Service<FriendsManager>().OnFriendListChanged.Subscribe(refresh));
    _changes.push_back(Service<InboxManager>().InboxUpdated.Subscribe([this] {
        // A refresh calls SetData on the rankings card, which starts a load. Comparing the counts
        // lets an answer that brings no change in them pass without one.
        if (_shownNews != News()) // else each answer of the server would ask for the rankings, too
            RefreshCells();
    }));
    _changes.push_back(Service<Locale::ILocalizationManager>().LanguageDataLoaded().Subscribe(refresh));
    _changes.push_back(Service<Connectivity::IConnectivityWatcher>().ConnectivityChange().Subscribe(
        [refresh](Connectivity::ConnectivityStatus) { refresh(); }));
    _changes.push_back(
        Object().GetInParents<UIScreen>()->Uncovered.Subscribe([refresh](UIScreen&) { refresh(); })); // after a duel
}

bool SocialScreenListController::IsListed(const SocialScreenCardModel& card) const {
    // These limits hold for every type of card; the types below add their own.
    if (!card.Enabled || !card.IsForThisVersion || Service<IPlayerData>().Level() < card.MinLevel)
        return false;
    if (card.CardType == "facebook_connect")
        return !Service<IFacebookConnectionController>().IsConnected();
    if (card.CardType == "inbox")
        return Service<InboxManager>().IsInboxActiveAndHasMessages();
    if (card.CardType == "multiplayer") {
        // The duels service may be absent, which simply leaves the card out. OriginalOf can ask
        // for the service outright because an unlisted card does not reach it.
        const auto* duels = FindService<IDuelsCard>();
        return duels && duels->IsActive();
    }
    return true;
}

std::pair<size_t, int> SocialScreenListController::News() {
    return {Service<InboxManager>().Messages().size(), Service<InviteManager>().InvitedPlayersCount()};
}

void SocialScreenListController::RefreshCells() {
    // Recorded on every refresh, whatever caused it, so the inbox handler compares with what is on
    // screen now.
    _shownNews = News();
    // Row indices refer to this filtered copy, not to the configured cards, so it has to be
    // complete before Reset asks for rows. If the second of three cards is left out, index 1 means
    // the third.
    _cards.clear();
    for (const SocialScreenCardModel& card : Service<SocialScreenModel>().SocialCards)
        if (IsListed(card))
            _cards.push_back(card);
    Reset(static_cast<int>(_cards.size()));
}

SceneObject& SocialScreenListController::OriginalOf(int index) {
    const std::string& type = _cards[static_cast<size_t>(index)].CardType;
    // The card's type names its template, with a suffix for some states: "invite_friends" becomes
    // "social/cards/invite_friends_completed" once the invitations are completed. Duels supply a
    // whole path of their own.
    std::string path = "social/cards/" + type;
    if (type == "multiplayer")
        path = Service<IDuelsCard>().CardTemplate();
    else if (type == "facebook_connect" && Service<IFacebookConnectionController>().HasConnectedBefore())
        path += "_no_reward";
    else if (type == "invite_friends" && Service<InviteManager>().InvitationsCompleted())
        path += "_completed";
    return Resources::Require<Template>(path)->Root();
}

void SocialScreenListController::Fill(SceneObject& row, int index) {
    // The virtual SetData lets each kind of card fill itself; the row's template must carry a
    // BaseSocialCellView.
    row.Get<BaseSocialCellView>()->SetData(_cards[static_cast<size_t>(index)]);
}

// --- The page --------------------------------------------------------------------------------------------------------

void SocialScreenController::OnPageShown() {
    const auto& model = Service<SocialScreenModel>();
    _scrollController->Object().SetActive(model.IsOpen());
    _lockedState->SetActive(!model.IsOpen());
    if (!model.IsOpen()) {
        // Two reasons can lock the page: it is not active at all, or it is active and still closed
        // to this player, in which case the text names the level needed.
        if (!model.IsActive())
            return _unlockText->SetTextKey("social.closed");
        LocalizeTextKey text = _unlockText->GetLocalizedTextKey();
        // The key is taken from the label, which may hold the level from an earlier showing;
        // clearing first keeps parameters from piling up.
        return _unlockText->SetLocalizedTextKey(text.ClearParams().AddParamValue(model.MinLevel));
    }
    Service<ITutorialPopupsHistory>().Visit(TaughtPage::Friends);
    if (PortraitMenuControl* menu = PortraitMenuControl::Find()) {
        Button& info = menu->TopBarController().TopBarView().InfoButton();
        // The button outlives the page and this runs at each showing. Without the removal, a third
        // visit would open three tutorials with one click.
        info.clicked.RemoveAll();
        info.clicked.Add([] { PushPopup(SocialScreenTutorialPopupController::kTemplate); });
        info.Object().SetActive(true);
    }
    _scrollController->RefreshCells();
    _scrollController->JumpTo(0);
    // Comes after the refresh, so the list shows what is known at once; news then arrives through
    // InboxUpdated and redraws the cards if the counts differ.
    Service<InboxManager>().ForceUpdate(); // somebody may have followed an invitation
}

void SocialScreenController::OnPageHidden() {
    // The button belongs to the shared top bar, so it is hidden when the page goes; there may be
    // no menu to hide it in.
    if (PortraitMenuControl* menu = PortraitMenuControl::Find())
        menu->TopBarController().TopBarView().InfoButton().Object().SetActive(false);
}

void SocialScreenController::VisitFields(FieldVisitor& fields) {
    fields.Required("scrollController", _scrollController);
    fields.Required("lockedState", _lockedState);
    fields.Required("unlockText", _unlockText);
    fields.Operation<&SocialScreenController::OnPageShown>("OnPageShown", this);
    fields.Operation<&SocialScreenController::OnPageHidden>("OnPageHidden", this);
}

void SocialScreenTutorialPopupController::Close() {
    Audio::Play("btn_close");
    PopPopup(*this);
}

void SocialScreenTutorialPopupController::VisitFields(FieldVisitor& fields) {
    fields.Operation<&SocialScreenTutorialPopupController::Close>("Close", this);
}

} // namespace Lexmoor
