#pragma once

#include "engine/base/Object.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Engine {

class IAdDisplay;

/// The code by which networks tell errors apart, and a text for the log.
struct AdNetworkError {
    int Code = 0;
    std::string Description;
};

/// A network for adverts as this desktop plays it: it connects to nothing, and shows demo adverts.
class AdNetwork : public Object {
public:
    void SetDisplay(IAdDisplay* display) { _display = display; }

    /// Off: it answers nothing, so that a test can raise its events instead.
    bool AnswersByItself = true;
    /// All that it was told, in order: "setConsent true".
    std::vector<std::string> Calls;

protected:
    bool HasDisplay() const { return _display; }
    bool IsOnline() const;
    IAdDisplay& Display() const;
    void Record(const std::string& call, const std::string& argument = {});
    /// Networks answer in a later frame.
    void Answer(std::function<void()> answer);

private:
    IAdDisplay* _display = nullptr;
    std::shared_ptr<char> _alive = std::make_shared<char>();
};

} // namespace Engine
