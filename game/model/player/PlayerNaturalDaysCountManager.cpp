/*
 * Counts the local calendar days on which the game is loaded: the count and the last date come
 * from the player document, OnGameWasLoaded moves them on, and a save writes them back.
 */
#include "game/model/player/PlayerNaturalDaysCountManager.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/dependency/Service.h"

namespace Lexmoor {

void PlayerNaturalDaysCountManager::Parse(const AttrDic& document) {
    const AttrDic data = document["played_days_data"].AsDic();
    _naturalDaysPlayed = data.GetValue("natural_days_played").ToLong();
    _lastLoginDate = YearMonthDay::Parse(data["last_login_date"].AsDic());
}

void PlayerNaturalDaysCountManager::Serialize(AttrDic& document) const {
    if (!_lastLoginDate)
        return;
    AttrDic data;
    data.SetValue("natural_days_played", _naturalDaysPlayed);
    data.Set("last_login_date", _lastLoginDate->Serialize());
    document.Set("played_days_data", data);
}

void PlayerNaturalDaysCountManager::OnGameWasLoaded() {
    constexpr int kNewPlayerDays = 14;
    const YearMonthDay today = YearMonthDay::NowLocal();
    // The first load ever sets just the date, and a second one on the same day adds nothing. Loads
    // on the 1st, the 1st and the 5th make 1.
    if (_lastLoginDate && today > *_lastLoginDate && _naturalDaysPlayed < std::numeric_limits<std::int64_t>::max())
        ++_naturalDaysPlayed;
    _lastLoginDate = today;
    if (auto* desk = FindService<ISupportDeskTags>(); desk && _naturalDaysPlayed < kNewPlayerDays)
        desk->AddCustomerTag("newgameuser");
}

} // namespace Lexmoor
