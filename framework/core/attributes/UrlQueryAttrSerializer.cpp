/*
 * Walks a tree depth first and appends a parameter for each value, passing down the name built so
 * far.
 */
#include "framework/core/attributes/UrlQueryAttrSerializer.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/utils/StringUtils.h"

namespace Brindle::Attributes {
namespace {

void Append(std::string& query, const Attr& attr, const std::string& name) {
    if (attr.IsValue()) {
        if (!name.empty())
            query.append(name).append("=");
        query += StringUtils::EscapeUriData(attr.ToString());
        return;
    }
    // Each container starts without a separator, because the one before it, if any, was already
    // written by its parent.
    const char* separator = "";
    const auto appendNext = [&](const Attr& node, const std::string& nodeName) {
        query += separator;
        Append(query, node, nodeName);
        separator = "&";
    };
    if (attr.IsList()) {
        // Items of a nameless list stay nameless: {"": ["x", "y"]} gives "x&y", which the parser
        // gathers under the empty key again.
        for (const Attr& item : attr.AsList())
            appendNext(item, name.empty() ? "" : name + "[]");
    } else {
        for (const auto& [key, node] : attr.AsDic()) {
            const std::string escaped = StringUtils::EscapeUriData(key);
            appendNext(node, name.empty() ? escaped : name + "[" + escaped + "]");
        }
    }
}

} // namespace

std::string UrlQueryAttrSerializer::Serialize(const Attr& attr) const {
    std::string query;
    Append(query, attr, {});
    return query;
}

} // namespace Brindle::Attributes
