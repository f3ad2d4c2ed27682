/*
 * Loads the achievements from the config table, keeps them in display order, and passes changes in
 * resources, statistics and feature reports to the script event processor as named events.
 * Progress returns through the events of each achievement, where the handlers sort the list again
 * before they tell the model's own listeners. Load rebuilds everything from an emptied state, and
 * the order of its steps decides which completions are announced. While the list has timed, daily
 * or cooling achievements, Update refreshes them and removes those whose time is over.
 */
#include "game/rewards/achievements/AchievementsModel.h"

#include "game/contracts/social/Social.h"
#include "game/model/config/ConfigParser.h"
#include "game/model/config/ConfigValues.h"
#include "game/model/config/TableRows.h"
#include "game/model/player/PlayerModel.h"
#include "game/rewards/achievements/AchievementModel.h"
#include "game/rewards/script/ScriptEventProcessor.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/utils/EnumUtils.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IUpdateScheduler.h"

namespace Lexmoor {
namespace {

// Handed to the scheduler as the interval of Update, so the end of an achievement's time may be
// noticed up to one interval late.
constexpr float kUpdateInterval = 0.5f;

template <class T>
AttrDic WithValue(T value) {
    AttrDic arguments;
    arguments.SetValue("value", value);
    return arguments;
}

// Load asks this once for the whole list. If no achievement needs it, Update is not scheduled at
// all until the next Load.
bool NeedsUpdates(const AchievementPtr& achievement) {
    return achievement->IsProgressCooldown() || achievement->IsTimeframed() || achievement->IsDailyAchievement;
}

} // namespace

void AchievementsModel::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_player);
    injector.Required(_config);
    injector.Required(_processor);
    injector.Required(_appEvents);
    injector.Required(_scheduler);
    injector.Initializer<&AchievementsModel::OnDependencyReady>(this);
}

void AchievementsModel::OnDependencyReady() {
    // These two handlers are not kept in _subscriptions, so Dispose does not drop them and the
    // next loaded game fills the list again.
    _appEvents->GameWasLoaded().Add(0, Bind<&AchievementsModel::OnGameWasLoaded>(this));
    _appEvents->GameWillRestart().Add(0, Bind<&AchievementsModel::Dispose>(this));
}

void AchievementsModel::OnGameWasLoaded() { Load(_config->Achievements()); }

void AchievementsModel::Load(const Attr& table) {
    Dispose();
    ParseAchievements(table.AsDic());
    // Must come before Follow: with no handler attached yet, goals that complete here raise no
    // notification and nothing sorts the list under the loop.
    ApplyRetroactiveProgress();
    Sort();
    for (const AchievementPtr& achievement : _achievements)
        Follow(*achievement);
    if (std::ranges::any_of(_achievements, NeedsUpdates))
        _scheduler->Add(this, kUpdateInterval);
    // The handlers are attached by now, so a goal that completes in this pass is announced.
    RefreshGroup(AchievementsGroupType::RESOURCES);
    FollowPlayer();
}

void AchievementsModel::Dispose() {
    // Goes first, because the handlers hold bare references to the achievements that are released
    // below.
    _subscriptions.clear();
    _scheduler->Remove(this);
    // The exchange empties the member before the first achievement is disposed, so code reached
    // from there finds no half-disposed list.
    for (const AchievementPtr& achievement : std::exchange(_achievements, {}))
        achievement->Dispose();
}

void AchievementsModel::ParseAchievements(const AttrDic& table) {
    _globals = ConfigParser::ParseGlobalJson(table["globals"]);
    ForEachRow("achievements", table["achievements"], [this](const AttrDic& row) {
        const auto achievement = std::make_shared<AchievementModel>(row, *_player);
        // The comparison is strict: with an end of 1000 the achievement is still taken at 1000 and
        // left out from 1001 on.
        const bool isOver = achievement->IsTimeframed() && achievement->EndTimestamp < DateUtils::NowServerTimestamp();
        if (!achievement->IsActiveAchievement() || isOver)
            return;
        Service<AssetBundlesClient::AssetBundleManager>().DownloadPngAsyncRequestAndForget(achievement->Icon);
        // Only achievements that passed the check above get here, so skipped rows are never begun
        // with the player or the processor.
        achievement->Begin(*_player, *_processor);
        _achievements.push_back(achievement);
    });
}

void AchievementsModel::ApplyRetroactiveProgress() {
    for (const AchievementPtr& achievement : _achievements) {
        const AchievementType type = achievement->Type();
        // These two types take their amount from what a service remembers, since the events behind
        // it may lie before the achievement existed.
        if (type == AchievementType::INVITATION_ACCEPTED)
            achievement->SetAmount(Service<IInviteManager>().InvitedPlayersCount());
        else if (type == AchievementType::FACEBOOK_CONNECT &&
                 Service<IFacebookConnectionController>().HasConnectedBefore())
            achievement->SetAmount(1);
        // A value of 0 reports nothing new but still sends the type's event, which gives goals
        // already reached their chance to complete.
        IncreaseAchievementProgress(type, 0);
    }
}

// The captured reference stays good through Sort, which moves the shared pointers and not the
// achievements themselves.
void AchievementsModel::Follow(AchievementModel& achievement) {
    _subscriptions.push_back(achievement.GoalCompleted.Subscribe(
        [this, &achievement](GoalModel& goal) { OnGoalCompleted(achievement, goal); }));
    _subscriptions.push_back(achievement.GoalClaimed.Subscribe([this, &achievement](GoalModel& goal) {
        // Sorting comes before the model's own event here and in the handlers below, so listeners
        // that read the list find the new order.
        Sort();
        GoalClaimed(achievement, goal);
    }));
    _subscriptions.push_back(achievement.AchievementCompleted.Subscribe([this, &achievement] {
        Sort();
        AchievementCompleted(achievement);
    }));
    _subscriptions.push_back(achievement.AchievementDailyReset.Subscribe([this, &achievement] {
        Sort();
        AchievementDailyReset(achievement.Id);
    }));
}

void AchievementsModel::FollowPlayer() {
    ResourcePool& resources = _player->Resources();
    // A change of the pool sends the events of the whole group without a value, while Gain and
    // Spend below send one event for the named resource with its amount.
    _subscriptions.push_back(resources.Modified.Subscribe([this] { RefreshGroup(AchievementsGroupType::RESOURCES); }));
    _subscriptions.push_back(resources.Gain.Subscribe([this](const std::string& name, std::int64_t amount) {
        OnResourceChanged(name, ResourceEventType::GAIN, amount);
    }));
    _subscriptions.push_back(resources.Spend.Subscribe([this](const std::string& name, std::int64_t amount) {
        OnResourceChanged(name, ResourceEventType::SPEND, amount);
    }));
    _subscriptions.push_back(
        _player->PlayerStatistics.Modified.Subscribe([this] { RefreshGroup(AchievementsGroupType::PLAYER_STATS); }));
}

void AchievementsModel::Sort() {
    std::ranges::sort(_achievements, [](const auto& a, const auto& b) { return a->ComesBefore(*b); });
}

void AchievementsModel::RefreshGroup(AchievementsGroupType group) {
    for (const AchievementType type : AchievementsUtils::GetAchievementsByGroupType(group))
        _processor->Process(EnumUtils::GetDescription(type));
}

void AchievementsModel::OnResourceChanged(const std::string& name, ResourceEventType kind, std::int64_t amount) {
    _processor->Process(GetResourceEventName(LXResourcesUtils::ResourceNameToType(name), kind), WithValue(amount));
}

// The first achievement of the type in the present order decides for all of that type. If there is
// none, or it has reached its maximum before the cooldown, no event is sent.
void AchievementsModel::IncreaseAchievementProgress(AchievementType type, int value) {
    if (const AchievementPtr first = GetAchievementByType(type); first && !first->MaxProgressBeforeCooldownReached())
        _processor->Process(first->AchievementTypeId, WithValue(value));
}

void AchievementsModel::OnGoalCompleted(AchievementModel& achievement, GoalModel& goal) {
    Sort();
    GoalCompleted(achievement, goal);
    // The level limits only the message to the player. The event above is raised at any level, so
    // tracking still hears of the goal.
    if (PlayerIsEnoughLevel())
        Service<IInGameNotificationManager>().AddMessage(
            std::make_shared<AchievementGameNotificationMessage>(achievement));
}

void AchievementsModel::Update() {
    // Walks a copy, because the erase below and the sorting handlers change the member during the
    // loop. The copy also keeps a removed achievement alive until its id has been passed on.
    for (const AchievementPtr& achievement : std::vector(_achievements)) {
        if (!achievement->IsTimeFinished()) {
            achievement->Update();
            continue;
        }
        // Removed before it is disposed and announced, so a listener that looks up the id no
        // longer finds it.
        std::erase(_achievements, achievement);
        achievement->Dispose();
        AchievementTimeFinished(achievement->Id);
    }
}

bool AchievementsModel::IsCorrectVersion() const {
    return VersionUtils::IsAppWithin(_globals.GetValue("min_version").ToString());
}

bool AchievementsModel::PlayerIsEnoughLevel() const {
    // Reaching the limit is enough: with a minimum_level of 5, a highest level of 5 passes and 4
    // does not.
    return _player->LanguagesProgressionData.MaxLevel() >= _globals.GetValue("minimum_level").ToInt();
}

int AchievementsModel::AchievementsToClaim() const {
    // Counts achievements and not goals, so one with two goals to claim adds 1.
    return static_cast<int>(std::ranges::count_if(_achievements, &AchievementModel::IsGoalToClaim));
}

AchievementPtr AchievementsModel::GetAchievementById(std::string_view id) const {
    const auto found = std::ranges::find(_achievements, id, &AchievementModel::Id);
    return found == _achievements.end() ? nullptr : *found;
}

AchievementPtr AchievementsModel::GetAchievementByType(AchievementType type) const {
    const auto found =
        std::ranges::find(_achievements, EnumUtils::GetDescription(type), &AchievementModel::AchievementTypeId);
    return found == _achievements.end() ? nullptr : *found;
}

// --- Sums -----------------------------------------------------------------------------------------------------------

static int SumOf(const IAchievementsModel& model, int (*amount)(const AchievementModel&)) {
    int sum = 0;
    // Reads the live list, so achievements whose time is over have left the sums, and an empty
    // list gives 0.
    for (const AchievementPtr& achievement : model.Achievements())
        sum += amount(*achievement);
    return sum;
}

int AchievementsModelExtensions::GetCompletedAchievementsCount(const IAchievementsModel& model) {
    return SumOf(model, [](const AchievementModel& achievement) { return achievement.Completed() ? 1 : 0; });
}

int AchievementsModelExtensions::GetValidAchievementsCount(const IAchievementsModel& model) {
    return SumOf(model, [](const AchievementModel& achievement) { return achievement.IsActiveAchievement() ? 1 : 0; });
}

int AchievementsModelExtensions::GetGoalsCount(const IAchievementsModel& model) {
    return SumOf(model, [](const AchievementModel& achievement) { return achievement.GoalsTotal(); });
}

int AchievementsModelExtensions::GetCompletedGoalsCount(const IAchievementsModel& model) {
    return SumOf(model, [](const AchievementModel& achievement) { return achievement.GetGoalsCompletedNum(); });
}

int AchievementsModelExtensions::GetClaimedGoalsCount(const IAchievementsModel& model) {
    return SumOf(model, [](const AchievementModel& achievement) { return achievement.GetGoalsClaimedNum(); });
}

} // namespace Lexmoor
