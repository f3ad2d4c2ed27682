/*
 * Forward declarations and short aliases for the generated protobuf types, so that headers can
 * name the login's messages without the generated header. Protobuf joins nested names with
 * underscores in C++, so the message User inside GenericData inside Login inside User is
 * `User_Login_GenericData_User`. Until the generated header is included, the classes are
 * incomplete and serve only as references, pointers and the like.
 */
#pragma once

// The messages of the login by the names that the program uses for them. Sources that look into them include
// "BR/Rpc/Cindral/user_service.pb.h".

namespace google::protobuf {
class Any;
}

namespace br::rpc::cindral {
class Error;
class TermsOfService_Data;
class User_Login_GenericData;
class User_Login_GenericData_GenericMessage;
class User_Login_GenericData_SuggestedUpgrade;
class User_Login_GenericData_User;
class User_Login_Request_MarketingIds;
class User_Link_Info;
class User_Link_Mapping_Data;
class User_Link_Request;
// The enums need their underlying type to be declared ahead, and it must be the one in the
// generated header. Unlike the classes they can then be held by value, as `Account` does with its
// `LinkProvider`.
enum User_Importance : int;
enum User_Link_Decision : int;
enum User_Link_Provider : int;
enum User_Link_Type : int;
} // namespace br::rpc::cindral

namespace Brindle::Login {

using PlatformError = br::rpc::cindral::Error;
using TermsData = br::rpc::cindral::TermsOfService_Data;
using GenericData = br::rpc::cindral::User_Login_GenericData;
using GenericMessage = br::rpc::cindral::User_Login_GenericData_GenericMessage;
using SuggestedUpgrade = br::rpc::cindral::User_Login_GenericData_SuggestedUpgrade;
using UserData = br::rpc::cindral::User_Login_GenericData_User;
using MarketingIds = br::rpc::cindral::User_Login_Request_MarketingIds;
using LinkInfo = br::rpc::cindral::User_Link_Info;
using LinkRequest = br::rpc::cindral::User_Link_Request;
using MappingData = br::rpc::cindral::User_Link_Mapping_Data;
using Importance = br::rpc::cindral::User_Importance;
using Decision = br::rpc::cindral::User_Link_Decision;
using LinkProvider = br::rpc::cindral::User_Link_Provider;
using LinkType = br::rpc::cindral::User_Link_Type;

} // namespace Brindle::Login
