/*
 * Keeps a template's text in an ObjectFile with one root and makes copies by cloning that root,
 * which itself stays out of any scene.
 */
#include "engine/assets/Template.h"

#include "engine/assets/language/ObjectFile.h"
#include "engine/base/Exception.h"
#include "engine/scene/World.h"

namespace Engine {

Template::Template(const std::string& path, std::string text)
    : _file(std::make_unique<ObjectFile>(path + ".template", std::move(text), ObjectBuilder::Roots::One)) {}

// Defined here because unique_ptr needs the complete ObjectFile to delete it, and the header only
// declares that class.
Template::~Template() = default;

SceneObject& Template::Root() {
    const SceneObject& container = _file->Container();
    // The container has no child yet when the template is asked for while its own root is being
    // made.
    if (container.ChildCount() == 0)
        throw InvalidOperationException("The template '" + container.Name() + "' is needed to make its own root.");
    return container.Child(0);
}

SceneObject& Template::Instantiate(SceneObject* parent, CopyName name) {
    auto copy = Root().CloneDetached();
    if (name == CopyName::Marked)
        copy->SetName(copy->Name() + "(Clone)");
    return parent ? parent->AddChild(std::move(copy)) : World::Current().ActiveScene().Add(std::move(copy));
}

const std::vector<Export>& Template::Exports() { return _file->Exports(); }

bool Template::IsBeingRead() const { return _file->IsBeingRead(); }

} // namespace Engine
