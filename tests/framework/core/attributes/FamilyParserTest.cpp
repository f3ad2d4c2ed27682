/*
 * Checks that FamilyParser chooses a child by the "type" in the data and passes it the "value".
 * JSON text becomes an Attr, the family finds the child of that name, and a child with nested
 * entries calls back into the family through the parent it was given.
 */
#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/FamilyParser.h"
#include "framework/core/attributes/JsonAttrParser.h"

#include <gtest/gtest.h>

#include <memory>

namespace Brindle::Attributes {
namespace {

using Text = std::shared_ptr<std::string>;

/// "word" reads a text, "list" joins texts of the family.
class ChildParser : public IChildParser<Text> {
public:
    ChildParser(std::string name, std::string mark) : _name(std::move(name)), _mark(std::move(mark)) {}

    std::string Name() const override { return _name; }
    // Keeps a plain pointer, so the family must be set before a list is parsed and must live as
    // long as the child is used.
    void SetParent(FamilyParser<Text>& parent) override { _parent = &parent; }
    Text Parse(const Attr& data) override {
        std::string text = _mark;
        if (!data.IsList())
            return std::make_shared<std::string>(text + data.ToString());
        for (const Attr& item : data.AsList())
            text += *_parent->Parse(item);
        return std::make_shared<std::string>(text);
    }

private:
    std::string _name;
    std::string _mark;
    FamilyParser<Text>* _parent = nullptr;
};

class FamilyParserTest : public testing::Test {
protected:
    Text Parse(std::string_view json) { return parser.Parse(JsonAttrParser().Parse(json)); }

    // Members are built in order of declaration, so the children must stand before the parser that
    // takes their addresses. The marks show which child did the reading.
    ChildParser word{"word", ""};
    ChildParser list{"list", "+"};
    ChildParser otherWord{"word", "?"};
    FamilyParser<Text> parser{{&word, &list, &otherWord}};
};

TEST_F(FamilyParserTest, TheFirstChildOfThatNameReadsTheValue) {
    // The list adds "+", then the family reads "a" and 5 through the first "word". The second
    // "word" would have added "?". The last entry also shows that "type" may follow "value".
    EXPECT_EQ(*Parse(R"({"type":"list","value":[{"type":"word","value":"a"},{"value":5,"type":"word"}]})"), "+a5");
}

TEST_F(FamilyParserTest, NoDataIsNothing) {
    EXPECT_EQ(Parse("null"), nullptr);
    EXPECT_EQ(FamilyParser<Text>().Parse({}), nullptr);
}

TEST_F(FamilyParserTest, AnUnknownTypeIsAnError) {
    // Names are matched with regard to case. Data without a type, or that is no dictionary, is
    // reported with an empty name.
    for (const auto& [json, type] : {std::pair{R"({"type":"Word"})", "Word"}, {R"({"value":3})", ""}, {"5", ""}}) {
        try {
            Parse(json);
            ADD_FAILURE() << json;
        } catch (const InvalidOperationException& error) {
            EXPECT_EQ(error.what(), "No parser for type '" + std::string(type) + "' found.");
        }
    }
}

} // namespace
} // namespace Brindle::Attributes
