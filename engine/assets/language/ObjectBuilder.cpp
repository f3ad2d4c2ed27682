#include "engine/assets/language/ObjectBuilder.h"

#include "engine/assets/AssetKinds.h"
#include "engine/assets/Template.h"
#include "engine/assets/language/FieldFiller.h"
#include "engine/assets/language/Members.h"
#include "engine/assets/language/ObjectProperties.h"

#include <algorithm>

namespace Engine {
namespace {

using Kind = Statement::Kind;

/// The saved fields of a component, its own switch first.
void Visit(Component& component, FieldVisitor& fields) {
    bool isEnabled = component.IsEnabled();
    fields.Field("enabled", isEnabled);
    component.VisitFields(fields);
    component.SetEnabled(isEnabled);
}

SceneObject* ChildNamed(const SceneObject& object, std::string_view name) {
    for (const auto& child : object.Children())
        if (child->Name() == name)
            return child.get();
    return nullptr;
}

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
    Statement statement = property;
    const size_t dot = field.find('.');
    statement.name = field.substr(0, dot);
    if (dot != std::string_view::npos)
        statement.value = {Value::Shape::Group, property.line, {}, {}, {ForField(property, field.substr(dot + 1))}};
    return statement;
}

} // namespace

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
        if (statement.kind == Kind::Object || statement.kind == Kind::Use)
            Create(statement, _container);
        else if (statement.kind != Kind::Export)
            faults.Add(statement.line, "'" + std::string(statement.name) + "' must stand in an object");
        if (_roots == Roots::One && _container.ChildCount() > 1)
            faults.Add(statement.line, "a template has one root object");
    }
    std::vector<Export> exports;
    for (const Statement& statement : file)
        if (statement.kind == Kind::Export)
            faults.Collect(statement.line, [&] { exports.push_back(ResolveExport(statement)); });
    std::for_each(_instances.begin(), _instances.end(), [this](const auto& instance) { FillInstance(instance); });
    std::for_each(_parts.begin(), _parts.end(), [this](const auto& part) { FillComponent(part); });
    return exports;
}

// --- Creation --------------------------------------------------------------------------------------------------------

void ObjectBuilder::Create(const Statement& statement, SceneObject& parent) {
    if (statement.kind == Kind::Use)
        CreateInstance(statement, parent);
    else
        CreateContent(SceneObject::Create(std::string(statement.name), &parent), statement);
}

void ObjectBuilder::CreateInstance(const Statement& statement, SceneObject& parent) {
    const std::string path(statement.source);
    const auto source = Resources::Load<Template>(path);
    if (!source)
        return faults.Add(statement.line, "there is no template '" + path + "'" +
                                              NearestOf(path, AssetKind::Of(typeid(Template)).Paths()));
    if (source->IsBeingRead())
        return faults.Add(statement.line, "the template '" + path + "' would be a part of itself");
    auto copy = source->Root().CloneDetached();
    copy->SetName(std::string(statement.name));
    SceneObject& object = parent.AddChild(std::move(copy));
    _instances.push_back({&object, source, &statement});
    ObjectProperties::Apply(object, statement.body, *this);
}

void ObjectBuilder::CreateContent(SceneObject& object, const Statement& statement) {
    ObjectProperties::Apply(object, statement.body, *this);
    for (const Statement& part : statement.body) {
        const std::string name(part.name);
        if (part.kind == Kind::Object || part.kind == Kind::Use)
            Create(part, object);
        else if (part.kind == Kind::Component)
            CreateComponent(object, part);
        else if (part.kind == Kind::Export)
            faults.Add(part.line, "an export stands at the top of the file, before the root object");
        else if (!ObjectProperties::IsOne(part.name))
            faults.Add(part.line, "an object has no '" + name + "'" + NearestOf(name, ObjectProperties::Names()));
    }
}

void ObjectBuilder::CreateComponent(SceneObject& object, const Statement& statement) {
    const std::string name(statement.name);
    if (const ComponentType* type = ComponentRegistry::Current().Find(name)) {
        _parts.push_back({&object.Add(*type), &statement});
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
    for (const std::string& field : filler.Missing())
        if (!IsExported(*part.component, field))
            faults.Add(part.statement->line, name + " needs '" + field + "'");
}

void ObjectBuilder::FillInstance(const Instance& instance) {
    const auto& exports = instance.source->Exports();
    for (const Statement& property : instance.statement->body) {
        const std::string name(property.name);
        if (property.kind != Kind::Property) {
            faults.Add(property.line, "only values can stand in a use: '" + name + "' is none");
        } else if (const Export* exported = FindNamed(exports, name)) {
            EngineObject& part = exported->PartOf(*instance.object);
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
    for (const Export& exported : exports) {
        EngineObject& part = exported.PartOf(*instance.object);
        const Members members(part);
        const auto* field = FindNamed(members.fields, exported.field);
        if (field && field->use == FieldUse::Required && field->isEmpty && !IsExported(part, field->name))
            faults.Add(instance.statement->line,
                       "'" + std::string(instance.statement->name) + "' needs '" + exported.name + "'");
    }
}

void ObjectBuilder::SetField(Component& component, std::string_view field, const Statement& property) {
    const std::vector<Statement> properties{ForField(property, field)};
    FieldFiller filler(properties, *this);
    Visit(component, filler);
    filler.ReportUnknown("'" + std::string(property.name) + "'");
}

// --- Paths -----------------------------------------------------------------------------------------------------------

const ObjectBuilder::Instance* ObjectBuilder::InstanceAt(const SceneObject& object) const {
    const auto found = std::find_if(_instances.begin(), _instances.end(),
                                    [&](const Instance& instance) { return instance.object == &object; });
    return found == _instances.end() ? nullptr : &*found;
}

/// A path goes down by "/" from child to child and ends at an object, at one of its components, or, in an instance,
/// at what its template exports. The inside of an instance is closed otherwise.
PathScope::Target ObjectBuilder::Find(std::string_view path, PathKind kind) {
    if (_container.ChildCount() == 0)
        throw FormatException("there is no object yet");
    SceneObject* object = _roots == Roots::One ? &_container.Child(0) : &_container;
    const auto fail = [&](const std::string& name) {
        const Instance* instance = InstanceAt(*object);
        throw FormatException("'" + std::string(path) + "' leads nowhere: '" + object->Name() + "' has no '" + name +
                              "'" +
                              NearestOf(name, NamesBelow(*object, instance ? &instance->source->Exports() : nullptr)));
    };
    const auto at = [&](EngineObject& part, std::string_view member) {
        if (kind == PathKind::Part && !member.empty())
            fail(std::string(member));
        return Target{&part, member};
    };

    std::string_view rest = path;
    for (char separator = '/'; !rest.empty();) {
        const size_t end = std::min(rest.find_first_of("/."), rest.size());
        const std::string name(rest.substr(0, end));
        const std::string_view behind = rest.substr(std::min(end + 1, rest.size()));
        const Instance* instance = InstanceAt(*object);
        if (const Export* exported = instance ? FindNamed(instance->source->Exports(), name) : nullptr) {
            if (kind == PathKind::Part && !exported->field.empty())
                throw FormatException("'" + std::string(path) + "' is a value that can only be set");
            return at(exported->PartOf(*object), exported->field.empty() ? behind : std::string_view(exported->field));
        }
        if (SceneObject* child = instance || separator == '.' ? nullptr : ChildNamed(*object, name))
            object = child;
        else if (Component* component = ComponentNamed(*object, name))
            return at(*component, behind);
        else if (separator == '.')
            return at(*object, rest);
        else if (_roots == Roots::Many || rest.data() != path.data() || name != "root") // "root" stays where it is
            fail(name);
        separator = end < rest.size() ? rest[end] : '/';
        rest = behind;
    }
    return {object, {}};
}

bool ObjectBuilder::IsExported(const EngineObject& part, std::string_view field) const {
    return std::any_of(_exported.begin(), _exported.end(),
                       [&](const ExportedField& other) { return other.part == &part && other.field == field; });
}

Export ObjectBuilder::ResolveExport(const Statement& statement) {
    const Target target = Find(statement.source, PathKind::WithMember);
    auto* component = As<Component>(target.part);
    const SceneObject* object = component ? &component->Object() : As<SceneObject>(target.part);
    Export result{std::string(statement.name), {}, {}, std::string(target.member)};
    if (ObjectProperties::IsOne(result.name))
        throw FormatException("'" + result.name + "' can be set on every copy anyway: choose another name");

    const std::string field = result.field.substr(0, result.field.find('.'));
    const auto known = component ? NamesOf(Members(*component).fields) : ObjectProperties::Names();
    if (!field.empty() && field != "enabled" && std::find(known.begin(), known.end(), field) == known.end())
        throw FormatException("there is no '" + field + "' to export" + NearestOf(field, known));

    if (component) {
        const auto& all = object->Components();
        const auto found =
            std::find_if(all.begin(), all.end(), [&](const auto& own) { return own.get() == component; });
        result.component = static_cast<size_t>(found - all.begin());
    }
    for (; object->Parent() != &_container; object = object->Parent())
        result.children.insert(result.children.begin(), object->SiblingIndex());
    _exported.push_back({target.part, result.field});
    return result;
}

} // namespace Engine
