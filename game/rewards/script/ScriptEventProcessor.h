#pragma once

// The bus of named events. Achievements raise their progress on it, and goals listen:
//
//     _events->RegisterHandler("GOLD_GAIN", Bind<&Quest::OnGold>(this));
//     _events->Process("GOLD_GAIN", arguments);
//
// Every handler has run when `Process` returns. What is registered or removed meanwhile counts from the next event on
// that comes from outside. An event whose name has a parser becomes an object first, for handlers of its type.

#include "game/model/goals/ScriptEvents.h"

#include "framework/core/attributes/Attr.h"
#include "framework/dependency/IDisposable.h"
#include "framework/ui/events/EventProcessor.h"

namespace Lexmoor {

class ScriptEventProcessor;
using EventObject = std::shared_ptr<Object>;

struct ScriptEvent : Object {
    ScriptEvent(std::string name, Attr arguments) : Name(std::move(name)), Arguments(std::move(arguments)) {}

    std::string Name;
    Attr Arguments;
};

/// Makes objects of the events of one name; none leaves an event as it is.
struct ScriptEventParser {
    std::string Name;
    std::function<EventObject(const Attr& arguments)> Parse;
};

/// Gives objects a name and arguments; none for those that aren't its own.
struct ScriptEventSerializer {
    std::string Name;
    std::function<std::optional<Attr>(const Object& event)> Serialize;
};

/// Brings events of its own types. Counts once it is bound.
class IScriptEventsBridge {
public:
    virtual ~IScriptEventsBridge() = default;
    virtual void Load(ScriptEventProcessor& bus, Lifecycle::EventProcessor<>& processor) = 0;
    virtual void Dispose() = 0;
};

class ScriptEventProcessor : public Object, public IScriptEventProcessor, public Dependency::IDisposable {
public:
    using ArgumentsHandler = Callback<const Attr&>;

    ScriptEventProcessor();

    // A handler that is registered already stays as it is.
    void RegisterHandler(std::string name, ArgumentsHandler handler);
    void RegisterHandler(Handler handler);
    void RegisterHandler(std::shared_ptr<const IScriptCondition> condition, Handler handler) override;
    bool UnregisterHandler(const Handler& handler) override;
    bool UnregisterArgumentsHandler(const ArgumentsHandler& handler);

    /// Of two with one name the later one counts.
    void RegisterParser(ScriptEventParser parser) { _parsers.push_back(std::move(parser)); }
    void RegisterSerializer(ScriptEventSerializer serializer) { _serializers.push_back(std::move(serializer)); }
    void RegisterBridge(IScriptEventsBridge* bridge);

    void Process(const std::string& name, const Attr& arguments = {});
    EventObject Parse(const std::string& name, const Attr& arguments) const;
    /// From "name", ["name", arguments] or {"name": ..., "args": ...}.
    EventObject Parse(const Attr& data) const;

    void Dispose() override;

private:
    void Listen(Lifecycle::RegistrationKey key, std::function<void(const ScriptEvent&)> handler);
    void OnEventObject(const Object& event);

    Lifecycle::EventProcessor<> _processor;
    Lifecycle::EventProcessor<ScriptEvent> _scriptProcessor;
    std::vector<ScriptEventParser> _parsers;
    std::vector<ScriptEventSerializer> _serializers;
    std::vector<IScriptEventsBridge*> _bridges;
};

} // namespace Lexmoor
