/*
 * Loads all themes, templates, scenes and data assets in turn, and returns what the console
 * reports meanwhile, apart from plain logs.
 */
#include "engine/assets/ContentCheck.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/SceneTemplate.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/Theme.h"
#include "engine/base/Console.h"

namespace Engine {
namespace {

template <class T, class Use>
void ForAll(const Use& use) {
    for (const std::string& path : AssetKind::Of(typeid(T)).Paths())
        if (const auto asset = Resources::Load<T>(path))
            use(*asset);
}

} // namespace

std::vector<std::string> CheckContent() {
    std::vector<std::string> faults;
    // Has to listen before the first load, and does so until the function returns.
    const Subscription listener = Console::Listen([&](std::string_view text, std::string_view, Console::Kind kind) {
        if (kind != Console::Kind::Log)
            faults.emplace_back(text);
    });
    Resources::FreeUnused();
    ForAll<Theme>([](Theme&) {});
    // Loading alone is not enough for templates and scenes: Root and Prepare are called too, so
    // that their reports are gathered as well.
    ForAll<Template>([](Template& content) { content.Root(); });
    ForAll<SceneTemplate>([](SceneTemplate& content) { content.Prepare(); });
    ForAll<DataAsset>([](DataAsset&) {});
    return faults;
}

} // namespace Engine
