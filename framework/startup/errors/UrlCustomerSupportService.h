/*
 * Sends players who want support to a web page, whose URL is given at construction. CanHelp is
 * inherited and stays true, whatever the URL holds.
 */
#pragma once

#include "framework/startup/errors/ICustomerSupportService.h"

#include "engine/base/Object.h"
#include "platform/OpenUrl.h"

#include <string>

namespace Brindle::GameLoading {

/// Support on a web page.
class UrlCustomerSupportService : public Object, public ICustomerSupportService {
public:
    explicit UrlCustomerSupportService(std::string supportUrl) : _supportUrl(std::move(supportUrl)) {}
    void ShowFAQ() override { OpenUrl(_supportUrl); }

private:
    std::string _supportUrl;
};

} // namespace Brindle::GameLoading
