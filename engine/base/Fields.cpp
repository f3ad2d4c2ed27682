/*
 * Copies the saved fields of one object to another and calls listed operations by name, both by
 * sending small visitors through VisitFields. A copy takes two walks: the first notes the address
 * and type of each field of the original, the second fills the fields of the copy from those
 * notes. Fields are paired by position alone, so both walks must list the same types in the same
 * order.
 */
#include "engine/base/Fields.h"

#include <charconv>

namespace Engine {
namespace {

struct FoundField {
    void* value;
    const FieldType* type;
};

/// Lists the places of an object's fields.
class FieldList : public FieldVisitor {
public:
    explicit FieldList(std::vector<FoundField>& fields) : _fields(fields) {}

protected:
    void VisitField(std::string_view, void* value, const FieldType& type, FieldUse) override {
        _fields.push_back({value, &type});
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    std::vector<FoundField>& _fields;
};

/// Fills the fields it meets from those of the original, which come in the same order.
class FieldCopier : public FieldVisitor {
public:
    FieldCopier(const FoundField* from, const CloneMap& map) : _from(from), _map(map) {}

protected:
    void VisitField(std::string_view, void* value, const FieldType& type, FieldUse) override {
        type.copy(value, (_from++)->value, _map);
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

private:
    const FoundField* _from;
    const CloneMap& _map;
};

class OperationFinder : public FieldVisitor {
public:
    explicit OperationFinder(std::string_view name) : _name(name) {}

    EngineObject* owner = nullptr;
    const OperationType* operation = nullptr;

protected:
    void VisitField(std::string_view, void*, const FieldType&, FieldUse) override {}
    void VisitOperation(std::string_view name, EngineObject* of, const OperationType& found) override {
        // The first match wins: a class that lists its own operations before calling its base's
        // VisitFields hides those of the same name there.
        if (operation || name != _name)
            return;
        owner = of;
        // The pointer stays good after the walk, since Operation keeps each type in a static.
        operation = &found;
    }

private:
    std::string_view _name;
};

template <class From, class To>
void CopyInOrder(const From& visitOriginal, const To& visitCopy, const CloneMap& map) {
    std::vector<FoundField> fields;
    fields.reserve(16);
    FieldList list(fields);
    visitOriginal(list);
    // Taken only after the first walk, because a list that outgrows its reserve moves its items.
    FieldCopier copier(fields.data(), map);
    visitCopy(copier);
}

} // namespace

void Detail::GroupCopy::CopyGroup(const std::function<void(FieldVisitor&)>& from,
                                  const std::function<void(FieldVisitor&)>& to) {
    CopyInOrder(from, to, _map);
}

// Goes through text: 0.1f is written as "0.1" and read back as a double, where a plain cast would
// give 0.10000000149.
double Detail::ShortestDouble(float value) {
    char digits[32];
    const char* end = std::to_chars(digits, digits + sizeof digits, value).ptr;
    double result = value;
    std::from_chars(digits, end, result);
    return result;
}

void CopyFields(EngineObject& to, const EngineObject& from, const CloneMap& map) {
    CopyInOrder([&](FieldVisitor& visitor) { const_cast<EngineObject&>(from).VisitFields(visitor); },
                [&](FieldVisitor& visitor) { to.VisitFields(visitor); }, map);
}

bool CallOperation(EngineObject& target, std::string_view name, const std::string& argument) {
    OperationFinder finder(name);
    target.VisitFields(finder);
    if (!finder.operation)
        return false;
    finder.operation->call(finder.owner, argument);
    return true;
}

template <>
double ParseArgument<double>(const std::string& text) {
    double value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text must be the number: "12x" stops before the x, and an empty text or a leading
    // space gives an error.
    if (error != std::errc() || end != text.data() + text.size())
        throw FormatException("'" + text + "' is no number");
    return value;
}

} // namespace Engine
