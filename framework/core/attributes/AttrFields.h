#pragma once

// Lets classes have trees as fields: `fields.Field("extra", Extra)` for an `Attr`, `AttrDic`, `AttrList` or
// `AttrValue`. JSON holds the tree itself, templates hold JSON as text, and a copied object gets a tree of its own.
// A `Decimal` is a number like any other.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include "engine/base/Fields.h"

namespace Engine {

template <>
const FieldType& FieldTypeOf<Brindle::Attr>();
template <>
const FieldType& FieldTypeOf<Brindle::AttrDic>();
template <>
const FieldType& FieldTypeOf<Brindle::AttrList>();
template <>
const FieldType& FieldTypeOf<Brindle::AttrValue>();
template <>
const FieldType& FieldTypeOf<Brindle::Attributes::Decimal>();

} // namespace Engine
