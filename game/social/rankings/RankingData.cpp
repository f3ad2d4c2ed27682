/*
 * Builds rankings from the server's answer, from a list of friends or from stored data, and runs
 * the request for the first of these. The request is a coroutine that reports to analytics and
 * then calls back: an RpcException leads to onFailed, an answer to onLoaded. A flag shared with
 * the error popup keeps further failures quiet until that popup is gone.
 */
#include "game/social/rankings/RankingData.h"

#include "game/model/config/ConfigModel.h"
#include "game/model/utils/Documents.h"
#include "game/services/Clients.h"
#include "game/tracking/TrackingManager.h"
#include "game/ui/popups/ConfirmationPopupController.h"
#include "game/ui/popups/Popups.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/dependency/Injector.h"
#include "framework/ui/screens/UIScreen.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "Lexmoor/Rpc/leaderboard_service.pb.h"

namespace Lexmoor {
namespace {

void Track(const char* event, RankingType type, const char* key = nullptr, const AttrValue& value = {}) {
    AttrDic data = Documents::Wrap("type", AttrValue(TrackingManager::GetTrackingString(type)));
    if (key)
        data.Set(key, value);
    Documents::Track(event, Documents::Wrap("ranking", data));
}

// Without an asker this is false, so a load that the player didn't ask for fails without a popup.
bool IsInFront(const Ref<const Component>& asker) {
    return asker && asker->IsActiveAndEnabled() &&
           asker->Object().GetInParents<UIScreen>() == UI::Screens().TopScreen();
}

} // namespace

AttrDic RankingUserData::Serialize() const {
    AttrDic data;
    data.SetValue("name", Player.Name);
    data.SetValue("pic_url", Player.PictureUrl);
    data.SetValue("avatar", Player.AvatarId);
    data.SetValue("position", Position);
    data.SetValue("points", Points);
    return data;
}

RankingUserData RankingUserData::Deserialize(const AttrDic& data) {
    SocialData player;
    player.Name = data.GetValue("name").ToString();
    player.AvatarId = data.GetValue("avatar").ToString();
    player.PictureUrl = data.GetValue("pic_url").ToString();
    // The points go into the ranking row alone; Player.Points and Player.MaxLevel aren't restored
    // from the stored data.
    return {std::move(player), data.GetValue("position").ToInt(), data.GetValue("points").ToLong()};
}

RankingData RankingData::Create(const lexmoor::rpc::Leaderboard_LocalResponse& response) {
    RankingData data{{}, response.position()};
    // Rows are shifted to count from 1, so an entry at 0 gets position 1. The player's own
    // position above is taken over unchanged.
    for (const auto& entry : response.players())
        data.Players.push_back({.Player = ReadSocialPlayer(entry.social_player()),
                                .Position = entry.position() + 1,
                                .Points = entry.social_player().points()});
    return data;
}

RankingData RankingData::OfFriends(std::vector<SocialData> friends, const SocialData& player) {
    std::ranges::sort(friends, std::greater(), &SocialData::Points);
    // The first friend with fewer points marks the place. With friends at 50, 30, 30 and 10 and a
    // player at 30, that is index 3, so the player becomes fourth.
    const auto place = std::ranges::find_if(friends, [&](const auto& each) { return each.Points < player.Points; });
    // The position has to be worked out before the insertion, which may invalidate the iterator.
    RankingData data{{}, static_cast<int>(place - friends.begin()) + 1};
    friends.insert(place, player);
    for (SocialData& each : friends) {
        // Read before the move below, after which the friend's data shouldn't be relied on.
        const std::int64_t points = each.Points;
        data.Players.push_back(
            {.Player = std::move(each), .Position = static_cast<int>(data.Players.size()) + 1, .Points = points});
    }
    return data;
}

void RankingsDataLoader::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_config);
    injector.Required(_requestContext);
    injector.Required(_client);
}

void RankingsDataLoader::TrackOpen(RankingType type) { Track("ranking.open", type); }

Task<> RankingsDataLoader::Ask(RankingType type, Ref<const Component> asker, Callback<const RankingData&> onLoaded,
                               Callback<> onFailed) {
    TrackOpen(type);
    lexmoor::rpc::Leaderboard::LocalRequest request;
    *request.mutable_context() = _requestContext->Create();
    request.set_limit(_config->GetGlobal<int>("ranking_limit"));
    // Declared outside the try block so that onLoaded runs outside it too: an exception from the
    // callback isn't taken for a failed request.
    RankingData data;
    try {
        data = RankingData::Create(co_await _client->LocalAsync(request));
    } catch (const GRPC::RpcException& failure) {
        // While the popup is open, another failure is neither tracked nor shown, but onFailed
        // still runs.
        if (!_showingErrorPopup) {
            const auto error = GRPC::RpcExceptionExtensions::GetError(failure);
            Track("ranking.load_error", type, "error_type", AttrValue(error.data().tracking_information().id()));
            if (IsInFront(asker))
                ShowError();
        }
        onFailed();
        co_return;
    }
    Track("ranking.type_open", type, "player_position", AttrValue(data.PlayerPosition));
    onLoaded(data);
}

void RankingsDataLoader::ShowError() {
    // Set before the popup is spawned and cleared when its screen is removed, not by the button's
    // callback, so it doesn't matter how the popup closes. The loader has to outlive the popup,
    // which holds a pointer to it.
    _showingErrorPopup = true;
    ConfirmationPopupController::SpawnPopup([this](ConfirmationPopupController& popup) {
        popup.SetTitleAndDescription("rankings_error_title", "rankings_error_message")
            .SetConfirmationCallback({}, "rankings_error_ok");
        popup.Get<UIScreen>()->Remove.Add([this](UIScreen&) { _showingErrorPopup = false; });
    });
}

} // namespace Lexmoor
