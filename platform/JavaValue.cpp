#include "platform/JavaValue.h"

namespace Engine {

void JavaValue::RaiseMismatch(const std::string& type) { throw JavaException("The value is no " + type); }

} // namespace Engine
