#pragma once

#include "framework/Forward.h"

#include <string>
#include <vector>

namespace Brindle::Platform {

struct ShareOptions {
    std::string Subject;
    std::string ChooserCaption;
    /// Where the share popup is anchored, as fractions of the screen.
    float HorizontalScreenPosition = 0.5f;
    float VerticalScreenPosition = 1.0f;
};

/// Offers a text and files to other programs.
class IShareService {
public:
    virtual ~IShareService() = default;
    virtual void Share(const std::string& body, const std::vector<std::string>& attachments = {},
                       const ShareOptions& options = {}) = 0;
};

} // namespace Brindle::Platform
