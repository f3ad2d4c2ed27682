/*
 * Offers two forms of IShareService, one that goes through a Java object and one that drops the
 * request.
 */
#pragma once

#include "framework/dependency/IShareService.h"

#include "engine/base/Object.h"
#include "platform/JavaObject.h"

namespace Brindle::Platform {

/// Opens the phone's share sheet.
class AndroidShareService : public Object, public IShareService {
public:
    AndroidShareService();
    void Share(const std::string& body, const std::vector<std::string>& attachments,
               const ShareOptions& options) override;

private:
    JavaObjectPtr _shareUtils;
};

// Accepts every call and does nothing, so a caller gets no sign that nothing was shared.
class EmptyShareService : public Object, public IShareService {
public:
    void Share(const std::string&, const std::vector<std::string>&, const ShareOptions&) override {}
};

} // namespace Brindle::Platform
