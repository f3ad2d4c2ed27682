#pragma once

// Makes the objects of a template or scene file. First everything is created, then the fields are filled, so that a
// reference may lead to what stands further down.

#include "engine/assets/language/ValueReader.h"
#include "engine/scene/SceneObject.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Template;

/// What a template lets its instances set, or refer to when no field is named.
struct Export {
    std::string name;
    std::vector<size_t> children; // the way down from the root
    std::optional<size_t> component;
    std::string field;

    /// The exported object or component in a copy of the template.
    EngineObject& PartOf(SceneObject& root) const;
};

class ObjectBuilder : private PathScope {
public:
    enum class Roots { One, Many };

    /// The file's root objects become children of `container`. With one root, paths start there.
    ObjectBuilder(SceneObject& container, Roots roots, Faults& faults);

    std::vector<Export> Build(const std::vector<Statement>& file);

private:
    struct Instance {
        SceneObject* object;
        std::shared_ptr<Template> source;
        const Statement* statement;
        std::vector<SceneObject*> added; // the children that this file gives it
    };
    struct Part {
        Component* component;
        const Statement* statement;
        bool isInherited; // a template has made it, and this file changes it
    };
    struct ExportedField {
        EngineObject* part;
        std::string field;
    };

    SceneObject* Create(const Statement& statement, SceneObject& parent);
    SceneObject* CreateInstance(const Statement& statement, SceneObject& parent);
    void CreateContent(SceneObject& object, const Statement& statement);
    void CreateComponent(SceneObject& object, const Statement& statement);
    void Extend(size_t instance);

    Export ResolveExport(const Statement& statement);
    void InheritExports(std::vector<Export>& exports);
    void FillInstance(const Instance& instance);
    void FillComponent(const Part& part);
    void SetField(Component& component, std::string_view field, const Statement& property);
    bool IsExported(const EngineObject& part, std::string_view field) const;

    Target Find(std::string_view path, PathKind kind) override;
    const Instance* InstanceAt(const SceneObject& object) const;

    SceneObject& _container;
    Roots _roots;
    std::vector<Instance> _instances;
    std::vector<Part> _parts;
    std::vector<ExportedField> _exported;
};

} // namespace Engine
