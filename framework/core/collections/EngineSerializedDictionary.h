#pragma once

#include "framework/Forward.h"

#include "engine/base/Fields.h"

#include <algorithm>
#include <map>
#include <vector>

namespace Brindle::Collections {

/// A dictionary that templates and data assets can hold. It is saved as two parallel lists: of repeated keys the last
/// one counts, and what has no partner in the other list is ignored.
template <class TKey, class TValue>
class EngineSerializedDictionary {
public:
    /// False, and `value` its type's default, when the key is not there.
    bool TryGetValue(const TKey& key, TValue& value) const {
        const size_t index = IndexOf(key);
        value = index < Size() ? _valueData[index] : TValue();
        return index < Size();
    }

    void Set(const TKey& key, TValue value) {
        const size_t index = IndexOf(key);
        _keyData.resize(std::max(Size(), index + 1));
        _valueData.resize(_keyData.size());
        _keyData[index] = key;
        _valueData[index] = std::move(value);
    }

    void Clear() {
        _keyData.clear();
        _valueData.clear();
    }

    std::map<TKey, TValue> ToMap() const {
        std::map<TKey, TValue> map;
        for (size_t i = 0; i < Size(); ++i)
            map[_keyData[i]] = _valueData[i];
        return map;
    }

    void VisitFields(FieldVisitor& fields) {
        fields.Field("keyData", _keyData);
        fields.Field("valueData", _valueData);
    }

private:
    size_t Size() const { return std::min(_keyData.size(), _valueData.size()); }

    /// The last pair with this key, else the end.
    size_t IndexOf(const TKey& key) const {
        for (size_t i = Size(); i-- > 0;)
            if (_keyData[i] == key)
                return i;
        return Size();
    }

    std::vector<TKey> _keyData;
    std::vector<TValue> _valueData;
};

} // namespace Brindle::Collections
