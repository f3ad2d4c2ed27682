/*
 * Holds what the ad networks share: the log of calls, the borrowed display, and the way answers
 * are posted to the main thread.
 */
#include "platform/ads/AdNetwork.h"

#include "engine/base/Exception.h"
#include "engine/base/MainThread.h"
#include "platform/ads/IAdDisplay.h"

namespace Engine {

bool AdNetwork::IsOnline() const { return _display && _display->IsOnline(); }

IAdDisplay& AdNetwork::Display() const {
    if (!_display)
        throw InvalidOperationException("Nobody has brought an IAdDisplay, on which adverts could be shown.");
    return *_display;
}

void AdNetwork::Record(const std::string& call, const std::string& argument) {
    Calls.push_back(argument.empty() ? call : call + " " + argument);
}

void AdNetwork::Answer(std::function<void()> answer) {
    if (!AnswersByItself)
        return;
    // The weak pointer expires with the network, so an answer that captured `this` is dropped once
    // the network is destroyed.
    MainThread::Post([answer = std::move(answer), alive = std::weak_ptr(_alive)] {
        if (!alive.expired())
            answer();
    });
}

} // namespace Engine
