/*
 * Builds data assets from parsed statements: MakeEmpty picks the class by name, then Fill lets the
 * asset's VisitFields pull its values out of a FieldFiller. ParseDataAsset does this for a whole
 * file and logs the collected faults, while MakeDataAsset serves assets written in place and
 * leaves the faults to its caller.
 */
#include "engine/assets/language/DataAssetReader.h"

#include "engine/assets/DataAssets.h"
#include "engine/assets/language/FieldFiller.h"

#include <map>

namespace Engine {
namespace {

/// Data assets name no objects; they outlive every scene.
class NoObjects : public PathScope {
public:
    using PathScope::PathScope;

    Target Find(std::string_view, PathKind) override {
        throw FormatException("a data asset can only refer to a template: template \"popups/offer\"");
    }
};

std::shared_ptr<DataAsset> MakeEmpty(std::string_view className) {
    const auto& registry = DataAssetRegistry::Current();
    if (auto asset = registry.Make(className))
        return asset;
    const std::string name(className);
    throw FormatException("there is no data asset class '" + name + "'" + NearestOf(name, registry.Names()));
}

void Fill(DataAsset& asset, std::string_view className, const std::vector<Statement>& fields, int line,
          Faults& faults) {
    NoObjects scope(faults);
    FieldFiller filler(fields, scope);
    asset.VisitFields(filler);
    filler.ReportUnknown(std::string(className));
    // Missing fields have no line of their own, so they are reported at the line passed in for the
    // asset.
    for (const std::string& name : filler.Missing())
        faults.Add(line, std::string(className) + " needs '" + name + "'");
    // Comes last, when the fields have their values; it runs even if faults were collected on the
    // way.
    asset.AfterRead();
}

} // namespace

std::shared_ptr<DataAsset> MakeDataAsset(std::string_view className, const std::vector<Statement>& fields, int line,
                                         Faults& faults) {
    auto asset = MakeEmpty(className);
    Fill(*asset, className, fields, line, faults);
    return asset;
}

std::shared_ptr<Asset> ParseDataAsset(const std::string& path, const std::string& text) {
    // Assets may refer to each other in a circle: one that is being read is found here.
    static auto& underway = *new std::map<std::string, std::shared_ptr<DataAsset>>;
    if (const auto found = underway.find(path); found != underway.end())
        return found->second;

    Faults faults(path + ".asset");
    std::shared_ptr<DataAsset> asset;
    const auto file = ParseSyntax(text, faults);
    // An empty file, two classes or a single statement of another kind end here, and the result is
    // null.
    if (file.size() != 1 || file[0].kind != Statement::Kind::Component) {
        faults.Add(1, "the file of a data asset holds one class with its fields: ClassName { ... }");
    } else {
        faults.Collect(file[0].line, [&] {
            asset = MakeEmpty(file[0].name);
            // Must come before Fill: a field that leads back to this path then gets this same,
            // partly filled object instead of starting an endless recursion.
            underway.emplace(path, asset);
            Fill(*asset, file[0].name, file[0].body, file[0].line, faults);
        });
        // Outside the collected block, so the entry goes even when Fill raises an error. Erasing
        // does nothing if MakeEmpty failed before the entry was made.
        underway.erase(path);
    }
    faults.Log();
    return asset;
}

} // namespace Engine
