/*
 * Declares the screen of blocked players in three layers: a view that loads and unblocks, a
 * recycling list that sorts and filters, and a cell for one player. Data goes down through
 * `SetItems` and `SetData`, and a tap comes back up through the callbacks passed along with it.
 */
#pragma once

// Whom the player has blocked, each with a way back.

#include "game/contracts/social/SocialData.h"
#include "game/ui/Forward.h"

#include "engine/ui/controls/RecyclingList.h"

namespace Engine {
class InputField;
}

namespace Lexmoor {

class MultiplayerPortraitController;

class BlockListCellController : public Component {
public:
    void SetData(const SocialData& player, Callback<> unblock);
    // Calls a copy, because unblocking filters the list again, and filling this row anew would
    // replace `_unblock` while it runs.
    void Unblock() { Callback<>{_unblock}(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<MultiplayerPortraitController> _userPortrait;
    Ref<Text> _userId;
    Callback<> _unblock;
};

class BlockListListController : public RecyclingList {
public:
    // By their names. `FilterList` shows them.
    void SetItems(std::vector<SocialDataPtr> players, Callback<const std::string&> unblock);
    void RemoveItem(const std::string& userId);
    /// Shows those with the text in their names or ids.
    void FilterList(const std::string& text);

private:
    void Fill(SceneObject& row, int index) override;

    // Everyone still blocked, in order; the search narrows `_rows` and leaves this whole.
    std::vector<SocialDataPtr> _originalSortedItems;
    std::vector<SocialDataPtr> _rows;
    Callback<const std::string&> _unblock;
};

class BlockListViewController : public Component {
public:
    static constexpr const char* kTemplate = "duels/friends/BlockList";

    void Search();

    void OnCreate() override;
    void VisitFields(FieldVisitor& fields) override;

private:
    void OnScreenShown();
    void LoadBlockedUserData();
    void Unblock(const std::string& userId);

    Ref<BlockListListController> _blockedListController;
    Ref<SceneObject> _loadingView;
    Ref<InputField> _searchField;
    // The whole search area, hidden when nobody is blocked; `_searchField` is just its input.
    Ref<SceneObject> _search;
    Ref<SceneObject> _emptyMessage;
};

} // namespace Lexmoor
