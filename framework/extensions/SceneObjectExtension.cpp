/*
 * Changes, searches and names whole trees of scene objects. Most of the methods hand a small
 * visitor to one recursive walk, which reaches an object before its children; the order of the
 * search results rests on that.
 */
#include "framework/extensions/SceneObjectExtension.h"

namespace Brindle::EngineExtensions {
namespace {

template <class Visit>
void ForEach(SceneObject& obj, const Visit& visit) {
    visit(obj);
    for (size_t i = 0; i < obj.ChildCount(); ++i)
        ForEach(obj.Child(i), visit);
}

} // namespace

void SceneObjectExtension::SetRecursiveActive(SceneObject& obj, bool active) {
    ForEach(obj, [active](SceneObject& each) { each.SetActive(active); });
}

void SceneObjectExtension::SetLayerRecursively(SceneObject& obj, int layer) {
    ForEach(obj, [layer](SceneObject& each) { each.SetLayer(layer); });
}

void SceneObjectExtension::RemoveChildren(SceneObject& obj, bool includeInactive) {
    // Goes backwards, so that a child which leaves the list when destroyed doesn't shift those
    // still to come. Only direct children are tested for being active.
    for (size_t i = obj.ChildCount(); i-- > 0;)
        if (includeInactive || obj.Child(i).IsActive())
            obj.Child(i).Destroy();
}

SceneObject* SceneObjectExtension::GetChildRecursive(SceneObject& obj, std::string_view name) {
    std::vector<SceneObject*> found;
    // Walks the whole tree even after a match; the front of the list is the topmost one on the
    // first branch that has any.
    GetChildrenRecursive(obj, name, found);
    return found.empty() ? nullptr : found.front();
}

SceneObject& SceneObjectExtension::FindOrCreateChildSceneObject(SceneObject& obj, const std::string& name) {
    SceneObject* found = GetChildRecursive(obj, name);
    // A match at any depth will do, even the object itself, but a new one is made directly below
    // the object.
    return found ? *found : SceneObject::Create(name, &obj);
}

void SceneObjectExtension::GetChildrenRecursive(SceneObject& obj, std::string_view name,
                                                std::vector<SceneObject*>& list) {
    ForEach(obj, [&](SceneObject& each) {
        if (each.Name() == name)
            list.push_back(&each);
    });
}

void SceneObjectExtension::GetChildrenWithTagRecursive(SceneObject& obj, std::string_view tag,
                                                       std::vector<SceneObject*>& list) {
    ForEach(obj, [&](SceneObject& each) {
        if (each.Tag() == tag)
            list.push_back(&each);
    });
}

std::string SceneObjectExtension::GetFullPath(const SceneObject& obj) {
    // The recursion ends at the root, which has no parent: "/Root" comes first, then
    // "/Root/Panel".
    return (obj.Parent() ? GetFullPath(*obj.Parent()) : "") + "/" + obj.Name();
}

} // namespace Brindle::EngineExtensions
