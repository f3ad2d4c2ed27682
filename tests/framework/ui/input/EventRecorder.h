#pragma once

#include "engine/ui/controls/EventTrigger.h"

#include <string>
#include <utility>

namespace Tests {

/// Takes events of every kind and writes down who got which.
class EventRecorder : public Engine::EventTrigger, public Engine::IEndScrollHandler {
public:
    void OnEndScroll(Engine::PointerData& pointer) override { Handle(Engine::Events::kEndScroll, pointer); }

    /// What has come since the last call.
    static std::string Take() { return std::exchange(Trace(), {}); }

protected:
    void Handle(const Engine::EventKind& kind, Engine::EventData&) override {
        Trace() += Name() + ":" + Engine::EnumName(kind.Type()) + " ";
    }

private:
    static std::string& Trace() {
        static std::string trace;
        return trace;
    }
};

} // namespace Tests
