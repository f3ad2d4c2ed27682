#pragma once

// Names of C++ types as the system writes them: "Brindle.Login.LoginService", short "LoginService".

#include <string>
#include <typeinfo>

namespace Engine {

/// The full name with dots between the parts; references stay valid for the life of the process.
const std::string& TypeName(const std::type_info& type);

/// The last part of the name, template arguments included.
const std::string& ShortTypeName(const std::type_info& type);

template <class T>
const std::string& TypeName() {
    return TypeName(typeid(T));
}

template <class T>
const std::string& ShortTypeName() {
    return ShortTypeName(typeid(T));
}

} // namespace Engine
