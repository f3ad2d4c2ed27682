/*
 * Finds scene objects by a written path and explains why one can't be found or touched.
 * `FindByPath` resolves a path from left to right, each part searched below all matches of the
 * part before it. `WhyNotFound` and `ObstacleTo` return a reason as text; from `ObstacleTo`, an
 * empty one means that the way is free.
 */
#include "engine/host/ObjectPath.h"

#include "engine/assets/language/Faults.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/CanvasGroup.h"
#include "engine/ui/canvas/Screen.h"
#include "engine/ui/input/EventSystem.h"

#include <algorithm>
#include <charconv>

namespace Engine {
namespace {

using Objects = std::vector<SceneObject*>;

// Both "Item(Clone)" and "Item (3)" become "Item": the cut is made at the first bracket, then one
// space that was left before it goes too.
std::string_view PlainName(const SceneObject& object) {
    std::string_view name = object.Name();
    if (name.ends_with(')'))
        name = name.substr(0, name.find('('));
    if (name.ends_with(' '))
        name.remove_suffix(1);
    return name;
}

template <class Visit>
void Walk(SceneObject& object, Search search, const Visit& visit) {
    // An inactive object hides its whole subtree from an active search, because the walk doesn't
    // go on to its children.
    if (search == Search::Active && !object.IsActive())
        return;
    visit(object);
    for (const auto& child : object.Children())
        Walk(*child, search, visit);
}

/// The objects of that name among `roots` and below them.
Objects Named(const Objects& roots, std::string_view name, Search search) {
    Objects found;
    for (SceneObject* root : roots)
        Walk(*root, search, [&](SceneObject& object) {
            // Roots may lie within each other, as when "a/b" starts from an `a` inside another
            // `a`. Such objects are reached twice but must be listed once.
            if ((object.Name() == name || PlainName(object) == name) && !std::ranges::count(found, &object))
                found.push_back(&object);
        });
    return found;
}

Objects ChildrenOf(const Objects& parents, Search search) {
    Objects children;
    for (const SceneObject* parent : parents)
        for (const auto& child : parent->Children())
            if (child->IsActive() || search == Search::WithInactive)
                children.push_back(child.get());
    return children;
}

// The search starts at the children, so a parent never matches its own name again.
Objects Below(const Objects& parents, std::string_view name, Search search) {
    Objects found = Named(ChildrenOf(parents, search), name, search);
    size_t number = 0;
    // A real name goes before a number. 0 is no position, and a number too large to read leaves
    // `number` at 0, so both find nothing.
    if (!found.empty() || std::from_chars(name.begin(), name.end(), number).ptr != name.end() || number == 0)
        return found;
    // Each parent counts for itself: "list/2" gives the second child of every `list` that has two.
    // Inactive children count only if they are searched for.
    for (SceneObject* parent : parents)
        if (const Objects children = ChildrenOf({parent}, search); number <= children.size())
            found.push_back(children[number - 1]);
    return found;
}

/// The object itself, what it lies in, and what lies beside it or behind its parent.
bool LiesUnder(const SceneObject& ground, const SceneObject& object) {
    // A root has no parent, so for it only the first of the three cases can hold.
    const SceneObject* parent = object.Parent();
    const bool isBehindParent =
        parent && ground.Parent() == parent->Parent() && ground.SiblingIndex() < parent->SiblingIndex();
    return object.IsDescendantOf(ground) || (parent && ground.IsDescendantOf(*parent)) || isBehindParent;
}

// One enabled group without opacity is enough, on the object or on anything above it.
bool IsFadedOut(const SceneObject& object) {
    const auto* group = object.Get<CanvasGroup>();
    return (group && group->IsEnabled() && group->Alpha() <= 0) || (object.Parent() && IsFadedOut(*object.Parent()));
}

} // namespace

// "a/b/c" is cut at its last slash, and "a/b" is resolved first. The first part may be a root or
// lie at any depth, and is always taken as a name, not as a number.
std::vector<SceneObject*> FindByPath(std::string_view path, Search search) {
    const size_t slash = path.rfind('/');
    if (slash == std::string_view::npos)
        return Named(World::Current().Roots(), path, search);
    return Below(FindByPath(path.substr(0, slash), search), path.substr(slash + 1), search);
}

// Expects a path that `FindByPath` finds nothing active for. It goes back to the first part that
// fails, so that a missing screen is named and not the button on it.
std::string WhyNotFound(std::string_view path) {
    const size_t slash = path.rfind('/');
    const bool isFirst = slash == std::string_view::npos;
    const Objects parents = isFirst ? World::Current().Roots() : FindByPath(path.substr(0, slash));
    if (parents.empty() && !isFirst)
        return WhyNotFound(path.substr(0, slash));
    if (!FindByPath(path, Search::WithInactive).empty())
        return "'" + std::string(path) + "' is switched off";
    std::vector<std::string> names;
    for (SceneObject* parent : parents)
        Walk(*parent, Search::Active, [&](SceneObject& object) { names.emplace_back(PlainName(object)); });
    // Without a slash, `npos + 1` wraps to 0, and the whole path is the name.
    const std::string_view name = path.substr(slash + 1);
    return "no active object is named '" + std::string(name) + "'" + DidYouMean(name, names);
}

Vector2 CentreOf(const SceneObject& object) {
    const Transform& transform = object.GetTransform();
    return Screen::Current().ToPixel(transform.ToWorld(transform.GetRect().Center()));
}

// Checks run from the object's own state to what lies over it, and the first reason found is
// returned.
std::string ObstacleTo(const SceneObject& object, Gesture gesture) {
    if (!CanvasGroup::IsInteractable(object))
        return "its screen takes no input";
    if (IsFadedOut(object))
        return "it is faded out";
    PointerData pointer(0);
    pointer.position = CentreOf(object);
    std::vector<RaycastResult> hits;
    EventSystem::RaycastAll(pointer, hits);
    if (hits.empty())
        return "nothing takes taps there";
    const SceneObject& top = *hits.front().object;
    const EventSystem* events = EventSystem::Current();
    if (gesture == Gesture::Tap && events && events->IsSecondHalf(top, pointer.position))
        return "the last tap there was meant for another screen, and this one would be its second half";
    // A hit on a child counts as one on the object, as with the label of a button.
    if (&top == &object || top.IsDescendantOf(object) || (gesture == Gesture::Swipe && LiesUnder(top, object)))
        return "";
    return "'" + top.Name() + "' lies over it";
}

} // namespace Engine
