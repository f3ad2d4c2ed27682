#pragma once

#include <memory>
#include <type_traits>

namespace Brindle {

/// A copy of a record at an address that stays, to be handed to the phone's side of the program.
template <class T>
    requires std::is_trivially_copyable_v<T>
class UnmanagedMarshaledObject {
public:
    explicit UnmanagedMarshaledObject(const T& content) : _copy(std::make_unique<T>(content)) {}

    /// None once it is disposed.
    explicit operator void*() const { return _copy.get(); }
    void Dispose() { _copy = nullptr; }

private:
    std::unique_ptr<T> _copy;
};

} // namespace Brindle
