/*
 * Turns the events "action.base.run_script", "action.log" and "action.wait" into typed objects and
 * carries them out. A parser builds the object from an event's arguments, and the bridge's handler
 * for that type does the work, at once or, for a wait's inner action, later. The installer binds
 * one bus with this bridge and hands the bound bridges to the bus in Initialize. Started scripts
 * and open waits stay with the bridge until Dispose.
 */
#include "game/rewards/script/ScriptEventsInstaller.h"

#include "framework/core/attributes/AttrDic.h"
#include "framework/core/attributes/AttrList.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include <list>

namespace Lexmoor {
namespace {

struct RunScriptAction : Object {
    ScriptModel Script;
};

struct LogAction : Object {
    bool IsError = false;
    std::string Message;
};

struct WaitAction : Object {
    float Seconds = 0;
    EventObject Action;
};

EventObject ParseRunScript(const Attr& arguments) {
    auto action = std::make_shared<RunScriptAction>();
    action->Script = ScriptModel::Parse(arguments, ScriptConditionFamily::Configuration);
    return action;
}

// A plain value is the message itself; otherwise it stands under "msg". Only the exact type
// "error" sets IsError.
EventObject ParseLog(const Attr& arguments) {
    auto action = std::make_shared<LogAction>();
    action->IsError = arguments.AsDic().GetValue("type") == "error";
    action->Message = (arguments.IsValue() ? arguments : arguments.AsDic()["msg"]).ToString();
    return action;
}

class ScriptBridge : public Object, public IScriptEventsBridge, public Dependency::IInjectable {
public:
    void InjectMembers(Dependency::Injector& injector) override { injector.Required(_runner); }

    // Keeps plain pointers to both, so they have to outlive the handlers and waits. ParseWait
    // needs _bus for the inner action.
    void Load(ScriptEventProcessor& bus, Lifecycle::EventProcessor<>& processor) override {
        _bus = &bus;
        _processor = &processor;
        processor.RegisterHandler<RunScriptAction>(Bind<&ScriptBridge::OnRunScript>(this));
        processor.RegisterHandler<LogAction>(Bind<&ScriptBridge::OnLog>(this));
        processor.RegisterHandler<WaitAction>(Bind<&ScriptBridge::OnWait>(this));
        bus.RegisterParser({"action.base.run_script", ParseRunScript});
        bus.RegisterParser({"action.log", ParseLog});
        bus.RegisterParser({"action.wait", [this](const Attr& arguments) { return ParseWait(arguments.AsDic()); }});
    }

    void Dispose() override {
        _scripts.clear();
        // The member is empty before the first Stop, so nothing that Stop sets off can change the
        // vector under the loop.
        for (const RoutineHandle& wait : std::exchange(_waits, {}))
            wait.Stop();
    }

private:
    // The inner action is parsed now, not after the wait: {"secs": 2.5, "action": ["action.log",
    // {"type": "error", "msg": "late"}]} holds a LogAction that is processed 2.5 seconds later.
    EventObject ParseWait(const AttrDic& arguments) const {
        auto action = std::make_shared<WaitAction>();
        action->Seconds = arguments.GetValue("secs").ToFloat();
        action->Action = _bus->Parse(arguments["action"]);
        return action;
    }

    void OnRunScript(const RunScriptAction& action) {
        // Finished scripts are dropped only when the next one starts. A list keeps the others at
        // their addresses, even if a running script starts a further one.
        _scripts.remove_if([](const Script& script) { return script.IsFinished(); });
        _scripts.emplace_back(*_bus, action.Script).Run();
    }

    void OnLog(const LogAction& action) {
        if (action.IsError)
            Log::e(action.Message + " - ");
    }

    void OnWait(const WaitAction& action) {
        std::erase_if(_waits, [](const RoutineHandle& wait) { return wait.IsOver(); });
        _waits.push_back(_runner->StartRoutine(ProcessAfter(action.Seconds, action.Action)));
    }

    // Takes its parameters by value, since the coroutine may outlive the WaitAction they come
    // from.
    Routine ProcessAfter(float seconds, EventObject event) {
        co_await Seconds(seconds);
        if (event)
            _processor->Process(*event);
    }

    Scheduler::IRoutineRunner* _runner = nullptr;
    ScriptEventProcessor* _bus = nullptr;
    Lifecycle::EventProcessor<>* _processor = nullptr;
    std::list<Script> _scripts;
    std::vector<RoutineHandle> _waits;
};

} // namespace

void ScriptsConfig::Parse(const AttrDic& config) {
    // A configuration that is read again replaces the scripts instead of adding to them.
    Scripts.clear();
    for (const Attr& script : config["scripts"].AsList())
        Scripts.push_back(ScriptModel::Parse(script, ScriptConditionFamily::Configuration));
}

void ScriptEventsInstaller::InstallBindings(Dependency::IBindingContainer& container) {
    container.Bind<IInitializable>().ToInstance(this);
    container.Bind<ScriptEventProcessor>().ToSingle();
    // Both lookups lead to the single bus above, so the bus that handlers register on is also the
    // one that gets disposed of.
    container.Bind<IScriptEventProcessor>().ToLookup<ScriptEventProcessor>();
    container.Bind<Dependency::IDisposable>().ToLookup<ScriptEventProcessor>();
    container.Bind<IScriptEventsBridge>().ToSingle<ScriptBridge>();
    BindConfigSection<ScriptsConfig>(container);
}

void ScriptEventsInstaller::Initialize(Dependency::IResolutionContainer& container) {
    auto* bus = container.Resolve<ScriptEventProcessor>();
    for (IScriptEventsBridge* bridge : container.ResolveList<IScriptEventsBridge>())
        bus->RegisterBridge(bridge);
}

} // namespace Lexmoor
