/*
 * Checks how a failed call becomes a PlatformError and how protobuf messages survive JSON, files
 * and component fields. An RpcException is made with hand-written trailers or by the client's own
 * factories, then GetError turns it into the error whose case, tracking data and type are
 * compared. The payload tests move between Any and JSON, including contents that are no JSON at
 * all. The stored-message tests write a message, read it back through a new object and look at
 * what became of the file.
 */
#include "tests/support/TemporaryFolder.h"
#include "tests/support/Warnings.h"

#include "framework/backend/errors/RpcException.h"
#include "framework/backend/messages/Payloads.h"
#include "framework/backend/messages/SerializedStoredMessage.h"

#include "engine/assets/Registry.h"
#include "engine/base/Files.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

#include "BR/Rpc/Cindral/errors.pb.h"
#include "BR/Rpc/Cindral/json.pb.h"

#include <gtest/gtest.h>
#include <nlohmann/json.hpp>

namespace {

using namespace Brindle;
using namespace Brindle::GRPC;

// Each text becomes another trailer under the same key, in the given order. The unrelated "other"
// entry is always there, so the details must be found by key and not by position.
RpcException WithTrailers(StatusCode code, const std::vector<std::string>& texts) {
    Metadata trailers = {{"other", "x"}};
    for (const std::string& text : texts)
        trailers.emplace_back(GRPCMetadataKeys::StatusDetails, text);
    return {code, "status", trailers};
}

// The members are pasted right behind the quoted type name, so they must be empty or start with a
// comma, as in ,"maintenanceError":{...}. Another type name makes an envelope whose details are no
// Error.
std::string Trailer(const std::string& members, const std::string& type = "Error") {
    return R"({"message":"envelope","details":{"@type":"type.googleapis.com/br.rpc.cindral.)" + type + "\"" + members +
           "}}";
}

TEST(RpcErrors, TheTrailerDecidesAndElseTheStatusCode) {
    const std::string maintenance = Trailer(R"(,"maintenanceError":{"title":"Pause"})");
    // The details column tells which source won: "status" is the exception's own text and
    // "envelope" the trailer's message. A broken first trailer sends the reading back to the
    // status code even though a good one follows. An Error with no member set is still accepted
    // and reads as None.
    const struct {
        RpcException failure;
        std::string kind, details;
        RpcErrorType type;
    } cases[] = {
        {WithTrailers(StatusCode::DeadlineExceeded, {}), "TimeoutError", "status", RpcErrorType::Connection},
        {WithTrailers(StatusCode::Internal, {}), "RpcError", "status", RpcErrorType::Unknown},
        {WithTrailers(StatusCode::Internal, {maintenance}), "MaintenanceError", "envelope", RpcErrorType::Service},
        {WithTrailers(StatusCode::Cancelled, {"{bad", maintenance}), "CancelledError", "status",
         RpcErrorType::Connection},
        {WithTrailers(StatusCode::Unavailable, {"{}"}), "UnavailableError", "status", RpcErrorType::Connection},
        {WithTrailers(StatusCode::Unknown, {Trailer("", "Packet")}), "RpcError", "status", RpcErrorType::Unknown},
        {WithTrailers(StatusCode::Unknown, {Trailer("")}), "None", "envelope", RpcErrorType::None},
        {RpcExceptionExtensions::CreateOfflineModeErrorRpcException("why"), "OfflineModeError", "why",
         RpcErrorType::Connection},
        {RpcExceptionExtensions::CreateForceUpgradeErrorRpcException("é", ""), "ForceUpgradeError", "Force Upgrade",
         RpcErrorType::Service},
    };
    // Only two rows produce this exact text, the Internal one without a trailer and the Unknown
    // one whose trailer holds another type. The other rows differ in error type or status text, so
    // the count at the end must be 2.
    const Tests::ExpectedLog log("[gPRC] Exception in the 'Packet' rpc. Error type 'RpcError' with status 'status'");
    for (const auto& c : cases) {
        const PlatformError error = RpcExceptionExtensions::GetError(c.failure);
        EXPECT_EQ(ErrorExtensions::CaseName(error), c.kind);
        EXPECT_EQ(error.data().tracking_information().details(), c.details) << c.kind;
        EXPECT_EQ(ErrorExtensions::GetRpcErrorType(&error), c.type) << c.kind;
        // "Packet" is here the name of the rpc for the log line and has nothing to do with the
        // trailer type of the same name.
        RpcExceptionExtensions::Log(c.failure, "Packet");
    }
    EXPECT_EQ(log.Count(), 2);
}

// Errors raised on the client go through the same GetError as those of the backend, so each
// factory must pack its error in a form that this reading understands.
TEST(RpcErrors, WhatTheClientMakesItselfReadsAsTheBackendsOwn) {
    using Make = RpcExceptionExtensions;
    // The id can't be derived from the kind by one rule: TimeoutError gives "timeout" but
    // LinkLoginError gives "link_login_error". A new factory needs its own row. The last two rows
    // show that empty texts don't cost an error its kind or id.
    const struct {
        RpcException failure;
        std::string kind, id;
    } cases[] = {
        {Make::CreateUnavailableErrorRpcException("why"), "UnavailableError", "unavailable"},
        {Make::CreateCancelledErrorRpcException("why"), "CancelledError", "cancelled"},
        {Make::CreateRpcErrorRpcException("why"), "RpcError", "rpc"},
        {Make::CreateTimeoutErrorRpcException("why"), "TimeoutError", "timeout"},
        {Make::CreateSessionLostErrorRpcException("why"), "SessionLostError", "session_lost"},
        {Make::CreateOfflineModeErrorRpcException("why"), "OfflineModeError", "offline_mode"},
        {Make::CreateClockChangeErrorRpcException("why"), "ClockChangeError", "clock_change"},
        {Make::CreateInvalidLinkDataErrorRpcException("why"), "InvalidLinkDataError", "invalid_link_data"},
        {Make::CreateInvalidLinkProviderTokenErrorRpcException("why"), "InvalidLinkProviderTokenError",
         "invalid_link_provider_token"},
        {Make::CreateLinkLoginErrorRpcException("why"), "LinkLoginError", "link_login_error"},
        {Make::CreateInvalidSecurityTokenErrorRpcException("why"), "InvalidSecurityTokenError",
         "invalid_security_token"},
        {Make::CreateRootedDeviceErrorRpcException("why"), "RootedDeviceError", "rooted_device"},
        {Make::CreateInvalidCountryRpcException("why"), "InvalidCountryError", "invalid_country"},
        {Make::CreateInvalidPlatformRpcException("why"), "InvalidPlatformError", "invalid_platform"},
        {Make::CreateMaintenanceErrorRpcException("", "", ""), "MaintenanceError", "maintenance"},
        {Make::CreateForceUpgradeErrorRpcException("", ""), "ForceUpgradeError", "force_upgrade"},
    };
    for (const auto& c : cases) {
        const PlatformError error = RpcExceptionExtensions::GetError(c.failure);
        EXPECT_EQ(ErrorExtensions::CaseName(error), c.kind);
        EXPECT_EQ(error.data().tracking_information().id(), c.id);
    }
}

TEST(RpcErrors, AServicesOwnErrorNeedsItsTypeRegistered) {
    const RpcException failure =
        WithTrailers(StatusCode::NotFound,
                     {Trailer(R"(,"serviceError":{"data":{"@type":"type.googleapis.com/br.rpc.cindral.Json"}})")});
    // While the type inside the service error is unknown, the trailer can't be read and the
    // failure counts as a plain RpcError. This check has to come before the registration below,
    // after which the same failure reads differently.
    EXPECT_TRUE(RpcExceptionExtensions::GetError(failure).has_rpc_error());
    ProtobufJson::Register(*br::rpc::cindral::Json::descriptor());
    try {
        RpcExceptionExtensions::ThrowErrorException(failure, "Get");
        // Reached only if nothing was thrown. An exception of another type passes the handler
        // below and fails the test as well.
        ADD_FAILURE();
    } catch (const ServiceErrorException& raised) {
        EXPECT_TRUE(raised.ServiceError()->data().Is<br::rpc::cindral::Json>());
    }
}

TEST(Payloads, WhatHoldsNoJsonReadsAsEmpty) {
    // A well-formed Any that holds something other than Json, to tell a foreign type apart from an
    // empty payload.
    Any other;
    other.PackFrom(PlatformError());
    // An Any without a type, one of a foreign type and one made from empty text must all read
    // alike: {} as an object and null as a token.
    for (const Any& any : {Any(), other, *AnyExtensions::FromJsonText("")}) {
        EXPECT_EQ(AnyExtensions::ToJsonObject(any).dump(), "{}");
        EXPECT_TRUE(AnyExtensions::ToJsonToken(any).is_null());
    }
    EXPECT_FALSE(AnyExtensions::IsJson(other));
    const AnyPtr list = AnyExtensions::FromJsonText("[1]");
    EXPECT_TRUE(AnyExtensions::IsJson(*list));
    EXPECT_EQ(AnyExtensions::ToJsonToken(*list).dump(), "[1]");
    // A list is valid JSON but no object, so asking for an object throws here instead of giving {}
    // as it does for the payloads above.
    EXPECT_THROW(AnyExtensions::ToJsonObject(*list), JsonException);

    Json::JsonSerializer serializer;
    const Tornel::JsonAnyConverter converter;
    serializer.AddConverter(converter);
    const AnyPtr object = AnyExtensions::FromJsonText(R"({"a": 1})");
    // The bytes are replaced while the type name stays. The converter must pass them on unparsed,
    // and "hey" comes out as the Base64 text "aGV5".
    other.set_value("hey");
    const Json::JsonToken written = serializer.SerializeToToken(std::vector{*object, *list, other});
    EXPECT_EQ(written[0]["Value"].dump(), R"({"Checksum":"","Payload":{"a":1}})");
    // When written by the converter, a list becomes an empty object payload, although ToJsonObject
    // throws for the same list.
    EXPECT_EQ(written[1]["Value"].dump(), R"({"Checksum":"","Payload":{}})");
    EXPECT_EQ(written[2].dump(), R"({"TypeUrl":"type.googleapis.com/br.rpc.cindral.Error","Value":"aGV5"})");
    br::rpc::cindral::Json number;
    number.set_payload("[1, 2]");
    EXPECT_EQ(JsonGrpcExtensions::Deserialize<std::vector<int>>(number, Json::JsonSerializer()), (std::vector{1, 2}));
}

TEST(StoredMessages, ComeBackOrTheirDamagedFileGoes) {
    const Tests::TemporaryFolder folder;
    // The folder "new" doesn't exist yet, so storing has to create it.
    const std::string file = folder / "new/error.bin";
    using Stored = SerializedStoredMessage<PlatformError>;
    EXPECT_FALSE(Stored::TryGet(file));
    // Building the object from a message and a path writes the file at once; the temporary itself
    // is dropped, and the later lines read from disk.
    Stored(std::make_shared<PlatformError>(ErrorExtensions::CreateTimeoutError("")), file);
    // Storing null is refused and must leave the earlier file alone, which the next line proves by
    // reading the timeout error from it.
    EXPECT_FALSE(Stored::TryStore(nullptr, file));
    EXPECT_TRUE(Stored(file).Message->has_timeout_error());
    EXPECT_EQ(Stored(file).FilePath(), file);
    Stored(file).Remove();
    EXPECT_FALSE(std::filesystem::exists(file));

    // A single byte 0xff is an unfinished number in the protobuf wire format, so parsing fails.
    // The damaged file is then deleted, so that it isn't met again at the next read.
    WriteWholeFile(file, "\xff");
    EXPECT_FALSE(Stored::TryGet(file));
    EXPECT_FALSE(std::filesystem::exists(file));
}

TEST(StoredMessages, StayWithACopyOfTheirComponent) {
    // Holds the same message in both forms, binary and JSON, so that one clone tests the two
    // wrappers together.
    struct Holder : Component {
        ProtobufBinarySerializableMessage<PlatformError> Bytes;
        ProtobufJsonSerializableMessage<PlatformError> Text;

        void VisitFields(FieldVisitor& fields) override {
            fields.Field("bytes", Bytes);
            fields.Field("text", Text);
        }
    };
    World world;
    Registry::Current().Add<Holder>("Holder");
    SceneObject& original = SceneObject::Create("original");
    // The braces are evaluated from left to right, so Add has made the component before Get looks
    // for it. The list copies pointers and not messages, so the assignment reaches the component's
    // own values.
    for (const auto& value : {original.Add<Holder>().Bytes.Value, original.Get<Holder>()->Text.Value})
        *value = ErrorExtensions::CreateTimeoutError("");
    const Holder& copy = *original.Clone().Get<Holder>();
    // The pointer is checked first, so that a lost message fails the test instead of crashing it.
    EXPECT_TRUE(copy.Bytes.Value && copy.Bytes.Value->has_timeout_error());
    EXPECT_TRUE(copy.Text.Value && copy.Text.Value->has_timeout_error());
}

TEST(StoredMessages, AreSavedAmongFields) {
    // Takes the wrapper type as a parameter to run the same steps for both forms. It writes
    // through Value without a check, so a new wrapper must already own a message.
    const auto roundTrip = []<class Wrapper>(Wrapper saved) {
        const Json::JsonSerializer serializer;
        *saved.Value = ErrorExtensions::CreateTimeoutError("");
        // The answer comes from a second wrapper filled from the token alone, so nothing left in
        // the saved one can make the test pass.
        return serializer.Deserialize<Wrapper>(serializer.SerializeToToken(saved)).Value->has_timeout_error();
    };
    EXPECT_TRUE(roundTrip(ProtobufBinarySerializableMessage<PlatformError>()));
    EXPECT_TRUE(roundTrip(ProtobufJsonSerializableMessage<PlatformError>()));
}

} // namespace
