/*
 * Looks inside a field whose class is unknown by letting its type write the value into a writer
 * that throws plain values away. A group shows its fields to the visitor, and an asset is handed
 * back to the caller.
 */
#include "framework/config/objects/FieldWalk.h"

namespace Brindle::GameData {
namespace {

class Look : public FieldWriter {
public:
    explicit Look(FieldVisitor& visitor) : _visitor(visitor) {}

    std::shared_ptr<Asset> Found;

    void WriteBool(bool) override {}
    void WriteInteger(std::int64_t) override {}
    void WriteNumber(double) override {}
    void WriteText(std::string_view) override {}
    void WriteEnum(std::int64_t, std::string_view) override {}
    void WriteNumbers(const float*, size_t) override {}
    void WriteColor(const Color&) override {}
    void WriteReference(EngineObject*) override {}
    void WriteAsset(const std::shared_ptr<Asset>& asset) override { Found = asset; }
    void WriteBinding(const Binding&) override {}
    // Elements aren't visited, so what lies inside a list stays unseen.
    void WriteList(size_t, const std::function<void(size_t, FieldWriter&)>&) override {}
    void WriteGroup(const std::function<void(FieldVisitor&)>& visitFields) override { visitFields(_visitor); }

private:
    FieldVisitor& _visitor;
};

} // namespace

// An asset's own fields aren't shown: whoever wants them goes on from the pointer returned.
std::shared_ptr<Asset> LookAt(const void* value, const FieldType& type, FieldVisitor& visitor) {
    Look look(visitor);
    type.write(value, look);
    return look.Found;
}

} // namespace Brindle::GameData
