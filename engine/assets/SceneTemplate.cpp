/*
 * Keeps a scene's text in an ObjectFile that allows many roots. AddTo clones the container and
 * hands over the clone's children, so the original stays unchanged for later copies.
 */
#include "engine/assets/SceneTemplate.h"

#include "engine/assets/language/ObjectFile.h"
#include "engine/scene/World.h"

namespace Engine {

SceneTemplate::SceneTemplate(const std::string& path, std::string text)
    : _file(std::make_unique<ObjectFile>(path + ".scene", std::move(text), ObjectBuilder::Roots::Many)) {}

SceneTemplate::~SceneTemplate() = default;

void SceneTemplate::Prepare() { _file->Container(); }

void SceneTemplate::AddTo(Scene& scene) { scene.AddChildrenOf(*_file->Container().CloneDetached()); }

} // namespace Engine
