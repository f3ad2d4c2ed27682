/*
 * Updates registered objects once per pass, each at its own interval and by its own kind of time.
 * An Add wraps the object in a closure with a timer and a time source and puts it on a waiting
 * list, which Synchronise merges into the walked list. Update advances the sources before the
 * walk, so the closures read the time of the same pass.
 */
#include "framework/runtime/scheduler/UpdateScheduler.h"

#include "engine/base/Clock.h"
#include "engine/base/Exception.h"

#include <algorithm>
#include <optional>
#include <type_traits>
#include <utility>

namespace Brindle::Scheduler {
namespace {

template <class T>
class Timer {
public:
    explicit Timer(T interval) : _interval(interval) {}

    /// The time to report; none while the interval is not over. At most one interval per pass: the rest follows later.
    std::optional<T> Step(T delta) {
        if (_interval <= 0)
            return delta;
        _current += delta;
        if (_current < _interval)
            return std::nullopt;
        // The surplus is kept, so the rhythm does not drift: with an interval of 100 and a delta
        // of 250, 100 is reported and 150 stays, enough for the next pass to report 100 again.
        _current -= _interval;
        return _interval;
    }

private:
    T _interval;
    // Whole numbers are summed in 64 bits, since an interval near the limit of `int` plus a delta
    // could overflow it.
    std::conditional_t<std::is_integral_v<T>, std::int64_t, T> _current = 0;
};

template <class Mode, class T>
const DeltaTimeSource<T>& GetSource(std::map<Mode, DeltaTimeSource<T>>& sources, Mode mode) {
    // Sources are made on first use. The closures keep references to them, which stay valid
    // because a `std::map` does not move its entries on insertion.
    const auto found = sources.find(mode);
    return found != sources.end() ? found->second : sources.emplace(mode, MakeSource(mode)).first->second;
}

template <class T, class Call>
std::function<void()> WhenDue(const DeltaTimeSource<T>& source, T interval, Call call) {
    return [&source, timer = Timer<T>(interval), call]() mutable {
        if (const auto delta = timer.Step(source.Value()))
            call(*delta);
    };
}

} // namespace

void UpdateScheduler::Add(IUpdateable* elm, UpdateableTimeMode mode, float interval) {
    if (elm)
        DoAdd(elm, WhenDue(GetSource(_floatSources, mode), interval, [elm](float) { elm->Update(); }));
}

void UpdateScheduler::Add(IDeltaUpdateable<>* elm, UpdateableTimeMode mode, float interval) {
    if (elm)
        DoAdd(elm, WhenDue(GetSource(_floatSources, mode), interval, [elm](float delta) { elm->Update(delta); }));
}

void UpdateScheduler::Add(IDeltaUpdateable<int>* elm, UpdateableTimeIntMode mode, int interval) {
    if (elm)
        DoAdd(elm, WhenDue(GetSource(_intSources, mode), interval, [elm](int delta) { elm->Update(delta); }));
}

template <class Updateable>
void UpdateScheduler::DoAdd(Updateable* elm, std::function<void()> update) {
    const void* const object = Identity(elm);
    std::erase_if(_elementsToAdd, [&](const Registration& added) { return added.Object == object; });
    _elementsToAdd.push_back({object, elm, As<const EngineObject>(elm), std::move(update)});
    _dirty = true;
}

// Entries of the walked list are only marked here, since erasing one could destroy the closure
// that is running; Synchronise erases them.
void UpdateScheduler::DoRemove(const void* object, const void* part) {
    if (!object)
        return;
    // In the destructor of a base the rest of the object is gone already, and only the part is the same.
    const auto isObject = [&](const Registration& element) { return element.Object == object || element.Part == part; };
    std::erase_if(_elementsToAdd, isObject);
    // Removed objects may be destroyed at once, so a walk under way must not call them any more.
    for (Registration& element : _elements)
        if (isObject(element))
            element.Object = element.Part = nullptr;
    _dirty = true;
}

bool UpdateScheduler::DoContains(const void* object) const {
    const auto isObject = [&](const Registration& element) {
        return element.Object == object && !element.Life.IsDestroyed();
    };
    return object && (std::ranges::any_of(_elements, isObject) || std::ranges::any_of(_elementsToAdd, isObject));
}

void UpdateScheduler::Update(float scaledDt, float unscaledDt) {
    Synchronise();
    UpdateSources(scaledDt, unscaledDt);
    UpdateElements();
    // Frees what was removed during the walk. If the walk raised an error, `_dirty` stays set and
    // the next pass does it.
    Synchronise();
}

void UpdateScheduler::Synchronise() {
    if (!std::exchange(_dirty, false))
        return;
    // Removed entries go first, so an object that was removed and added again moves to the end,
    // while one that was merely added again is replaced in its place.
    std::erase_if(_elements, [](const Registration& element) { return !element.Object || element.Life.IsDestroyed(); });
    for (Registration& added : std::exchange(_elementsToAdd, {})) {
        const auto found = std::ranges::find(_elements, added.Object, &Registration::Object);
        if (found != _elements.end())
            *found = std::move(added);
        else
            _elements.push_back(std::move(added));
    }
}

void UpdateScheduler::UpdateSources(float scaledDt, float unscaledDt) {
    const PassTime pass{scaledDt, unscaledDt, Clock::Current().UtcTicks()};
    for (auto& [mode, source] : _floatSources)
        source.Update(pass);
    for (auto& [mode, source] : _intSources)
        source.Update(pass);
}

void UpdateScheduler::UpdateElements() {
    ErrorCollector errors;
    // The object is looked at just before its call, because an earlier one in the same walk may
    // have removed or destroyed it.
    for (const Registration& element : _elements)
        if (element.Life.IsDestroyed())
            _dirty = true;
        else if (element.Object)
            errors.Try(element.Update);
    errors.RaiseAll();
}

} // namespace Brindle::Scheduler
