#pragma once

// Gives the fields of components and data assets what a file says.

#include "engine/assets/language/Syntax.h"
#include "engine/base/Fields.h"

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace Engine {

/// Where a path in a file can lead.
class PathScope {
public:
    explicit PathScope(Faults& faults) : faults(faults) {}
    virtual ~PathScope() = default;

    struct Target {
        EngineObject* part = nullptr; // an object or a component
        std::string_view member;      // a field or an operation
    };
    /// What stands at the path; an error when that leads nowhere. Only `WithMember` may a member follow the part.
    enum class PathKind { Part, WithMember };
    virtual Target Find(std::string_view path, PathKind kind) = 0;

    Faults& faults;
};

/// The object itself or its first component that `accepts` takes; none when there is none.
EngineObject* AcceptedPart(EngineObject& part, bool (*accepts)(EngineObject*));

class ValueReader : public FieldReader {
public:
    ValueReader(const Value& value, PathScope& scope);

    bool ReadBool() override;
    std::int64_t ReadInteger() override;
    double ReadNumber() override;
    std::string ReadText() override;
    std::int64_t ReadEnum(std::span<const EnumEntry<std::int64_t>> members) override;
    void ReadNumbers(float* numbers, size_t count) override;
    Color ReadColor() override;
    EngineObject* ReadReference(const std::type_info& type, bool (*accepts)(EngineObject*)) override;
    std::shared_ptr<Asset> ReadAsset(const std::type_info& type) override;
    Binding ReadBinding() override;
    void ReadList(const std::function<void(FieldReader&)>& item) override;
    void ReadGroup(const std::function<void(FieldVisitor&)>& visitFields) override;
    [[noreturn]] void Fail(const std::string& message) override;

    /// How many words, texts and colours stand there; 0 for lists and groups.
    size_t PartCount() const { return IsPlain() ? _value.parts.size() : 0; }
    /// The value's only word; empty when it is something else.
    std::string_view Word() const;

private:
    bool IsPlain() const { return _value.shape == Value::Shape::Plain; }
    bool IsNone() const { return Word() == "none"; }
    const Token& OnlyPart(Token::Kind kind, const char* what);
    double NumberAt(size_t index);
    std::string AssetPath();
    std::shared_ptr<Asset> LoadAsset(const std::type_info& type, const std::string& path);
    Asset& KeptAsset(const std::type_info& type, const std::string& path);
    std::pair<EngineObject*, const OperationType*> FindOperation(EngineObject& part, const std::string& name);

    std::optional<Value> _expanded; // when the value names others
    const Value& _value;
    PathScope& _scope;
};

} // namespace Engine
