#pragma once

// The last errors lie in the player document, where the support finds them.

#include "game/model/Sections.h"
#include "game/model/player/GameErrors.h"

#include "framework/dependency/IInjectable.h"

#include <deque>

namespace Lexmoor {

/// Each one that is bound is asked.
class IErrorStorageDataProvider {
public:
    virtual ~IErrorStorageDataProvider() = default;

    virtual std::string Key() const = 0;
    virtual void ParseErrorData(const AttrDic& data) = 0;
    /// False while it has nothing to store.
    virtual bool TrySerializeErrorData(AttrDic& data) const = 0;
};

class GameErrorStorageManager : public Object, public IPlayerSection, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;
    void Parse(const AttrDic& document) override;
    void Serialize(AttrDic& document) const override;

private:
    std::vector<IErrorStorageDataProvider*> _providers;
};

/// The failed synchronisations. They outlive a restart, which most of them cause.
class SyncErrorStorageDataProvider : public Object, public IErrorStorageDataProvider, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override;

    std::string Key() const override { return "sync_errors"; }
    void ParseErrorData(const AttrDic& data) override;
    bool TrySerializeErrorData(AttrDic& data) const override;

private:
    void OnDependencyReady();
    void OnSyncErrorHandled(const ErrorPtr& error, SyncErrorResponse response);
    void Store(std::string_view text);

    GameErrorEvents* _errorEvents = nullptr;
    std::deque<std::string> _errors;
};

} // namespace Lexmoor
