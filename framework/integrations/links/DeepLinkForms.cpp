/*
 * Wraps plain, immediate work in finished tasks, and reads links from an opening address or a
 * launch parameter by way of a converter.
 */
#include "framework/integrations/links/DeepLinkForms.h"

#include "framework/runtime/platform/AppSource.h"

namespace Brindle::Deeplink {
namespace {

/// The result, error or cancellation of work that is done at once.
template <class T, class Work>
Task<T> RunAtOnce(const CancellationToken& cancellation, Work work) {
    // Cancellation is looked at once, before the work starts; afterwards the work runs to its end
    // on the caller's thread.
    if (cancellation.IsCancelled())
        return Task<T>::FromCancelled();
    try {
        return Task<T>::FromResult(work());
    } catch (...) {
        // An error travels in the task, so it shows up where the task is awaited.
        return Task<T>::FromException(std::current_exception());
    }
}

} // namespace

Task<std::string> BaseDeepLinkGenerator::GenerateDeepLink(const DeepLinkData& data,
                                                          const CancellationToken& cancellation) {
    return RunAtOnce<std::string>(cancellation, [&] { return GenerateDeepLink(data); });
}

Task<std::optional<DeepLinkData>> BaseDeepLinkRecoverer::RecoverDeepLink(const AppEvents::AppSource& source,
                                                                         const CancellationToken& cancellation) {
    return RunAtOnce<std::optional<DeepLinkData>>(cancellation, [&] {
        auto data = Recover(source);
        // Marks the link with its reader's name unless the converter has set a type.
        if (data && data->Type.empty())
            data->Type = Name();
        return data;
    });
}

std::optional<DeepLinkData> DeepLinkConverterRecoverer::Recover(const AppEvents::AppSource& source) {
    return source.Url().empty() ? std::nullopt : _converter->Parse(source.Url());
}

std::optional<DeepLinkData> ParamDeepLinkRecoverer::Recover(const AppEvents::AppSource& source) {
    const std::string value = source.GetParameter(_param).value_or("");
    // Missing and empty parameters both mean no link. The check matters because
    // QueryDeepLinkConverter accepts empty text and would report a link that says nothing.
    return value.empty() ? std::nullopt : _converter->Parse(value);
}

} // namespace Brindle::Deeplink
