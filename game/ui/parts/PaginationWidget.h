#pragma once

// Which page is shown: a row of dots, or "3 / 12" where they would be too many. `widgets/pagination` is one.

#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

#include <memory>
#include <vector>

namespace Lexmoor {

class PaginationPage : public Component {
public:
    void SetActive(bool active);

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<Image> _activeImage;
    Ref<Image> _inactiveImage;
};

class PaginationWidget : public Component {
public:
    void Init(int pageAmount);
    /// From 0.
    void ActivatePage(int page);
    bool MustDisplayText(int pageAmount) const { return _maxDots < pageAmount; }

    void VisitFields(FieldVisitor& fields) override;

private:
    int _maxDots = 10;
    Ref<SceneObject> _dots;
    std::shared_ptr<Template> _pageTemplate;
    Ref<SceneObject> _pageSize;
    Ref<LocalizedTextBase> _text;

    int _pageAmount = 0;
    std::vector<Ref<PaginationPage>> _pages;
};

} // namespace Lexmoor
