/*
 * Turns the statements of a file into scene objects, components and copies of other templates.
 * Build runs in a fixed order: Create and its helpers make everything and note unfinished work in
 * `_parts` and `_instances`, then exports are resolved, then the noted bodies and properties are
 * filled in. Find follows paths through the finished tree and knows from `_instances` where a copy
 * begins. The notes point into the statements, so these must stay in place until Build returns.
 */
#include "engine/assets/language/ObjectBuilder.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/FieldFiller.h"
#include "engine/assets/language/Members.h"
#include "engine/assets/language/ObjectProperties.h"

#include <algorithm>

namespace Engine {
namespace {

/// The export that says where the children of a use go.
constexpr std::string_view kContent = "content";

// Compares addresses, so it finds this very component among several of the same type. The position
// also holds in a copy of the object, which is why exports store it.
size_t IndexOf(const Component& component) {
    const auto& all = component.Object().Components();
    const auto found = std::find_if(all.begin(), all.end(), [&](const auto& own) { return own.get() == &component; });
    return static_cast<size_t>(found - all.begin());
}

/// The saved fields of a component, its own switch first.
void Visit(Component& component, FieldVisitor& fields) {
    // The switch isn't among the fields that VisitFields lists, so it passes through a local
    // variable and is written back after the visit, whether or not a property changed it.
    bool isEnabled = component.IsEnabled();
    fields.Field("enabled", isEnabled);
    component.VisitFields(fields);
    component.SetEnabled(isEnabled);
}

// Takes lists of owning and of plain pointers alike. Among siblings of the same name the first one
// wins.
SceneObject* ObjectNamed(const auto& objects, std::string_view name) {
    for (const auto& object : objects)
        if (object->Name() == name)
            return &*object;
    return nullptr;
}

// Compares exact types, so a derived component isn't found under the name of its base. An
// unregistered name gives null, as does a type that the object lacks.
Component* ComponentNamed(const SceneObject& object, const std::string& name) {
    if (const ComponentType* type = ComponentRegistry::Current().Find(name))
        for (const auto& owned : object.Components())
            if (Component& component = *owned; typeid(component) == type->Type())
                return &component;
    return nullptr;
}

/// What can follow in a path.
std::vector<std::string> NamesBelow(const SceneObject& object, const std::vector<Export>* exports) {
    std::vector<std::string> names;
    // For an instance the exports stand in for the children, since its inside is closed to paths.
    if (exports)
        names = NamesOf(*exports);
    else
        for (const auto& child : object.Children())
            names.push_back(child->Name());
    for (const auto& component : object.Components())
        names.emplace_back(ComponentRegistry::Current().NameOf(*component));
    return names;
}

/// The statement as it would be written for the field itself: "style.size" is "size" in the group "style".
Statement ForField(const Statement& property, std::string_view field) {
    // Each dot adds one group: for "a.b.c" the result is a property "a" whose group holds "b",
    // whose group holds "c" with the value. All of them keep the line of the property, so that
    // faults point there.
    Statement statement = property;
    const size_t dot = field.find('.');
    statement.name = field.substr(0, dot);
    if (dot != std::string_view::npos)
        statement.value = {Value::Shape::Group, property.line, {}, {}, {ForField(property, field.substr(dot + 1))}};
    return statement;
}

} // namespace

// Goes by positions and not by pointers, so that one export serves every copy. This holds only as
// long as a copy keeps the inherited children and components in the order of the template; a
// component position out of range throws.
EngineObject& Export::PartOf(SceneObject& root) const {
    SceneObject* object = &root;
    for (const size_t child : children)
        object = &object->Child(child);
    return component ? static_cast<EngineObject&>(*object->Components().at(*component)) : *object;
}

ObjectBuilder::ObjectBuilder(SceneObject& container, Roots roots, Faults& faults)
    : PathScope(faults), _container(container), _roots(roots) {}

std::vector<Export> ObjectBuilder::Build(const std::vector<Statement>& file) {
    for (const Statement& statement : file) {
        if (statement.kind == Statement::Kind::Object || statement.kind == Statement::Kind::Use)
            Create(statement, _container);
        else if (statement.kind != Statement::Kind::Export)
            faults.Add(statement.line, "'" + std::string(statement.name) + "' must stand in an object");
        // Checked after each statement, so that a second root is reported at its own line.
        if (_roots == Roots::One && _container.ChildCount() > 1)
            faults.Add(statement.line, "a template has one root object");
    }
    std::vector<Export> exports;
    // Exports need a loop of their own: they stand above the root object in the file, but their
    // paths can be followed only once the objects exist. They must also be known before filling,
    // which asks IsExported whether an empty required field is excused.
    for (const Statement& statement : file)
        if (statement.kind == Statement::Kind::Export)
            faults.Collect(statement.line, [&] { exports.push_back(ResolveExport(statement)); });
    // The file's own exports are complete by now, so they win over inherited ones of the same
    // name.
    InheritExports(exports);
    // Components come before instances: FillInstance checks which required fields are still empty,
    // and a component body inside the use may have filled them. For the same reason an exported
    // property wins when both set one field.
    std::for_each(_parts.begin(), _parts.end(), [this](const auto& part) { FillComponent(part); });
    std::for_each(_instances.begin(), _instances.end(), [this](const auto& instance) { FillInstance(instance); });
    return exports;
}

/// A template whose root is a use is a variant: it exports what the used one does, unless it has taken the name.
void ObjectBuilder::InheritExports(std::vector<Export>& exports) {
    const Instance* base =
        _roots == Roots::One && _container.ChildCount() > 0 ? InstanceAt(_container.Child(0)) : nullptr;
    if (!base)
        return;
    for (const Export& exported : base->source->Exports()) {
        if (FindNamed(exports, exported.name))
            continue;
        // The positions can be taken over unchanged, because the root of the variant is itself the
        // copy of the used root. The entry in `_exported` passes the duty to set a required field
        // on to whoever uses the variant.
        exports.push_back(exported);
        _exported.push_back({&exported.PartOf(*base->object), exported.field});
    }
}

// --- Creation --------------------------------------------------------------------------------------------------------

SceneObject* ObjectBuilder::Create(const Statement& statement, SceneObject& parent) {
    if (statement.kind == Statement::Kind::Use)
        return CreateInstance(statement, parent);
    SceneObject& object = SceneObject::Create(std::string(statement.name), &parent);
    CreateContent(object, statement);
    return &object;
}

SceneObject* ObjectBuilder::CreateInstance(const Statement& statement, SceneObject& parent) {
    const std::string path(statement.source);
    const auto source = Resources::Load<Template>(path);
    // A template still being read has come back to itself, directly or through others: if A uses B
    // and B uses A, copying A now would take a half-made object.
    if (!source || source->IsBeingRead()) {
        faults.Add(statement.line, source ? "the template '" + path + "' would be a part of itself"
                                          : "there is no template '" + path + "'" +
                                                NearestOf(path, AssetKind::Of(typeid(Template)).Paths()));
        return nullptr;
    }
    auto copy = source->Root().CloneDetached();
    copy->SetName(std::string(statement.name));
    SceneObject& object = parent.AddChild(std::move(copy));
    // Noted before Extend runs, which works on this entry. The shared pointer kept here also keeps
    // the template's exports alive while they are being used.
    _instances.push_back({&object, source, &statement, {}});
    ObjectProperties::Apply(object, statement.body, *this);
    Extend(_instances.size() - 1);
    return &object;
}

/// Gives a copy the components and children that stand in its use. `_instances` grows meanwhile, hence the index.
void ObjectBuilder::Extend(size_t instance) {
    SceneObject& object = *_instances[instance].object;
    // These pointers lead into the template and not into `_instances`, so they stay valid when
    // nested uses make the vector grow.
    const Export* content = FindNamed(_instances[instance].source->Exports(), kContent);
    // Children go to the "content" export only if it names a whole object. If it names a field or
    // a component, or is absent, they go directly below the copy.
    SceneObject* place = content && content->field.empty() ? As<SceneObject>(&content->PartOf(object)) : nullptr;
    const size_t inheritedCount = object.Components().size();
    // Properties are passed over here; FillInstance sets the exported ones once everything exists.
    for (const Statement& part : _instances[instance].statement->body) {
        if (part.kind == Statement::Kind::Object || part.kind == Statement::Kind::Use) {
            if (SceneObject* child = Create(part, place ? *place : object))
                _instances[instance].added.push_back(child);
        } else if (part.kind == Statement::Kind::Component) {
            Component* known = ComponentNamed(object, std::string(part.name));
            // Only a component that came with the template is changed. With 2 inherited ones,
            // positions 0 and 1 are changed, while a match at 2 or above was added by this use, so
            // the statement makes another.
            if (known && IndexOf(*known) < inheritedCount)
                _parts.push_back({known, &part, true});
            else
                CreateComponent(object, part);
        } else if (part.kind == Statement::Kind::Export) {
            faults.Add(part.line, "an export stands at the top of the file, before the root object");
        }
    }
}

void ObjectBuilder::CreateContent(SceneObject& object, const Statement& statement) {
    // The object's own properties are set right away, whereas the bodies of its components wait in
    // `_parts`. A property that isn't an object's own is reported in the loop below.
    ObjectProperties::Apply(object, statement.body, *this);
    for (const Statement& part : statement.body) {
        const std::string name(part.name);
        if (part.kind == Statement::Kind::Object || part.kind == Statement::Kind::Use)
            Create(part, object);
        else if (part.kind == Statement::Kind::Component)
            CreateComponent(object, part);
        else if (part.kind == Statement::Kind::Export)
            faults.Add(part.line, "an export stands at the top of the file, before the root object");
        else if (!ObjectProperties::IsOne(part.name))
            faults.Add(part.line, "an object has no '" + name + "'" + NearestOf(name, ObjectProperties::Names()));
    }
}

// Only adds the component and notes its body for FillComponent. An unknown name leaves nothing
// behind, so its body isn't looked at and brings no further faults.
void ObjectBuilder::CreateComponent(SceneObject& object, const Statement& statement) {
    const std::string name(statement.name);
    if (const ComponentType* type = ComponentRegistry::Current().Find(name)) {
        _parts.push_back({&object.Add(*type), &statement, false});
        return;
    }
    const std::string hint = DidYouMean(name, ComponentRegistry::Current().Names());
    faults.Add(statement.line,
               "there is no component '" + name + "'" + (hint.empty() ? ": no module registers it" : hint));
}

// --- Content ---------------------------------------------------------------------------------------------------------

void ObjectBuilder::FillComponent(const Part& part) {
    const std::string name(part.statement->name);
    FieldFiller filler(part.statement->body, *this);
    Visit(*part.component, filler);
    filler.ReportUnknown(name);
    // For an inherited component the required fields are left to FillInstance, which checks those
    // that the template exports.
    if (part.isInherited)
        return;
    // An exported field may stay empty, as the one who uses the template has to set it. The names
    // must agree in full: exporting "style.size" doesn't excuse an empty required "style".
    for (const std::string& field : filler.Missing())
        if (!IsExported(*part.component, field))
            faults.Add(part.statement->line, name + " needs '" + field + "'");
}

void ObjectBuilder::FillInstance(const Instance& instance) {
    const auto& exports = instance.source->Exports();
    for (const Statement& property : instance.statement->body) {
        const std::string name(property.name);
        if (property.kind != Statement::Kind::Property)
            continue;
        if (const Export* exported = FindNamed(exports, name)) {
            EngineObject& part = exported->PartOf(*instance.object);
            // An export without a field stands for the object or component itself, so there is no
            // value to write.
            if (exported->field.empty())
                faults.Add(property.line, "'" + name + "' is for references and can't be set");
            else if (auto* component = As<Component>(&part))
                SetField(*component, exported->field, property);
            else
                ObjectProperties::Apply(*As<SceneObject>(&part), {ForField(property, exported->field)}, *this);
        } else if (!ObjectProperties::IsFree(name)) {
            faults.Add(property.line, "'" + std::string(instance.statement->source) + "' exports no '" + name + "'" +
                                          NearestOf(name, NamesOf(exports)));
        }
    }
    // Checked after all properties of the use are set. An empty required field is a fault of the
    // use unless this file exports it in turn.
    for (const Export& exported : exports) {
        EngineObject& part = exported.PartOf(*instance.object);
        // Lists the fields anew for each export, because isEmpty is a snapshot from the moment of
        // the visit.
        const Members members(part);
        const auto* field = FindNamed(members.fields, exported.field);
        if (field && field->use == FieldUse::Required && field->isEmpty && !IsExported(part, field->name))
            faults.Add(instance.statement->line,
                       "'" + std::string(instance.statement->name) + "' needs '" + exported.name + "'");
    }
}

void ObjectBuilder::SetField(Component& component, std::string_view field, const Statement& property) {
    // The filler keeps a reference to this list, so it must outlive the filler. Missing is not
    // asked, since a single property says nothing about the other fields.
    const std::vector<Statement> properties{ForField(property, field)};
    FieldFiller filler(properties, *this);
    Visit(component, filler);
    filler.ReportUnknown("'" + std::string(property.name) + "'");
}

// --- Paths -----------------------------------------------------------------------------------------------------------

const ObjectBuilder::Instance* ObjectBuilder::InstanceAt(const SceneObject& object) const {
    // Matches only the root object of a copy; the objects inside it give null.
    const auto found = std::find_if(_instances.begin(), _instances.end(),
                                    [&](const Instance& instance) { return instance.object == &object; });
    return found == _instances.end() ? nullptr : &*found;
}

/// A path goes down by "/" from child to child and ends at an object, at one of its components, or, in an instance,
/// at what its template exports or this file has added. The inside of an instance is closed otherwise.
PathScope::Target ObjectBuilder::Find(std::string_view path, PathKind kind) {
    if (_container.ChildCount() == 0)
        throw FormatException("there is no object yet");
    // With one root, a path begins below that object and doesn't name it. With many, it begins at
    // the container, so the first name is that of a root object.
    SceneObject* object = _roots == Roots::One ? &_container.Child(0) : &_container;
    const auto fail = [&](const std::string& name) {
        const Instance* instance = InstanceAt(*object);
        throw FormatException("'" + std::string(path) + "' leads nowhere: '" + object->Name() + "' has no '" + name +
                              "'" +
                              NearestOf(name, NamesBelow(*object, instance ? &instance->source->Exports() : nullptr)));
    };
    // Whoever wants a part can't be given a member of it, so for PathKind::Part anything left
    // behind the name is an error.
    const auto at = [&](EngineObject& part, std::string_view member) {
        if (kind == PathKind::Part && !member.empty())
            fail(std::string(member));
        return Target{&part, member};
    };

    std::string_view rest = path;
    // `separator` is the character before the current name. In "Panel/Title.Label.color", Panel
    // and Title are found as children, Label follows a dot and is found as a component of Title,
    // and "color" is returned as the member.
    for (char separator = '/'; !rest.empty();) {
        const size_t end = std::min(rest.find_first_of("/."), rest.size());
        const std::string name(rest.substr(0, end));
        const std::string_view behind = rest.substr(std::min(end + 1, rest.size()));
        const Instance* instance = InstanceAt(*object);
        // Behind a dot no child is meant. In an instance only the children added by this file can
        // be entered, and they come before an export of the same name.
        SceneObject* child = separator == '.' ? nullptr
                             : instance       ? ObjectNamed(instance->added, name)
                                              : ObjectNamed(object->Children(), name);
        if (const Export* exported = instance && !child ? FindNamed(instance->source->Exports(), name) : nullptr) {
            // An exported field is a value inside a part, so a reference can't lead to it.
            if (kind == PathKind::Part && !exported->field.empty())
                throw FormatException("'" + std::string(path) + "' is a value that can only be set");
            return at(exported->PartOf(*object), exported->field.empty() ? behind : std::string_view(exported->field));
        }
        // A child wins over a component of the same name. Behind a dot, a name that is no
        // component is taken as a member of the object itself.
        if (child)
            object = child;
        else if (Component* component = ComponentNamed(*object, name))
            return at(*component, behind);
        else if (separator == '.')
            return at(*object, rest);
        else if (_roots == Roots::Many || rest.data() != path.data() || name != "root") // "root" stays where it is
            fail(name);
        // At the end of the path `behind` is empty and the loop stops, whatever the separator.
        separator = end < rest.size() ? rest[end] : '/';
        rest = behind;
    }
    // Reached when the last name was an object, and also for an empty path, which gives the
    // starting point.
    return {object, {}};
}

bool ObjectBuilder::IsExported(const EngineObject& part, std::string_view field) const {
    return std::any_of(_exported.begin(), _exported.end(),
                       [&](const ExportedField& other) { return other.part == &part && other.field == field; });
}

Export ObjectBuilder::ResolveExport(const Statement& statement) {
    // The path may end in a member here, and that member becomes the exported field. Without one
    // the export stands for the whole part.
    const Target target = Find(statement.source, PathKind::WithMember);
    auto* component = As<Component>(target.part);
    const SceneObject* object = component ? &component->Object() : As<SceneObject>(target.part);
    Export result{std::string(statement.name), {}, {}, std::string(target.member)};
    // CreateInstance applies these names to the copy itself, so an export called the same would be
    // set twice over by one property.
    if (ObjectProperties::IsOne(result.name))
        throw FormatException("'" + result.name + "' can be set on every copy anyway: choose another name");

    // Only the name before the first dot is looked up: "style.size" is checked as "style".
    const std::string field = result.field.substr(0, result.field.find('.'));
    const auto known = component ? NamesOf(Members(*component).fields) : ObjectProperties::Names();
    // "enabled" is let through separately, because Visit adds it and Members doesn't list it.
    if (!field.empty() && field != "enabled" && std::find(known.begin(), known.end(), field) == known.end())
        throw FormatException("there is no '" + field + "' to export" + NearestOf(field, known));

    if (component)
        result.component = IndexOf(*component);
    // Climbs to the root and puts each position in front, so the list reads downwards: child 0 of
    // the root's child 2 gives {2, 0}. The root itself gives an empty list.
    for (; object->Parent() != &_container; object = object->Parent())
        result.children.insert(result.children.begin(), object->SiblingIndex());
    // From here on IsExported excuses this field when it is required and empty.
    _exported.push_back({target.part, result.field});
    return result;
}

} // namespace Engine
