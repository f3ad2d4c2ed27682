/*
 * Joins two buses: _processor carries event objects of various types, _scriptProcessor carries
 * events with a name and arguments. Process turns a name into an object and puts it on the first
 * bus. OnEventObject hears the objects there and passes them on to the second, where the handlers
 * registered by name, by condition or for everything listen. Parsers and serializers translate
 * between the two forms.
 */
#include "game/rewards/script/ScriptEventProcessor.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"

#include <ranges>

namespace Lexmoor {

ScriptEventProcessor::ScriptEventProcessor() {
    // The handler below is registered for the base type Object and depends on derived events
    // reaching it.
    _processor.DerivedEventSupport = true;
    _processor.RegisterHandler<Object>(Bind<&ScriptEventProcessor::OnEventObject>(this));
}

// The caller's own handler is the key, since the bus holds a wrapper that the caller never sees.
// Unregistering takes that same handler.
void ScriptEventProcessor::Listen(Lifecycle::RegistrationKey key, std::function<void(const ScriptEvent&)> handler) {
    _scriptProcessor.DoRegisterHandler<ScriptEvent>(
        std::move(key),
        [handler](Nothing, const ScriptEvent& event, bool, const std::optional<Nothing>&) { handler(event); });
}

void ScriptEventProcessor::RegisterHandler(std::string name, ArgumentsHandler handler) {
    Listen(handler, [name, handler](const ScriptEvent& event) {
        // A handler registered under an empty name is never called, not even for nameless events.
        if (!name.empty() && event.Name == name)
            handler(event.Arguments);
    });
}

void ScriptEventProcessor::RegisterHandler(Handler handler) {
    Listen(handler, [handler](const ScriptEvent& event) { handler(event.Name, event.Arguments); });
}

void ScriptEventProcessor::RegisterHandler(std::shared_ptr<const IScriptCondition> condition, Handler handler) {
    Listen(handler, [condition, handler](const ScriptEvent& event) {
        // The condition must not be null, as it is used unchecked for each event.
        if (condition->Matches(event.Name, event.Arguments))
            handler(event.Name, event.Arguments);
    });
}

bool ScriptEventProcessor::UnregisterHandler(const Handler& handler) {
    return _scriptProcessor.DoUnregisterHandler<ScriptEvent>(handler);
}

bool ScriptEventProcessor::UnregisterArgumentsHandler(const ArgumentsHandler& handler) {
    return _scriptProcessor.DoUnregisterHandler<ScriptEvent>(handler);
}

void ScriptEventProcessor::RegisterBridge(IScriptEventsBridge* bridge) {
    // A bridge is loaded once, however often it is registered before Dispose. Only its pointer is
    // kept, so it has to live until then.
    if (!bridge || std::ranges::count(_bridges, bridge) > 0)
        return;
    bridge->Load(*this, _processor);
    _bridges.push_back(bridge);
}

void ScriptEventProcessor::Process(const std::string& name, const Attr& arguments) {
    // A parser may give no object; the event then goes straight to the script bus under its name.
    if (const EventObject event = Parse(name, arguments))
        _processor.Process(*event);
    else
        _scriptProcessor.Process(ScriptEvent(name, arguments));
}

EventObject ScriptEventProcessor::Parse(const std::string& name, const Attr& arguments) const {
    // Searched from the back, so the parser added last wins for a name that several share.
    for (const ScriptEventParser& parser : _parsers | std::views::reverse)
        if (parser.Name == name)
            return parser.Parse(arguments);
    return std::make_shared<ScriptEvent>(name, arguments);
}

EventObject ScriptEventProcessor::Parse(const Attr& data) const {
    // An event may be written as a list ["ask", 1], a dictionary with "name" and "args", or a bare
    // name without arguments.
    if (data.IsList())
        return Parse(data.AsList()[0].ToString(), data.AsList()[1]);
    if (data.IsDic())
        return Parse(data.AsDic().GetValue("name").ToString(), data.AsDic()["args"]);
    return Parse(data.ToString(), {});
}

void ScriptEventProcessor::OnEventObject(const Object& event) {
    if (const auto* named = As<const ScriptEvent>(&event)) {
        _scriptProcessor.Process(*named);
        return;
    }
    // Here the first in order that yields arguments wins and gives the event its name.
    for (const ScriptEventSerializer& serializer : _serializers) {
        if (const auto arguments = serializer.Serialize(event)) {
            _scriptProcessor.Process(ScriptEvent(serializer.Name, *arguments));
            return;
        }
    }
    // Still sent on without a name, so handlers for all events learn that something happened.
    _scriptProcessor.Process(ScriptEvent({}, {}));
}

void ScriptEventProcessor::Dispose() {
    // The list is emptied before the loop, so a bridge that touches it can't disturb the
    // iteration. Bridges go first, while both buses they were loaded with still stand.
    for (IScriptEventsBridge* bridge : std::exchange(_bridges, {}))
        bridge->Dispose();
    _processor.Dispose();
    _scriptProcessor.Dispose();
    _serializers.clear();
    _parsers.clear();
}

} // namespace Lexmoor
