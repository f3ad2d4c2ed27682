/*
 * Binds empty texts and label extensions as defaults, so that code asking for these interfaces
 * gets an object even where `LocaleInstaller` binds none.
 */
#include "framework/locale/LocaleSupportInstaller.h"

#include "framework/locale/table/EmptyLocalization.h"
#include "framework/locale/text/EmptyTextLabelExtensions.h"

namespace Brindle::Locale {

void LocaleSupportInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.BindDefault<ILocalization>().ToSingle<EmptyLocalization>();
    container.BindDefault<ITextLabelExtensions>().ToSingle<EmptyTextLabelExtensions>();
}

} // namespace Brindle::Locale
