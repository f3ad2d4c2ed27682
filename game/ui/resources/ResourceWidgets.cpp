/*
 * Shows amounts of resources as icon and number: a price on a button, a single amount, a row of
 * rewards, and a progress bar that gives way to its reward. RewardsWidget creates one
 * ResourceWidget per entry, and each of them reports back after updating, so that the row is laid
 * out anew with its real width. ProgressBarWithReward keeps its own pool, lets the row resolve and
 * show it, and gives that same pool to the player after the animation. Containers are measured
 * once and resized from that first size.
 */
#include "game/ui/resources/ResourceWidgets.h"

#include "game/contracts/features/Features.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/logging/Log.h"
#include "framework/core/utils/Unicode.h"
#include "framework/dependency/Service.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/assets/Template.h"
#include "engine/audio/Audio.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"
#include "engine/ui/controls/Slider.h"

namespace Lexmoor {
namespace {

constexpr float kSeparationPerCharacter = 20;
constexpr float kFadeTime = 0.2f;

PlayerModel& Player() { return Service<PlayerModel>(); }

// Characters count here, not bytes; otherwise a character of several bytes would be given too much
// room.
int LengthOf(const std::string& text) { return static_cast<int>(CountCharacters(text)); }

void Widen(SceneObject& container, Vector2 initialSize, int characters) {
    // Starts from the initial size, so repeated calls don't add up: a container 100 wide becomes
    // 160 for three characters, however wide it was just before. The height stays.
    container.GetTransform().SetSize(initialSize +
                                     Vector2{kSeparationPerCharacter * static_cast<float>(characters), 0});
}

float ShownWidth(const SceneObject& object) {
    return object.GetTransform().Width() * object.GetTransform().LocalScale().x;
}

} // namespace

void CostWidget::Init(const ResourcesCost& cost, Callback<> onSuccess, Callback<> onFail, std::string trackCategory,
                      std::string trackSubcategory, std::string trackItemReference) {
    _cost = cost.CostPool;
    _onSuccess = std::move(onSuccess);
    _onFail = std::move(onFail);
    _category = std::move(trackCategory);
    _subcategory = std::move(trackSubcategory);
    _itemReference = std::move(trackItemReference);
    // An empty cost leaves the icon and label as they were, though the callbacks and tracking
    // values are already replaced.
    if (_cost.IsEmpty())
        return Log::e("Tried to init a CostWidget without cost");

    // Only the first resource is shown, while the whole pool is kept for the payment, so a cost
    // should hold a single resource.
    const auto [name, amount] = _cost.FirstElement();
    const std::string digits = std::to_string(amount);
    LXResourcesUtils::ShowResourceInImage(*_icon, name, true);
    Locale::TextLabelExtensions::Set(*_costLabel, digits);
    // Measured the first time only, because Widen changes this very size.
    if (!_initialContainerSize)
        _initialContainerSize = _containerTransform->GetTransform().GetRect().Size();
    Widen(*_containerTransform, *_initialContainerSize, LengthOf(digits));
}

void CostWidget::OnButtonPressed() {
    Audio::Play("btn_close");
    if (ResourcesCost(_cost).CheckEnoughResources(Player()))
        return Callback<>{_onFail}();
    // The action may set the widget up for the next purchase.
    const auto [cost, category, subcategory, item] = std::tuple(_cost, _category, _subcategory, _itemReference);
    // A copy of the callback is run, since an Init from inside it would replace the member during
    // its own call. The payment below uses the values copied above and so still belongs to this
    // purchase.
    Callback<>{_onSuccess}();
    LXResourcesUtils::GiveRewardOrPayCost(Player(), cost, false, nullptr, category, subcategory, item);
}

void CostWidget::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("containerTransform", _containerTransform);
    fields.Required("costLabel", _costLabel);
    fields.Required("icon", _icon);
    fields.Operation<&CostWidget::OnButtonPressed>("OnButtonPressed", this);
}

void ResourceWidget::OnStart() {
    // A name takes precedence over a type; whichever is missing is derived from the other.
    if (ResourceName.empty())
        ResourceName = LXResourcesUtils::ResourceTypeToName(ResourceType);
    else
        ResourceType = LXResourcesUtils::ResourceNameToType(ResourceName);
    LXResourcesUtils::ShowResourceInImage(*Icon, ResourceName);
    // The subscription covers later changes only; the call below fills in the first value.
    if (Autoupdate)
        Player().Resources().Modified.Add(Bind<&ResourceWidget::UpdateResource>(this));
    UpdateResource();
}

void ResourceWidget::UpdateResource() {
    if (Autoupdate)
        CurrentValue = Player().Resources().Get(ResourceName);
    const std::string digits = LXResourcesUtils::ShortAmountText(ResourceType, CurrentValue);
    Locale::TextLabelExtensions::Set(*ValueLabel, digits);
    if (!_initialContainerSize)
        _initialContainerSize = ContainerTransform->GetTransform().GetRect().Size();
    // Short numbers get room for one character, longer ones for each character from the minimum
    // on. With a minimum of 3, "45" gives max(0, 1) = 1 and adds 20, while "1234" gives 2 and adds
    // 40.
    Widen(*ContainerTransform, *_initialContainerSize,
          std::max(LengthOf(digits) - MinimumCharactersForSeparation + 1, 1));
    // Comes after the widening, because RewardsWidget measures this widget in response.
    OnResourceUpdated(*this);
}

void ResourceWidget::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("resourceName", ResourceName);
    fields.Field("resourceType", ResourceType);
    fields.Field("autoupdate", Autoupdate);
    fields.Field("currentValue", CurrentValue);
    fields.Required("containerTransform", ContainerTransform);
    fields.Required("icon", Icon);
    fields.Required("valueLabel", ValueLabel);
}

void RewardsWidget::Init(ResourcePool& reward, int minimumCharactersForSeparation, bool skipNoAds, bool resolveGacha) {
    // Returns before Reset, so an empty pool leaves the previous row standing.
    if (reward.IsEmpty())
        return Log::e("Tried to init a RewardsWidget without rewards");
    // Works on the caller's own pool, which is why the parameter isn't const: what is prepared
    // here is also what the caller can hand out later.
    if (resolveGacha)
        Service<IGachaFeature>().PrepareResourcePool(reward);
    Reset();
    for (const auto& [name, amount] : reward) {
        if (skipNoAds && LXResourcesUtils::ResourceNameToType(name) == ResourceType::NO_ADS)
            continue;
        const Ref<ResourceWidget> widget = _resourceWidgetTemplate->Instantiate(&Object()).Get<ResourceWidget>();
        // These fields have to be set before the widget's OnStart, which derives the type from the
        // name and shows the amount.
        widget->ResourceName = name;
        widget->Autoupdate = false;
        widget->CurrentValue = amount;
        widget->MinimumCharactersForSeparation = minimumCharactersForSeparation;
        widget->OnResourceUpdated = Bind(this, [this](ResourceWidget&) { LayOutRow(); });
        _widgets.push_back(widget);
    }
}

void RewardsWidget::Reset() {
    // The list is emptied before anything is destroyed. An entry may be none if its widget has
    // already gone.
    for (ResourceWidget* widget : std::exchange(_widgets, {}))
        if (widget)
            widget->Object().Destroy();
    if (!_initialContentSize)
        _initialContentSize = GetTransform().GetRect().Size();
    // LayOutRow leaves the width alone for fewer than two children, so a single reward after a
    // longer row depends on this reset.
    GetTransform().SetSize(*_initialContentSize);
}

void RewardsWidget::LayOutRow() {
    const auto& children = Object().Children();
    if (children.size() < 2)
        return;
    // Starting one separation below zero leaves gaps only between the children. Widths of 100 and
    // 60 with a separation of 10 give -10 + 110 + 70 = 170.
    float total = -_separationBetweenRewards;
    for (const auto& child : children)
        total += ShownWidth(*child) + _separationBetweenRewards;
    GetTransform().SetWidth(total);

    const auto setX = [](Transform& transform, float x) {
        transform.SetLocalPosition({x, transform.LocalPosition().y});
    };
    const float direction = Locale::TextLabelExtensions::IsRightToLeft() ? -1 : 1;
    // Runs from the row's left end and places each child by its middle. In the example above it
    // starts at -85, which puts the children at -35 and 55; from right to left the signs turn and
    // they stand at 35 and -55.
    float edge = -total / 2;
    for (const auto& child : children) {
        setX(child->GetTransform(), direction * (edge + ShownWidth(*child) / 2));
        edge += ShownWidth(*child) + _separationBetweenRewards;
    }
    setX(GetTransform(), 0);
}

void RewardsWidget::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("resourceWidgetTemplate", _resourceWidgetTemplate);
    fields.Field("separationBetweenRewards", _separationBetweenRewards);
}

CanvasGroup& ProgressBarWithReward::BarGroup() const { return _progressBar->GetOrAdd<CanvasGroup>(); }

CanvasGroup& ProgressBarWithReward::RewardGroup() const { return _rewardsWidget->GetOrAdd<CanvasGroup>(); }

void ProgressBarWithReward::Init(int currentValue, int maxValue, int baseValue) {
    // Brings the bar back after DisableProgressBar; the two alphas below undo what ShowRewards has
    // faded.
    BarGroup().Object().SetActive(true);
    ProgressBar::Init(currentValue, maxValue, baseValue);
    RewardGroup().SetAlpha(0);
    BarGroup().SetAlpha(1);
}

void ProgressBarWithReward::SetReward(const ResourcePool& reward, std::string trackingCategory,
                                      std::string trackingSubcategory, const IBoardTrackingInfoHelper* baseBoard) {
    _reward = reward;
    // Resolves the member copy and not the argument, so that ShowRewards later gives exactly what
    // the row displays.
    _rewardsWidget->Init(_reward, 1, false, true);
    _trackingCategory = std::move(trackingCategory);
    _trackingSubcategory = std::move(trackingSubcategory);
    // Only the pointer is kept, and it is used when the reward is given, so the helper has to live
    // until then.
    _baseBoard = baseBoard;
}

void ProgressBarWithReward::SetValueAnimated(std::int64_t newValue, Callback<> onAnimationFinish,
                                             float animationDuration, bool isRewardAnimation) {
    const auto finish = [=, this] {
        // Checked when the bar has finished moving: 10 of 10 goes on to the reward, 9 of 10
        // reports the end at once. On the reward's path onAnimationFinish waits until the reward
        // has been given.
        if (isRewardAnimation && CurrentValue >= static_cast<float>(MaxValue))
            ShowRewards(onAnimationFinish);
        else
            onAnimationFinish();
    };
    ProgressBar::SetValueAnimated(newValue, finish, animationDuration);
}

void ProgressBarWithReward::ShowRewards(Callback<> onFinished) {
    Audio::Play("sfx_coin_collected_01");
    Sequence(this)
        .Wait(0.1f)
        .Append(Tween::FadeTo(BarGroup(), 0, kFadeTime))
        .Append(Tween::FadeTo(RewardGroup(), 1, kFadeTime))
        .Wait(kFadeTime)
        .SetId("ProgressBar::ShowRewards")
        .OnComplete([this, onFinished] {
            // Runs about 0.7 seconds after the start, when the row has been visible for a moment,
            // and before onFinished, so that the caller already finds the reward given.
            LXResourcesUtils::GiveReward(Player(), _reward, _trackingCategory, _trackingSubcategory, _baseBoard);
            onFinished();
        });
}

// Fades in the reverse order of ShowRewards. It changes alphas only, so a bar switched off by
// DisableProgressBar stays hidden until Init.
void ProgressBarWithReward::ShowProgressBar(Callback<> onBarShown) {
    Sequence(this)
        .Append(Tween::FadeTo(RewardGroup(), 0, kFadeTime))
        .Append(Tween::FadeTo(BarGroup(), 1, kFadeTime))
        .Wait(kFadeTime)
        .SetId("ProgressBar::ShowBar")
        .OnComplete(std::move(onBarShown));
}

void ProgressBarWithReward::DisableProgressBar() { BarGroup().Object().SetActive(false); }

void ProgressBarWithReward::ShowFakeReward() {
    ResourcePool fake{{"gold", 10}};
    // For display only: _reward isn't touched. The widgets take over name and amount, so the local
    // pool may end with this call.
    _rewardsWidget->Init(fake);
    RewardGroup().SetAlpha(1);
    BarGroup().SetAlpha(0);
}

void ProgressBarWithReward::VisitFields(FieldVisitor& fields) {
    ProgressBar::VisitFields(fields);
    fields.Required("rewardsWidget", _rewardsWidget);
}

} // namespace Lexmoor
