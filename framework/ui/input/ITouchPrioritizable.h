#pragma once

namespace Brindle::EventSystems {

/// Something touchable that can lie over others without being in front of them.
class ITouchPrioritizable {
public:
    virtual ~ITouchPrioritizable() = default;
    virtual int TouchPriority() const = 0;
};

} // namespace Brindle::EventSystems
