#pragma once

// The friends page: cards that lead to all that players do together.

#include "game/social/page/SocialScreenManager.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Lexmoor {

class CardGlow;
class SocialScreenListController;

/// A card. It shines while there is something to collect.
class BaseSocialCellView : public Component {
public:
    virtual void SetData(const SocialScreenCardModel& card);

    void VisitFields(FieldVisitor& fields) override;

protected:
    void SetGlow(bool isActive);
    /// Lists the cards anew: this one may no longer be among them.
    void RefreshPage();

private:
    Ref<LocalizedTextBase> _titleText;
    Ref<CardGlow> _glow;
};

class SocialScreenListController : public RecyclingList {
public:
    void RefreshCells();

    void OnStart() override;

private:
    /// How many letters there are, and how many players have followed an invitation.
    static std::pair<size_t, int> News();
    bool IsListed(const SocialScreenCardModel& card) const;
    SceneObject& OriginalOf(int index) override;
    void Fill(SceneObject& row, int index) override;

    std::vector<SocialScreenCardModel> _cards;
    std::pair<size_t, int> _shownNews;
    std::vector<Subscription> _changes;
};

class SocialScreenController : public Component {
public:
    void OnPageShown();
    void OnPageHidden();

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SocialScreenListController> _scrollController;
    /// In the place of the cards until the page opens; says at which level that is.
    Ref<SceneObject> _lockedState;
    Ref<LocalizedTextBase> _unlockText;
};

/// Explains the page.
class SocialScreenTutorialPopupController : public Component {
public:
    static constexpr const char* kTemplate = "PopupTutorial_SocialScreenVariant";

    void Close();
    void VisitFields(FieldVisitor& fields) override;
};

} // namespace Lexmoor
