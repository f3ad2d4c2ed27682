#pragma once

// The game's bus of named events, as those who listen to it see it.

#include "game/model/Forward.h"

#include "engine/base/Event.h"

#include <string>

namespace Lexmoor {

class IScriptCondition {
public:
    virtual ~IScriptCondition() = default;
    virtual bool Matches(const std::string& name, const Attr& arguments) const = 0;
};

class IScriptEventProcessor {
public:
    using Handler = Callback<const std::string&, const Attr&>;

    virtual ~IScriptEventProcessor() = default;
    /// Calls the handler at once for every event that the condition matches.
    virtual void RegisterHandler(std::shared_ptr<const IScriptCondition> condition, Handler handler) = 0;
    /// May be called from a handler. Whether it was registered.
    virtual bool UnregisterHandler(const Handler& handler) = 0;
};

} // namespace Lexmoor
