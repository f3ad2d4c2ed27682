/*
 * Shows a resource as an icon with an amount, or as a bar, and can later count the amount to a new
 * value. The resource overloads of `Setup` store their arguments in fields, and `UpdateText` and
 * `UpdateIcon` draw from those fields, so a later redraw needs no arguments. The overload for a
 * picture and a text writes straight to the icon and the label and leaves the fields as they were.
 * The container builds its row by cloning one hidden widget and calling `Setup` on each clone.
 */
#include "game/ui/resources/SimpleResourceWidget.h"

#include "game/ui/bars/ProgressBar.h"
#include "game/ui/loading/TextureLoadManager.h"
#include "game/ui/resources/ResourceDisplay.h"

#include "framework/core/logging/Log.h"
#include "framework/locale/text/TextLabelExtensions.h"

#include "engine/animation/Sequence.h"
#include "engine/audio/Audio.h"
#include "engine/base/Fields.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/Text.h"

namespace Lexmoor {
namespace {

constexpr float kScaleMultiplierValue = 1.1f;
constexpr float kDurationScaleValue = 0.1f;
constexpr float kDurationUpdateTextAnimated = 0.4f;

// Clamps before the cast, so an amount beyond the range of int stops at its end: 3,000,000,000
// becomes 2,147,483,647 instead of wrapping to a negative number.
int Narrowed(std::int64_t amount) { return static_cast<int>(std::clamp<std::int64_t>(amount, INT_MIN, INT_MAX)); }

} // namespace

void SimpleResourceWidget::Setup(const ResourcePool::Entry& resource, Format format, bool forceImage,
                                 std::int64_t maxAmount) {
    Setup(LXResourcesUtils::ResourceNameToType(resource.Name), resource.Name, resource.Amount, format, forceImage,
          maxAmount);
}

void SimpleResourceWidget::Setup(Lexmoor::ResourceType resourceType, std::string resourceName, std::int64_t amount,
                                 Format format, bool forceImage, std::int64_t maxAmount) {
    // A count that is still running would go on writing its own amounts over the one set here.
    _counting.Kill();
    ResourceType = resourceType;
    _resourceName = std::move(resourceName);
    _amount = amount;
    _format = format;
    _forceImage = forceImage;
    _maxAmount = maxAmount;
    UpdateText();
    UpdateIcon();
}

void SimpleResourceWidget::Setup(const std::string& imageName, const std::string& text, bool isImageFromResources) {
    TextureLoadManager::LoadTexture(imageName, *_icon, {.FromResources = isImageFromResources});
    Locale::TextLabelExtensions::Set(*_value, text, false);
}

void SimpleResourceWidget::UpdateText() {
    // Only the Bar format touches `_progressBar`, so a widget used with the other three can do
    // without one. The label is left alone in this case.
    if (_format == Format::Bar)
        return _progressBar->Init(Narrowed(_amount), Narrowed(_maxAmount), 0);
    if (!_value)
        return;
    // The sign comes from the format and not from the amount: 5 with Minus reads "-5".
    const char* prefix = _format == Format::Plus ? "+" : _format == Format::Minus ? "-" : "";
    const std::string text = prefix + LXResourcesUtils::ResourceText(ResourceType, _resourceName, _amount);
    Locale::TextLabelExtensions::Set(*_value, text, false); // beside the icon, whichever side that is on
}

void SimpleResourceWidget::UpdateIcon() {
    if (!_icon)
        return;
    // With no skeletal container only a still icon is possible. Setting `_forceImage` keeps the
    // dereference of the container below from being reached, and it keeps the message from being
    // logged again until a `Setup` resets the flag.
    if (!_forceImage && !_skeletalContainer) {
        if (LXResourcesUtils::ResourceHasSkeletalAnimation(ResourceType))
            Log::e("The widget '" + Name() + "' can't show the animated icon of " +
                   std::string(EnumName(ResourceType)));
        _forceImage = true;
    }
    // The order of the operands matters: the container is dereferenced only when `_forceImage` is
    // false, which the block above allows only if there is a container. A type without an
    // animation gives false here and gets the still icon.
    const bool isAnimated =
        !_forceImage && LXResourcesUtils::TryGetResourceSkeletalAnimation(ResourceType, *_skeletalContainer);
    if (_skeletalContainer)
        _skeletalContainer->SetActive(isAnimated);
    _icon->Object().SetActive(!isAnimated);
    if (!isAnimated)
        LXResourcesUtils::ShowResourceInImage(*_icon, ResourceType, _resourceName,
                                              LXResourcesUtils::ResourceIconSize::Small, true);
}

void SimpleResourceWidget::UpdateAmountAnimated(std::int64_t newResourceAmount, const Color& newColor) {
    if (_format == Format::Bar) {
        _progressBar->SetValueAnimated(Narrowed(newResourceAmount), {}, kDurationUpdateTextAnimated, newColor);
        Sequence ticks(this);
        // Four sounds, each followed by a wait of 0.1 seconds, fill the 0.4 seconds that the bar
        // takes to move.
        for (int i = 0; i < 4; ++i)
            ticks.Call([] { Audio::Play("sfx_travel_points"); }).Wait(0.1f);
        return;
    }
    // Each step stores the amount that it shows, so `_amount` follows the label during the count.
    const auto show = [this](std::int64_t amount) {
        _amount = amount;
        UpdateText();
    };
    // The next count starts from `_amount`, the value shown last: if a count from 100 to 200 is
    // cut off at 150, the new one goes on from 150.
    _counting.Kill();
    _counting = Tween::Value([this] { return _amount; }, show, newResourceAmount, kDurationUpdateTextAnimated)
                    .SetOwner(this)
                    .OnComplete([this] { Pop(); });
    Tween::ColorTo(_value, newColor, kDurationUpdateTextAnimated);
}

// Two loops of 0.1 seconds, out and back, end at the scale they began with: 1, then 1.1, then 1
// again. The target is worked out from the x scale alone, so the widget is taken to be scaled
// evenly.
void SimpleResourceWidget::Pop() {
    Tween::ScaleTo(this, GetTransform().LocalScale().x * kScaleMultiplierValue, kDurationScaleValue)
        .SetLoops(2, Loop::BackAndForth);
    Audio::Play("sfx_positive");
}

// The parts are plain fields and not required ones, because `UpdateText` and `UpdateIcon` allow
// for a missing label, icon or skeletal container. A widget used as a bar does need its progress
// bar.
void SimpleResourceWidget::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Field("icon", _icon);
    fields.Field("skeletalContainer", _skeletalContainer);
    fields.Field("value", _value);
    fields.Field("progressBar", _progressBar);
    fields.Field("resourceType", ResourceType);
}

void SimpleResourceWidgetContainer::SetResourceViews(const ResourcePool& resourcePool,
                                                     SimpleResourceWidget::Format format) {
    // Emptying the list first makes a second call replace the row instead of adding to it. A view
    // may be gone already, hence the check.
    for (SimpleResourceWidget* view : std::exchange(_instantiatedResourceViews, {}))
        if (view)
            view->Object().Destroy();
    SceneObject& model = _resourceWidgetReference->Object();
    // The model itself stays hidden, and each copy is switched on only after `Setup` has filled
    // it. An empty pool therefore leaves an empty row.
    model.SetActive(false);
    for (const ResourcePool::Entry& entry : resourcePool) {
        auto* view = model.Clone(&Object()).Get<SimpleResourceWidget>();
        view->Setup(entry, format);
        view->Object().SetActive(true);
        _instantiatedResourceViews.push_back(view);
    }
}

void SimpleResourceWidgetContainer::VisitFields(FieldVisitor& fields) {
    Component::VisitFields(fields);
    fields.Required("resourceWidgetReference", _resourceWidgetReference);
}

} // namespace Lexmoor
