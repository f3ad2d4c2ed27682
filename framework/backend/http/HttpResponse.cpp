#include "framework/backend/http/HttpResponse.h"

#include <strings.h>

namespace Brindle::Network {

bool HeaderNameLess::operator()(const std::string& a, const std::string& b) const {
    return strcasecmp(a.c_str(), b.c_str()) < 0;
}

} // namespace Brindle::Network
