#include "platform/ads/AdNetwork.h"

#include "platform/ads/IAdDisplay.h"

#include "engine/base/MainThread.h"

namespace Engine {

bool AdNetwork::IsOnline() const { return _display && _display->IsOnline(); }

void AdNetwork::Record(const std::string& call, const std::string& argument) {
    Calls.push_back(argument.empty() ? call : call + " " + argument);
}

void AdNetwork::Answer(std::function<void()> answer) {
    if (!AnswersByItself)
        return;
    MainThread::Post([answer = std::move(answer), alive = std::weak_ptr(_alive)] {
        if (!alive.expired())
            answer();
    });
}

} // namespace Engine
