#pragma once

#include "framework/Forward.h"

#include <optional>

namespace Brindle::Hardware {

/// A value that is read when it is first asked for, then kept. A reading that fails or gives none is tried again.
template <class T>
class Cached {
public:
    template <class Read>
    T Get(Read read) {
        if (!_value)
            _value = read();
        return _value.value_or(T());
    }

private:
    std::optional<T> _value;
};

} // namespace Brindle::Hardware
