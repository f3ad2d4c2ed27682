/*
 * Puts up and takes down the placeholder object of a component. A custom source sits in
 * `_comingPlaceholder` while it loads and in `_loadedPlaceholder` once its template has an
 * instance, so both are let go together. Showing or hiding drops a source on its way.
 */
#include "framework/content/components/Placeholders.h"

#include "framework/content/ContentConfig.h"

namespace Brindle::ContentAssets {
namespace {

// Empties the member before the release, so a wait that resumes inside `Release` finds its source
// gone.
void Drop(std::shared_ptr<ISceneObjectPlaceholder>& source) {
    if (const auto dropped = std::exchange(source, nullptr))
        dropped->Release();
}

} // namespace

Task<> SceneObjectPlaceholderLoader::ShowPlaceHolder(SceneObjectPlaceholderSettings settings, Ref<SceneObject> parent) {
    Drop(_comingPlaceholder);
    if (_instantiatedPlaceholder && !_instantiatedPlaceholder->IsDying() && _currentSettings == settings)
        co_return;
    if (settings.Mode == PlaceholderMode::Default) {
        const Dependency::ServiceLazyResolve<IContentConfigProvider> provider;
        if (const auto placeholder = provider->Config().DefaultLoadingTemplate)
            Show(*placeholder, settings, *parent);
    } else if (settings.Mode == PlaceholderMode::Custom && settings.PlaceHolder) {
        const auto source = _comingPlaceholder = settings.PlaceHolder->Copy();
        const std::shared_ptr<Template> placeholder = co_await source->Load();
        // The local `source` tells whether a later call has replaced or dropped this one during
        // the wait.
        if (!placeholder || source != _comingPlaceholder || !parent)
            co_return;
        // Cleared before `Show`, whose `HidePlaceHolder` would release the source in use;
        // `_loadedPlaceholder` is set after it for the same reason.
        _comingPlaceholder = nullptr;
        Show(*placeholder, settings, *parent);
        _loadedPlaceholder = source;
    }
}

void SceneObjectPlaceholderLoader::Show(Template& placeholder, const SceneObjectPlaceholderSettings& settings,
                                        SceneObject& parent) {
    HidePlaceHolder();
    _instantiatedPlaceholder = &placeholder.Instantiate(&parent);
    _currentSettings = settings;
}

void SceneObjectPlaceholderLoader::HidePlaceHolder() {
    Drop(_comingPlaceholder);
    Drop(_loadedPlaceholder);
    if (const auto instance = std::exchange(_instantiatedPlaceholder, nullptr); instance && !instance->IsDying())
        instance->Destroy();
}

Task<> SceneObjectPlaceholderLoader::ResetPlaceHolder(SceneObjectPlaceholderSettings settings) {
    if (!_instantiatedPlaceholder || _instantiatedPlaceholder->IsDying() || _currentSettings == settings)
        return {};
    // Read before hiding, which destroys the instance and forgets it.
    SceneObject* parent = _instantiatedPlaceholder->Parent();
    HidePlaceHolder();
    return ShowPlaceHolder(std::move(settings), parent);
}

} // namespace Brindle::ContentAssets
