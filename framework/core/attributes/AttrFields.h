#pragma once

// Lets classes have trees as fields: `fields.Field("extra", Extra)` for an `Attr` or `AttrDic`. JSON holds the tree
// itself, templates hold JSON as text, and a copied object gets a tree of its own.

#include "framework/core/attributes/AttrDic.h"

#include "engine/base/Fields.h"

namespace Engine {

template <>
const FieldType& FieldTypeOf<Brindle::Attr>();
template <>
const FieldType& FieldTypeOf<Brindle::AttrDic>();

} // namespace Engine
