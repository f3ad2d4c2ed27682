#pragma once

// The game's own terms: when they are due, and the popup that asks for them.

#include "game/model/Forward.h"
#include "game/modes/popups/PopupPool.h"

#include "framework/dependency/IInjectable.h"

#include "engine/scene/Component.h"

namespace Brindle::Locale {
class LocalizedTextBase;
}

namespace Lexmoor {

enum class GdprDisplayStatus { Unknown, DisplayRequired, DisplayNotRequired };

class UserAgreementDisplayChecker : public Object, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    /// `Unknown` until the game has loaded.
    GdprDisplayStatus GetGdprStatusForCurrentSessionAndLevel(int level) const;
    GdprDisplayStatus GetGdprStatusForCurrentSession() const;
    bool IsGameLoaded() const { return _gameLoaded; }

    Event<GdprDisplayStatus> SessionStartCheckReady;

private:
    void OnInjected();

    PlayerModel* _player = nullptr;
    ConfigModel* _config = nullptr;
    bool _gameLoaded = false;
};

class UserAgreementPopupInserter : public PopupInserter {
public:
    /// With `callOnAcceptIfNotShown` it takes its turn also when no terms are due, to call `onAccept`.
    UserAgreementPopupInserter(Callback<> onAccept, int level, bool callOnAcceptIfNotShown);

    /// Is called when terms that need no answer yet are closed without one.
    Callback<> OnDismissed;

protected:
    void DisplayImpl() override;
    bool IsDone() override { return _done; }

private:
    /// What the popup asks.
    struct Terms {
        std::string TidToShow;
        bool HasToAccept = true;
        int AcceptVersion = 0;
    };
    static Terms SetupGdprValues();

    Callback<> _onAccept;
    Terms _terms;
    bool _skipped = false;
    bool _done = false;
};

/// On the terms popup: chooses its main text.
class UserAgreementTextModifier : public Component {
public:
    void SetTid(const std::string& tid);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Locale::LocalizedTextBase> _text;
};

/// On the terms popup: terms that must be accepted have no close button.
class UserAgreementCloseButtonHandler : public Component {
public:
    void SetNeedToBeDisplayed(bool hasToAccept);
    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _closeButton;
};

} // namespace Lexmoor
