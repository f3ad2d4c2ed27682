/*
 * Joins converters, which know only text, to the plug-in interfaces, which answer with tasks. The
 * two base classes seal the task method with `final` and leave a plain one to their subclasses, so
 * cancellation and errors are dealt with in one place. The classes after them add a name, a
 * priority and a converter of their own.
 */
#pragma once

// Generators and recoverers that have their answer at once.

#include "framework/integrations/links/DeepLinkConverters.h"
#include "framework/integrations/links/DeepLinkPlugins.h"

#include <memory>

namespace Brindle::Deeplink {

class BaseDeepLinkGenerator : public Object, public IDeepLinkInternalGenerator {
public:
    Task<std::string> GenerateDeepLink(const DeepLinkData& data, const CancellationToken& cancellation) final;

protected:
    // May throw, which gives the caller a failed task. An empty string lets the next generator
    // try.
    virtual std::string GenerateDeepLink(const DeepLinkData& data) = 0;
};

class BaseDeepLinkRecoverer : public Object, public IDeepLinkInternalAppSourceRecoverer {
public:
    Task<std::optional<DeepLinkData>> RecoverDeepLink(const AppEvents::AppSource& source,
                                                      const CancellationToken& cancellation) final;

protected:
    // May leave Type empty, which is then filled with `Name()`. No value means that the source
    // holds no link for this reader.
    virtual std::optional<DeepLinkData> Recover(const AppEvents::AppSource& source) = 0;
};

/// Writes links in the converter's form.
class DeepLinkConverterGenerator : public BaseDeepLinkGenerator {
public:
    DeepLinkConverterGenerator(std::string name, int priority, std::unique_ptr<IDeepLinkConverter> converter)
        : _name(std::move(name)), _priority(priority), _converter(std::move(converter)) {}

    int Priority() const override { return _priority; }
    std::string Name() const override { return _name; }

protected:
    std::string GenerateDeepLink(const DeepLinkData& data) override { return _converter->Serialize(data); }

private:
    std::string _name;
    int _priority;
    // Used without a check, so it must not be null.
    std::unique_ptr<IDeepLinkConverter> _converter;
};

/// Reads the address that opened the program.
class DeepLinkConverterRecoverer : public BaseDeepLinkRecoverer {
public:
    DeepLinkConverterRecoverer(std::string name, int priority, std::unique_ptr<IDeepLinkConverter> converter)
        : _name(std::move(name)), _priority(priority), _converter(std::move(converter)) {}

    int Priority() const override { return _priority; }
    std::string Name() const override { return _name; }

protected:
    std::optional<DeepLinkData> Recover(const AppEvents::AppSource& source) override;

    // Protected, because ParamDeepLinkRecoverer parses with the same converter.
    std::string _name;
    int _priority;
    std::unique_ptr<IDeepLinkConverter> _converter;
};

/// Reads a launch parameter.
class ParamDeepLinkRecoverer : public DeepLinkConverterRecoverer {
public:
    ParamDeepLinkRecoverer(std::string name, int priority, std::string param,
                           std::unique_ptr<IDeepLinkConverter> converter)
        : DeepLinkConverterRecoverer(std::move(name), priority, std::move(converter)), _param(std::move(param)) {}

protected:
    // Takes the place of the base's reading, so the opening address plays no part here.
    std::optional<DeepLinkData> Recover(const AppEvents::AppSource& source) override;

private:
    std::string _param;
};

} // namespace Brindle::Deeplink
