/*
 * Typed clients for the login's two gRPC services. Each call is a member that ties a request and a
 * response type to a method name, and goes out through the invoker handed to the client. The
 * messages are only declared here, so a source that fills a request or reads a response includes
 * their generated header.
 */
#pragma once

#include "framework/backend/grpc/ServiceClient.h"

namespace br::rpc::cindral {
class LegalAgreement_Request;
class LegalAgreement_Response;
class TermsOfService_AdTracking_Request;
class TermsOfService_AdTracking_Response;
class User_Link_Confirm_Request;
class User_Link_Confirm_Response;
class User_Link_Mapping_Request;
class User_Link_Mapping_Response;
class User_Link_Request;
class User_Link_Response;
class User_Login_Request;
class User_Login_Response;
class User_Remove_Request;
class User_Remove_Response;
} // namespace br::rpc::cindral

namespace Brindle::Login {

namespace cindral = br::rpc::cindral;

struct UserServiceClient : GRPC::ServiceClient {
    // `ServiceName` is a static constant, so it can be handed to the base before any member of
    // this object exists.
    explicit UserServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    // The full name with its protobuf package. gRPC addresses a call by service and method name,
    // so this and the strings below must match the backend's definition exactly.
    static constexpr const char* ServiceName = "br.rpc.cindral.UserService";

    // Members are initialised after the base class, so the `this` that each call receives is
    // already a complete `ServiceClient`.
    Unary<cindral::User_Login_Request, cindral::User_Login_Response> LoginAsync{this, "Login"};
    Unary<cindral::User_Link_Request, cindral::User_Link_Response> LinkAsync{this, "Link"};
    Unary<cindral::User_Link_Confirm_Request, cindral::User_Link_Confirm_Response> LinkConfirmAsync{this,
                                                                                                    "LinkConfirm"};
    Unary<cindral::User_Link_Mapping_Request, cindral::User_Link_Mapping_Response> LinkMappingAsync{this,
                                                                                                    "LinkMapping"};
    Unary<cindral::User_Remove_Request, cindral::User_Remove_Response> RemoveUserAsync{this, "RemoveUser"};
};

struct LegalAgreementServiceClient : GRPC::ServiceClient {
    explicit LegalAgreementServiceClient(CallInvoker& invoker) : ServiceClient(invoker, ServiceName) {}
    static constexpr const char* ServiceName = "br.rpc.cindral.LegalAgreementService";

    Unary<cindral::LegalAgreement_Request, cindral::LegalAgreement_Response> SendAsync{this, "Send"};
    // Its messages are nested in `TermsOfService`, but the method belongs to this service.
    Unary<cindral::TermsOfService_AdTracking_Request, cindral::TermsOfService_AdTracking_Response> AdTrackingAsync{
        this, "AdTracking"};
};

} // namespace Brindle::Login
