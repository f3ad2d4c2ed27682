/*
 * Checks that a dictionary saved as two parallel lists, one of keys and one of values, can be
 * rebuilt even when the lists do not match. A visitor stands in for the loader and fills both
 * lists, after which lookups and changes go through the dictionary.
 */
#include "framework/core/collections/EngineSerializedDictionary.h"

#include <gmock/gmock.h>

using namespace Brindle;
using Dictionary = Collections::EngineSerializedDictionary<std::string, int>;
using testing::ElementsAre;
using testing::Pair;

namespace {

/// Fills the saved lists as a template or data asset does.
class Loader : public FieldVisitor {
public:
    Loader(std::vector<std::string> keys, std::vector<int> values)
        : _keys(std::move(keys)), _values(std::move(values)) {}

private:
    // The casts are unchecked: the field types must match these vectors, and a field not called
    // "keyData" is taken for the values.
    void VisitField(std::string_view name, void* value, const FieldType&, FieldUse) override {
        if (name == "keyData")
            *static_cast<std::vector<std::string>*>(value) = _keys;
        else
            *static_cast<std::vector<int>*>(value) = _values;
    }
    void VisitOperation(std::string_view, EngineObject*, const OperationType&) override {}

    std::vector<std::string> _keys;
    std::vector<int> _values;
};

} // namespace

TEST(EngineSerializedDictionary, SurvivesUnevenListsAndRepeatedKeys) {
    Dictionary dictionary;
    // The second "a" overwrites 1 with 2, and "b" has no value, so it is left out.
    Loader loader({"a", "a", "b"}, {1, 2});
    dictionary.VisitFields(loader);
    int value = 0;
    EXPECT_TRUE(dictionary.TryGetValue("a", value));
    EXPECT_EQ(value, 2);
    EXPECT_FALSE(dictionary.TryGetValue("b", value));
    dictionary.Set("c", 3);
    dictionary.Set("a", 4);
    EXPECT_THAT(dictionary.ToMap(), ElementsAre(Pair("a", 4), Pair("c", 3)));
    dictionary.Clear();
    EXPECT_TRUE(dictionary.ToMap().empty());
}
