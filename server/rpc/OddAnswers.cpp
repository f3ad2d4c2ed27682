#include "server/rpc/OddAnswers.h"

#include <google/protobuf/message.h>
#include <nlohmann/json.hpp>

#include <random>

namespace Server {
namespace {

using google::protobuf::FieldDescriptor;
using google::protobuf::Message;
using nlohmann::json;

/// From 0 to `cases` - 1.
int Chance(int cases) {
    static std::minstd_rand chance;
    return std::uniform_int_distribution(0, cases - 1)(chance);
}

void SpoilJson(json& data, int oneIn) {
    static const json kOddities[] = {nullptr, "", -1, 1'000'000'000'000'000, {json::array()}, json::object()};
    for (json& value : data) {
        if (Chance(oneIn) == 0)
            value = kOddities[Chance(std::size(kOddities))];
        else if (value.is_structured())
            SpoilJson(value, oneIn);
    }
}

void SetOddValue(Message& message, const FieldDescriptor& field) {
    const auto& reflection = *message.GetReflection();
    if (field.is_repeated() || Chance(3) == 0)
        return reflection.ClearField(&message, &field);
    const bool isNegative = Chance(2) == 0;
    switch (field.cpp_type()) {
    case FieldDescriptor::CPPTYPE_INT32:
        return reflection.SetInt32(&message, &field, isNegative ? -1 : INT32_MAX);
    case FieldDescriptor::CPPTYPE_INT64:
        return reflection.SetInt64(&message, &field, isNegative ? -1 : INT64_MAX);
    case FieldDescriptor::CPPTYPE_UINT64:
        return reflection.SetUInt64(&message, &field, UINT64_MAX);
    case FieldDescriptor::CPPTYPE_ENUM:
        return reflection.SetEnumValue(&message, &field, isNegative ? -1 : INT32_MAX);
    case FieldDescriptor::CPPTYPE_STRING:
        return reflection.SetString(&message, &field, isNegative ? "-1" : std::string(1000, 'x'));
    default:
        return reflection.ClearField(&message, &field);
    }
}

} // namespace

void MakeOdd(Message& answer, int oneIn) {
    const auto& reflection = *answer.GetReflection();
    std::vector<const FieldDescriptor*> fields;
    reflection.ListFields(answer, &fields);
    for (const FieldDescriptor* field : fields) {
        if (Chance(oneIn) == 0) {
            SetOddValue(answer, *field);
        } else if (field->full_name() == "br.rpc.cindral.Json.payload") {
            json data = json::parse(reflection.GetString(answer, field));
            SpoilJson(data, oneIn);
            reflection.SetString(&answer, field, data.dump());
        } else if (field->cpp_type() == FieldDescriptor::CPPTYPE_MESSAGE) {
            for (int i = 0; field->is_repeated() && i < reflection.FieldSize(answer, field); ++i)
                MakeOdd(*reflection.MutableRepeatedMessage(&answer, field, i), oneIn);
            if (!field->is_repeated())
                MakeOdd(*reflection.MutableMessage(&answer, field), oneIn);
        }
    }
}

} // namespace Server
