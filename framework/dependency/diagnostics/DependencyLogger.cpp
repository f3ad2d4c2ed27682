/*
 * Turns container callbacks into console lines made of an event word and a name. Callbacks that
 * get a key print it, those that get an object build a key from its type, and phases print their
 * enum name; they all end in Log. No state is kept between calls, so nested work can be told only
 * from the order of the Before and After lines.
 */
#include "framework/dependency/diagnostics/DependencyLogger.h"

#include "framework/dependency/IInitializable.h"

#include "engine/base/Console.h"
#include "engine/base/TypeName.h"

namespace Brindle::Dependency {
namespace {

// An absent tag and an empty one print alike: type Foo with tag a gives 'Foo [a]', without a tag
// it gives 'Foo'.
std::string NameOf(const BindingKey& key) {
    const std::string tag = key.Tag.value_or("");
    return "'" + ShortTypeName(*key.Type) + (tag.empty() ? "" : " [" + tag + "]") + "'";
}

void Log(std::string_view what, const std::string& name) { Console::Info(std::string(what) + " " + name); }

} // namespace

// The target comes as a bare type, so it is printed with the key's tag: IFoo with tag a bound to
// Foo reads 'IFoo [a]' to 'Foo [a]'.
void DependencyLogger::OnBind(const BindingKey& key, const std::type_info& toType, std::string_view description) {
    Log("Bind", NameOf(key) + " to " + NameOf({&toType, key.Tag}) + " - " + std::string(description));
}

void DependencyLogger::OnAlias(const BindingKey& key, const BindingKey& toKey, std::string_view) {
    Log("Alias", NameOf(key) + " for " + NameOf(toKey));
}

void DependencyLogger::BeforeResolution(const BindingKey& key) { Log("BeforeResolve", NameOf(key)); }
void DependencyLogger::AfterResolution(const BindingKey& key, Object*) { Log("AfterResolve", NameOf(key)); }
void DependencyLogger::AfterConsumption(const BindingKey& key, Object*) { Log("AfterConsumption", NameOf(key)); }
void DependencyLogger::BeforeInstantiation(const BindingKey& key) { Log("BeforeInstantiation", NameOf(key)); }
void DependencyLogger::AfterInstantiation(const BindingKey& key, Object*) { Log("AfterInstantiation", NameOf(key)); }
void DependencyLogger::BeforeSetup(const BindingKey& key) { Log("BeforeSetup", NameOf(key)); }
void DependencyLogger::AfterSetup(const BindingKey& key) { Log("AfterSetup", NameOf(key)); }

void DependencyLogger::StartPhase(InstallationPhase phase) { Log("StartPhase", EnumName(phase)); }
void DependencyLogger::EndPhase(InstallationPhase phase) { Log("EndPhase", EnumName(phase)); }

// An object arrives without its key, so this line can show no tag.
void DependencyLogger::BeforeInitialize(IInitializable& initializable) {
    Log("BeforeInitialize", NameOf({&TypeOf(initializable)}));
}
void DependencyLogger::AfterInitialize(IInitializable& initializable) {
    Log("AfterInitialize", NameOf({&TypeOf(initializable)}));
}
void DependencyLogger::BeforeInject(Object& instance) { Log("BeforeInject", NameOf({&TypeOf(instance)})); }
void DependencyLogger::AfterInject(Object& instance) { Log("AfterInject", NameOf({&TypeOf(instance)})); }

} // namespace Brindle::Dependency
