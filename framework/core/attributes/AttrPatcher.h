#pragma once

// Changes of a tree as a list of operations: {"op": "replace", "path": "/store/price", "value": 5}.
//
// A path has one "/" and key or list index per level. Inside a key "/" is written "~", and "~" is written "~0".

#include "framework/core/attributes/AttrList.h"

namespace Brindle::Attributes {

class AttrPatcher {
public:
    /// Applies "add", "remove", "replace", "move", "copy" and "test" in order. False at the first that fails; what the
    /// others did stays. A list index that is no number or leads nowhere is an error.
    static bool Patch(const AttrList& patch, const Attr& data);

    /// The operations that turn `origin` into `to`.
    static AttrList Diff(const Attr& origin, const Attr& to);
    /// Appends the operations for two subtrees found at `path`.
    static void Diff(const Attr& origin, const Attr& to, AttrList& patch, const std::string& path);

    static std::vector<std::string> SplitPath(std::string_view path);
};

} // namespace Brindle::Attributes
