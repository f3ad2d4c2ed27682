#pragma once

// An event that a template can bind to operations, and code to listeners:
//
//     BoundEvent<> clicked;                          // in the class
//     fields.Field("clicked", clicked);              // in its VisitFields
//
//     clicked: panel.Close                           # in a template
//     clicked: [tabs.Select 3, click_sound.Play]     # several, with an argument
//
// A raise makes the template's calls first, then the listeners'.

#include "engine/base/Event.h"
#include "engine/base/Fields.h"

#include <vector>

namespace Engine {

template <class... Args>
class BoundEvent : private Event<Args...> {
    using Listeners = Event<Args...>;

public:
    using typename Listeners::Handler;

    using Listeners::Add;
    using Listeners::Remove;
    using Listeners::Subscribe;
    /// Removes every listener; what the template bound stays.
    void RemoveAll() { Listeners::Clear(); }

    /// How many calls the template bound.
    size_t BoundCount() const { return _bindings.size(); }

    void Raise(Args... args) const {
        const auto bindings = _bindings;
        for (const Binding& binding : bindings)
            if (EngineObject* target = binding.target)
                CallOperation(*target, binding.operation, binding.argument);
        Listeners::Raise(args...);
    }
    void operator()(Args... args) const { Raise(args...); }

    /// What `VisitFields` saves.
    std::vector<Binding>& SavedValue() { return _bindings; }

private:
    std::vector<Binding> _bindings;
};

} // namespace Engine
