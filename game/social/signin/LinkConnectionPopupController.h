#pragma once

// The popups and buttons around connecting an account.

#include "game/contracts/social/ISocialConnectButton.h"
#include "game/map/page/MapNeighbours.h"
#include "game/modes/popups/PopupPool.h"
#include "game/ui/BackButtonManager.h"
#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Brindle::Google {
class GooglePlayLoginController;
}

namespace Lexmoor {

class FacebookConnectionController;
enum class LinkPopupType;

/// Offers to connect, or to disconnect.
class LinkConnectionPopupController : public Component, public ICloseScreen {
public:
    static constexpr char ConnectTemplate[] = "LinkConnectionPopup";
    static constexpr char DisconnectTemplate[] = "FacebookDisconnectPopup";
    static constexpr char GamesTemplate[] = "GamesDisconnectPopup";

    static void Open(const char* path, SocialActionSource source, LinkPopupType popupType, Callback<> onClose = {},
                     Callback<> onConnect = {});

    // The buttons.
    void ConnectToFacebook();
    void ConnectToApple();
    void DisconnectFromFacebook();
    void DisconnectFromGames();
    void Close();
    void CloseScreen() override { Close(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void Init(SocialActionSource source, LinkPopupType popupType, Callback<> onClose, Callback<> onConnect);
    void Hide();

    // None on the popup that disconnects.
    std::vector<Ref<SceneObject>> _multiLink;
    Ref<SceneObject> _multiLinkReward;
    Ref<SceneObject> _multiLinkFriends;
    Ref<LocalizedTextBase> _rewardLabel;
    Ref<SceneObject> _facebookOnly;

    SocialActionSource _openSource = SocialActionSource::Unknown;
    Callback<> _onClose;
    Callback<> _onConnect;
};

/// Connects, or disconnects.
class FacebookButtonController : public Component, public ISocialConnectButton {
public:
    void OnButtonPressed();
    void SetShown(bool isShown) override;

    void OnEnable() override;
    void OnDisable() override { _changes.clear(); }
    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateView();

    Ref<SceneObject> _connectedContainer;
    Ref<SceneObject> _disconnectedContainer;
    Ref<SceneObject> _rewardWidget;
    std::vector<Subscription> _changes;
};

/// Signs in to the games service, or shows what can be done with the account there.
class GamesButtonController : public Component {
public:
    void OnButtonPressed();

    void VisitFields(FieldVisitor& fields) override;

private:
    std::shared_ptr<Google::GooglePlayLoginController> _login;
};

/// "+100", for whoever has never connected.
class LinkRewardBadgeWidget : public Component {
public:
    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Text> _rewardAmountText;
};

/// The map's button to connect an account, from the level on which the game asks for one by itself. It leads to the
/// popup that says most to this player.
class SaveProgressButtonController : public Component {
public:
    void OnButtonPressed();

    void OnStart() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateView();

    Ref<SceneObject> _rewardState;
    Ref<SceneObject> _playedBeforeState;
    std::vector<Subscription> _changes;
};

class SaveProgressButtonOnMap : public Object, public IMapWidgetSource {
public:
    MapPlace Place() const override { return MapPlace::SAVE_PROGRESS; }
    std::shared_ptr<Template> MapWidget() const override;
};

/// A popup that shows by itself on the map, unless it did so lately.
class TimedPopupInserter : public PopupInserter {
protected:
    TimedPopupInserter(bool isEnabled, int minLevel, std::int64_t lastShown, std::int64_t cooldownSeconds);

    bool IsNotReady() override { return !_isDue; }

private:
    bool _isDue;
};

class FacebookConnectPopupInserter : public TimedPopupInserter {
public:
    FacebookConnectPopupInserter();

protected:
    void DisplayImpl() override;
    /// Also when there is nothing to offer: an empty turn would hold back tutorials and other popups.
    bool IsDone() override;

private:
};

} // namespace Lexmoor
