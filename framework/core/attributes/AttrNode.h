#pragma once

// What the handles of a tree share. Lives as long as somebody holds it.

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <string>

namespace Brindle::Json {
class JsonWriter;
}

namespace Brindle::Attributes {

class Attr;

enum class AttrType : std::int32_t { VALUE = 0, DICTIONARY = 1, LIST = 2 };

class AttrNode {
public:
    /// Its maker is the first holder.
    explicit AttrNode(AttrType type) : Type(type) {}
    AttrNode(const AttrNode&) = delete;
    AttrNode& operator=(const AttrNode&) = delete;
    virtual ~AttrNode() = default;

    virtual Attr Clone() const = 0;
    /// `other` is of the same type.
    virtual bool Equals(const AttrNode& other) const = 0;
    virtual size_t Hash() const = 0;
    virtual void AppendTo(std::string& text) const = 0;
    virtual void WriteTo(Json::JsonWriter& writer) const = 0;

    void Hold() { _holders.fetch_add(1, std::memory_order_relaxed); }
    void Release() {
        // The only holder needs no costly subtraction: nobody else can come in between.
        if (_holders.load(std::memory_order_acquire) == 1 || _holders.fetch_sub(1, std::memory_order_acq_rel) == 1)
            delete this;
    }

    const AttrType Type;

private:
    std::atomic<std::uint32_t> _holders = 1;
};

} // namespace Brindle::Attributes
