#pragma once

#include "game/Forward.h"

#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"

namespace Lexmoor {

/// The base of configuration objects that check their data each time the game has loaded.
class DataValidate {
public:
    DataValidate() { SetAppEvents(FindService<AppEvents::IAppEvents>()); }
    DataValidate(const DataValidate&) : DataValidate() {}
    DataValidate& operator=(const DataValidate&) { return *this; }
    virtual ~DataValidate() { SetAppEvents(nullptr); }

    void SetAppEvents(AppEvents::IAppEvents* appEvents) {
        // The events of services that were cleared are gone.
        if (_appEvents && _generation == Dependency::Services::Generation())
            _appEvents->GameWasLoaded().Remove(_validate);
        _appEvents = appEvents;
        _generation = Dependency::Services::Generation();
        if (_appEvents)
            _appEvents->GameWasLoaded().Add(0, _validate);
    }

    virtual void Validate() {}

protected:
    /// For each resource that the object names; any name will do.
    void ValidateResources(std::string_view /*extraInfo*/, std::string_view /*resource*/) const {}

private:
    const Callback<> _validate = [this] { Validate(); };
    AppEvents::IAppEvents* _appEvents = nullptr;
    int _generation = 0;
};

} // namespace Lexmoor
