/*
 * Replaces the "scenes" resource with a list of empty scene templates, and registers the same
 * template objects under their own paths, so that tests can load scenes by name without any
 * assets.
 */
#pragma once

#include "engine/assets/Resources.h"
#include "engine/assets/SceneList.h"

#include <memory>
#include <string>
#include <vector>

namespace Tests {

/// Makes empty scenes loadable, by name and in this order.
inline void MakeScenes(const std::vector<std::string>& names) {
    const auto list = std::make_shared<Engine::SceneList>();
    for (const std::string& name : names) {
        const auto scene = std::make_shared<Engine::SceneTemplate>("scenes/" + name, "");
        scene->SetName(name);
        Engine::Resources::Override("scenes/" + name, scene);
        list->scenes.push_back(scene);
    }
    Engine::Resources::Override("scenes", list);
}

} // namespace Tests
