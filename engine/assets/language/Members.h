#pragma once

// The fields and operations that an object, component or data asset lists, for those who look them up by name.

#include "engine/base/Fields.h"

#include <iterator>
#include <string>
#include <string_view>
#include <vector>

namespace Engine {

class Members : public FieldVisitor {
public:
    explicit Members(EngineObject& owner) { owner.VisitFields(*this); }

    struct FieldInfo {
        std::string name;
        FieldUse use;
        bool isEmpty;
    };
    std::vector<FieldInfo> fields;

    struct OperationInfo {
        std::string name;
        const OperationType* type;
    };
    std::vector<OperationInfo> operations;

protected:
    void VisitField(std::string_view name, void* value, const FieldType& type, FieldUse use) override {
        fields.push_back({std::string(name), use, type.isEmpty(value)});
    }
    void VisitOperation(std::string_view name, EngineObject*, const OperationType& type) override {
        operations.push_back({std::string(name), &type});
    }
};

/// The element called `name`; none when there is none.
template <class List>
auto* FindNamed(List& list, std::string_view name) {
    for (auto& element : list)
        if (element.name == name)
            return &element;
    return static_cast<decltype(std::data(list))>(nullptr);
}

template <class List>
std::vector<std::string> NamesOf(const List& list) {
    std::vector<std::string> names;
    for (const auto& element : list)
        names.emplace_back(element.name);
    return names;
}

} // namespace Engine
