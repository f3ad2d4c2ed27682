#pragma once

// A file of the template language as a tree of lines. It says how the file is written; what the names mean is up to
// those who read the tree.

#include "engine/assets/language/Tokens.h"

#include <string_view>
#include <vector>

namespace Engine {

struct Statement;

/// What stands behind a ":".
struct Value {
    enum class Shape {
        Plain, // one or more words, texts, colours
        List,  // [ ... ]
        Group, // { ... }, with a class name in front when an asset is written in place
    };

    Shape shape = Shape::Plain;
    int line = 0;
    std::vector<Token> parts;
    std::vector<Value> items;
    std::vector<Statement> members;
};

struct Statement {
    enum class Kind {
        Property,  // name: value
        Export,    // export name = path
        Object,    // object name { ... }
        Use,       // use name "template" { ... }
        Component, // ClassName { ... }
    };

    Kind kind;
    int line;
    std::string_view name;
    Value value;
    std::string_view source; // the template of a `use`, the path of an `export`
    std::vector<Statement> body;
};

/// The tree points into `text`. Lines with a fault are left out.
std::vector<Statement> ParseSyntax(std::string_view text, Faults& faults);

} // namespace Engine
