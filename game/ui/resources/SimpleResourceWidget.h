#pragma once

// An icon with an amount or a bar. `widgets/resource` is one, `widgets/resources` a row of them.

#include "game/model/resources/ResourcePool.h"
#include "game/ui/Forward.h"

#include "engine/animation/Tween.h"
#include "engine/scene/Component.h"

#include <vector>

namespace Lexmoor {

class ProgressBar;

class SimpleResourceWidget : public Component {
public:
    /// "5", "+5", "-5", or a bar up to the maximum.
    enum class Format { None, Plus, Minus, Bar };

    Lexmoor::ResourceType ResourceType = Lexmoor::ResourceType::GOLD;

    /// `forceImage` shows a still icon also where there is an animated one.
    void Setup(const ResourcePool::Entry& resource, Format format = Format::None, bool forceImage = false,
               std::int64_t maxAmount = 0);
    void Setup(Lexmoor::ResourceType resourceType, std::string resourceName, std::int64_t amount,
               Format format = Format::None, bool forceImage = false, std::int64_t maxAmount = 0);
    /// Any picture, of a bundle or of the package, and any text.
    void Setup(const std::string& imageName, const std::string& text, bool isImageFromResources);

    /// Counts to the amount, then pops.
    void UpdateAmountAnimated(std::int64_t newResourceAmount, const Color& newColor);
    /// Shows the icon of the `ResourceType` that was set since.
    void OnResourceTypeChange() { UpdateIcon(); }

    void VisitFields(FieldVisitor& fields) override;

private:
    void UpdateText();
    void UpdateIcon();
    void Pop();

    Ref<Image> _icon;
    Ref<SceneObject> _skeletalContainer;
    Ref<Text> _value;
    Ref<ProgressBar> _progressBar;

    std::string _resourceName;
    bool _forceImage = false;
    std::int64_t _amount = 0;
    std::int64_t _maxAmount = 0;
    Format _format = Format::None;
    Tween _counting;
};

ENUM_NAMES(SimpleResourceWidget::Format, None, Plus, Minus, Bar)

/// Has a copy of its hidden widget for each entry of a pool.
class SimpleResourceWidgetContainer : public Component {
public:
    void SetResourceViews(const ResourcePool& resourcePool,
                          SimpleResourceWidget::Format format = SimpleResourceWidget::Format::None);
    const std::vector<Ref<SimpleResourceWidget>>& ResourceViews() const { return _instantiatedResourceViews; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SimpleResourceWidget> _resourceWidgetReference;
    std::vector<Ref<SimpleResourceWidget>> _instantiatedResourceViews;
};

} // namespace Lexmoor
