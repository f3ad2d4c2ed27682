#pragma once

// The messages of the login by the names that the program uses for them. Sources that look into them include
// "BR/Rpc/Cindral/user_service.pb.h".

namespace br::rpc::cindral {
class User_Login_GenericData;
class User_Login_GenericData_GenericMessage;
class User_Login_GenericData_SuggestedUpgrade;
class User_Link_Info;
enum User_Link_Type : int;
enum User_Link_Decision : int;
} // namespace br::rpc::cindral

namespace Brindle::Login {

using GenericData = br::rpc::cindral::User_Login_GenericData;
using GenericMessage = br::rpc::cindral::User_Login_GenericData_GenericMessage;
using SuggestedUpgrade = br::rpc::cindral::User_Login_GenericData_SuggestedUpgrade;
using LinkInfo = br::rpc::cindral::User_Link_Info;
using LinkType = br::rpc::cindral::User_Link_Type;
using Decision = br::rpc::cindral::User_Link_Decision;

} // namespace Brindle::Login
