#include "framework/integrations/providers/facebook/FacebookRequests.h"

#include "framework/core/attributes/AttrList.h"
#include "framework/core/attributes/JsonAttrParser.h"
#include "framework/core/attributes/JsonAttrSerializer.h"
#include "framework/core/attributes/UrlQueryAttrSerializer.h"
#include "framework/core/utils/Format.h"
#include "framework/core/utils/StringUtils.h"

namespace Brindle::Facebook {
namespace {

constexpr int kDialogButtonCancelled = 4201;

std::string ToJson(const Attr& data) { return Attributes::JsonAttrSerializer().Serialize(data); }

std::string Join(const std::vector<std::string>& texts, std::string_view separator = ",") {
    std::string joined;
    for (size_t i = 0; i < texts.size(); ++i)
        joined.append(i > 0 ? separator : "").append(texts[i]);
    return joined;
}

} // namespace

std::string FacebookRequest::AdditionalDataJson() const { return ToJson(AdditionalData); }

// --- App requests ----------------------------------------------------------------------------------------------------

std::string FacebookAppRequest::StringTo() const { return Join(To); }

void FacebookAppRequest::SetStringTo(const std::string& ids) {
    To.clear();
    if (!ids.empty())
        for (const std::string_view id : Strings::StringUtils::Split(ids, ','))
            To.emplace_back(id);
}

bool FacebookAppRequest::AddTo(const std::string& ids) {
    const size_t before = To.size();
    for (const std::string_view id : Strings::StringUtils::Split(ids, ','))
        if (!id.empty() && std::ranges::count(To, id) == 0)
            To.emplace_back(id);
    return To.size() > before;
}

void FacebookAppRequest::SetSendObject(std::string objectId) {
    ActionType = "send";
    ObjectId = std::move(objectId);
}

void FacebookAppRequest::SetAskForObject(std::string objectId) {
    ActionType = "askfor";
    ObjectId = std::move(objectId);
}

void FacebookAppRequest::SetResult(const AttrDic& result) {
    ResultParams = result;
    RequestId = result.GetValue("request").ToString();
    RequestCancelled =
        result.GetValue("cancelled").ToBool() || result.GetValue("error_code").ToInt() == kDialogButtonCancelled;
    if (const auto to = result.TryGet("to"); to && to->IsList()) {
        for (const Attr& id : to->AsList())
            AddTo(id.ToString());
    } else if (to) {
        AddTo(to->ToString());
    }
    for (const auto& [key, id] : result)
        if (std::string_view(key).starts_with("to["))
            AddTo(id.ToString());
}

void FacebookAppRequest::SetResultText(const std::string& json) {
    SetResult(Attributes::JsonAttrParser().Parse(json).AsDic());
}

std::string FacebookAppRequest::ToString() const {
    return Format("[FacebookAppRequest: RequestId={0}, Cancelled={1}, To={2} ({3}), Message={4}, Title={5}, "
                  "ResultParams={6}, FrictionLess={7}, ActionType={8}, ObjectId={9}, ExcludeIds={10}, Filter={11}]",
                  RequestId, RequestCancelled, StringTo(), To.size(), Message, Title, ResultParams.ToString(),
                  FrictionLess, ActionType, ObjectId, Join(ExcludeIds), EnumName(Filter));
}

// --- Posts -----------------------------------------------------------------------------------------------------------

std::string FacebookWallPost::GetActionsJson() const {
    if (Actions.empty())
        return {};
    AttrList list;
    for (const Action& action : Actions) {
        AttrDic entry;
        entry.SetValue("name", action.Name);
        entry.SetValue("link", action.Link);
        list.Add(entry);
    }
    return ToJson(list);
}

std::string FacebookWallPost::ToString() const {
    std::vector<std::string> actions;
    for (const Action& action : Actions)
        actions.push_back(Format("[FacebookWallPostAction: Name={0}, Link={1}]", action.Name, action.Link));
    return Format("[FacebookWallPost: To={0}, Picture={1}, Link={2}, Name={3}, Caption={4}, Message={5}, "
                  "Description={6}, PostId={7}, Actions={8}]",
                  To, Picture, Link, Name, Caption, Message, Description, PostId, Join(actions, ", "));
}

// --- Queries ---------------------------------------------------------------------------------------------------------

std::map<std::string, std::string> FacebookGraphQuery::FlatParams() const {
    return Strings::StringUtils::ToQueryDictionary(Attributes::UrlQueryAttrSerializer().Serialize(Params));
}

std::string FacebookGraphQuery::ToString() const {
    return Format("[FacebookGraphQuery: Path={0}, Method={1}, Response={2},Params={3}]", Path, EnumName(Method),
                  Response.ToString(), Params.ToString());
}

} // namespace Brindle::Facebook
