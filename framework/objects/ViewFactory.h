#pragma once

#include "framework/Forward.h"

#include "engine/base/Fields.h"
#include "engine/scene/SceneObject.h"

#include <vector>

namespace Brindle::Utils {

/// Lists the views of its object that a view factory may choose from. Without one it chooses from all components below.
class ViewFactoryConfigurer : public Component {
public:
    void VisitFields(FieldVisitor& fields) override { fields.Field("views", Views); }

    std::vector<Ref<Component>> Views;
};

/// Shows a model by the first view of type `V` under an object that can load it, and hides the other ones.
template <class T, class V>
class BaseViewFactory {
public:
    virtual ~BaseViewFactory() = default;

    /// False when no view could.
    bool Setup(const T& model, SceneObject& parent) {
        bool isLoaded = false;
        for (V* view : ViewsOf(parent)) {
            const bool isShown = !isLoaded && TryLoad(model, *view);
            view->Object().SetActive(isShown);
            isLoaded |= isShown;
        }
        return isLoaded;
    }

protected:
    /// Fills the view, or refuses the model.
    virtual bool TryLoad(const T& model, V& view) = 0;

private:
    static std::vector<V*> ViewsOf(SceneObject& parent) {
        const auto* configurer = parent.Get<ViewFactoryConfigurer>();
        if (!configurer)
            return parent.GetAllInChildren<V>(Search::WithInactive);
        std::vector<V*> views;
        for (const auto& candidate : configurer->Views) {
            V* view = As<V>(candidate.Get());
            if (!view && candidate) // a template may name just the object
                view = candidate->Object().template Get<V>();
            if (view)
                views.push_back(view);
        }
        return views;
    }
};

} // namespace Brindle::Utils
