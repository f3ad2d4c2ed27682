#pragma once

// How links are written and read. Referrer, campaign and web page travel as parameters with reserved names.

#include "framework/dependency/IInjectable.h"
#include "framework/integrations/links/DeepLinkData.h"

#include "engine/base/Object.h"

namespace Brindle::Hardware {
class IAppInfo;
}

namespace Brindle::Deeplink {

class IDeepLinkConverter {
public:
    virtual ~IDeepLinkConverter() = default;

    virtual std::string Serialize(const DeepLinkData& data) const = 0;
    /// False, and `data` as it was, when the text is no such link.
    virtual bool Parse(std::string_view text, DeepLinkData& data) const = 0;
    std::optional<DeepLinkData> Parse(std::string_view text) const;
};

class BaseDeepLinkConverter : public IDeepLinkConverter {
public:
    using IDeepLinkConverter::Parse;

protected:
    static std::string GetQuery(const DeepLinkData& data);
    static void FillFromQuery(DeepLinkData& data, std::string_view query);
    /// Takes what the reserved names hold out of the parameters.
    static void RecoverReservedParams(DeepLinkData& data);
    /// Without a "/" at either end.
    static std::string FixAction(std::string_view action);
};

/// "scheme://action?query"
class HostDeepLinkConverter : public BaseDeepLinkConverter {
public:
    explicit HostDeepLinkConverter(std::string scheme) : _scheme(std::move(scheme)) {}

    using BaseDeepLinkConverter::Parse;
    std::string Serialize(const DeepLinkData& data) const override;
    bool Parse(std::string_view text, DeepLinkData& data) const override;

private:
    std::string _scheme;
};

/// "scheme://host/action?query"
class PathDeepLinkConverter : public BaseDeepLinkConverter {
public:
    PathDeepLinkConverter(std::string scheme, std::string host) : _scheme(std::move(scheme)), _host(std::move(host)) {}

    using BaseDeepLinkConverter::Parse;
    std::string Serialize(const DeepLinkData& data) const override;
    bool Parse(std::string_view text, DeepLinkData& data) const override;

private:
    std::string _scheme;
    std::string _host;
};

/// "action?query", to be carried inside another link.
class QueryDeepLinkConverter : public BaseDeepLinkConverter {
public:
    using BaseDeepLinkConverter::Parse;
    std::string Serialize(const DeepLinkData& data) const override;
    bool Parse(std::string_view text, DeepLinkData& data) const override;
};

/// "intent://host/action?query#Intent;...;end": a phone's browser opens the game with it, or the page for those who
/// don't have it. The game itself is given the address with its own scheme.
class AndroidChromeDeepLinkConverter : public Object, public BaseDeepLinkConverter, public Dependency::IInjectable {
public:
    AndroidChromeDeepLinkConverter(std::string scheme, std::string host)
        : _scheme(std::move(scheme)), _host(std::move(host)) {}
    void InjectMembers(Dependency::Injector& injector) override;

    using BaseDeepLinkConverter::Parse;
    std::string Serialize(const DeepLinkData& data) const override;
    bool Parse(std::string_view text, DeepLinkData& data) const override;

private:
    std::string GetFragment(const DeepLinkData& data) const;

    std::string _scheme;
    std::string _host;
    Hardware::IAppInfo* _appInfo = nullptr;
};

} // namespace Brindle::Deeplink
