/*
 * Declares components whose fields cover the kinds a template can fill: numbers, colours, enums,
 * nested structs, lists, events, and references to components or other templates. VisitFields()
 * names the fields, and the Content fixture registers the component types and supplies the folder,
 * clock and world to try them in.
 */
#pragma once

// A content folder of its own for a test, with a few components to write templates about.

#include "tests/support/Warnings.h"

#include "engine/assets/BoundEvent.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Fields.h"
#include "engine/scene/World.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <memory>
#include <string>
#include <vector>

namespace Tests {

using namespace Engine;

enum class Side { Left, Center, Right };
// Goes with the enum: a new enumerator has to be added here too.
ENUM_NAMES(Side, Left, Center, Right)

struct Shadow {
    Color color = kClear;
    Vector2 offset;
    // A plain struct takes part by having the same VisitFields() as the components, without
    // deriving from anything.
    void VisitFields(FieldVisitor& fields) {
        fields.Field("color", color);
        fields.Field("offset", offset);
    }
};

class Label : public Component {
public:
    std::string key;
    float size = 40;
    Color color = kWhite;
    Side side = Side::Left;
    Shadow shadow;
    void VisitFields(FieldVisitor& fields) override {
        // The key is required, while the fields below keep their defaults when left out.
        fields.Required("key", key);
        fields.Field("size", size);
        fields.Field("color", color);
        fields.Field("side", side);
        fields.Field("shadow", shadow);
    }
};

class Button : public Component {
public:
    BoundEvent<> clicked;
    Ref<Label> label;
    void VisitFields(FieldVisitor& fields) override {
        fields.Field("clicked", clicked);
        fields.Field("label", label);
    }
};

class Popup : public Component {
public:
    Ref<Label> title;
    std::vector<Ref<Button>> buttons;
    std::vector<Vector2> points;
    // Refers to its own type, so popups can point at one another.
    Ref<Popup> after;
    std::shared_ptr<Template> next;
    // These two record what the operations did, for tests to read: the last index selected and the
    // number of closings.
    int selected = 0;
    int closed = 0;
    void Close() { ++closed; }
    void Select(int index) { selected = index; }
    void VisitFields(FieldVisitor& fields) override {
        fields.Required("title", title);
        fields.Field("buttons", buttons);
        fields.Field("points", points);
        fields.Field("after", after);
        fields.Field("next", next);
        // Makes methods reachable by name on this instance, one without an argument and one taking
        // an int.
        fields.Operation<&Popup::Close>("Close", this);
        fields.Operation<&Popup::Select>("Select", this);
    }
};

class Content : public testing::Test {
protected:
    Content();
    ~Content() override;

    void Write(const std::string& file, const std::string& text) const;
    /// Everything the console says while `action` runs, one line each, without the folder.
    std::string Said(const std::function<void()>& action) const;
    /// What is said when a template of this text is read.
    std::string Faults(const std::string& text);

    void Frame();

    // Members are built in this order, so the folder is known before the private fields below are
    // initialised, and the world goes away before its clock.
    std::filesystem::path folder;
    ManualClock clock;
    World world;

private:
    // The application's settings from before the test, put back by the destructor.
    std::filesystem::path _previousFolder;
    std::filesystem::path _previousFramework;
};

} // namespace Tests
