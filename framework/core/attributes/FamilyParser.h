#pragma once

// Reads one of several kinds, such as the costs in gold and in money: {"type": "resources", "value": {"gold": 150}}.
// Each kind has a parser; features add kinds by binding one more. `T` is a pointer or another type that can be nothing.

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/IAttrObjParser.h"

#include "engine/base/Exception.h"
#include "engine/base/Object.h"

#include <algorithm>

namespace Brindle::Attributes {

template <class T>
class FamilyParser;

/// Reads the "value" of one kind.
template <class T>
class IChildParser : public IAttrObjParser<T> {
public:
    /// The "type" it reads.
    virtual std::string Name() const = 0;
    /// Kinds that hold others of the family read them through it.
    virtual void SetParent(FamilyParser<T>& parent) = 0;
};

template <class T>
class FamilyParser : public Object, public IAttrObjParser<T> {
public:
    FamilyParser() = default;
    explicit FamilyParser(std::vector<IChildParser<T>*> children) : _children(std::move(children)) {
        for (auto* child : _children)
            child->SetParent(*this);
    }

    /// The first that reads this type; none when there is none.
    IChildParser<T>* GetChild(std::string_view type) const {
        const auto found = std::ranges::find(_children, type, &IChildParser<T>::Name);
        return found == _children.end() ? nullptr : *found;
    }

    /// Nothing for no data. A type that nobody reads is an `InvalidOperationException`.
    T Parse(const Attr& data) override {
        if (data.IsNullOrEmpty())
            return T();
        const AttrDic member = data.AsDic();
        const std::string type = member.GetValue("type").ToString();
        if (auto* child = GetChild(type))
            return child->Parse(member["value"]);
        throw InvalidOperationException("No parser for type '" + type + "' found.");
    }

private:
    std::vector<IChildParser<T>*> _children;
};

} // namespace Brindle::Attributes

namespace Brindle {
using Attributes::FamilyParser;
using Attributes::IChildParser;
} // namespace Brindle
