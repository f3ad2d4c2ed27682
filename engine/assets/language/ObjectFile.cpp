/*
 * Builds a detached object tree from a file's text on the first request, for the container or the
 * exports alike, and answers later requests from the stored result.
 */
#include "engine/assets/language/ObjectFile.h"

#include "engine/assets/language/Syntax.h"

#include <utility>

namespace Engine {

SceneObject& ObjectFile::Container() {
    if (!_container)
        Read();
    return *_container;
}

const std::vector<Export>& ObjectFile::Exports() {
    Container();
    return _exports;
}

void ObjectFile::Read() {
    const AssetSource::Scope scope(_source.lock());
    _isBeingRead = true;
    // Set before the text is parsed, so that a request during the build returns this container
    // instead of reading again.
    _container = SceneObject::CreateDetached(_file);
    _container->GetTransform().SetSizeDelta({});
    const std::string text = std::exchange(_text, {});
    Faults faults(_file);
    const auto statements = ParseSyntax(text, faults);
    _exports = ObjectBuilder(*_container, _roots, faults).Build(statements);
    if (_container->ChildCount() == 0 && _roots == ObjectBuilder::Roots::One) {
        faults.Add(1, "a template has a root object: object name { ... }");
        SceneObject::Create("empty", _container.get());
    }
    faults.Log();
    _isBeingRead = false;
}

} // namespace Engine
