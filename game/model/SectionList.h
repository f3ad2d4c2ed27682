#pragma once

#include "game/model/Forward.h"

#include <typeinfo>
#include <vector>

namespace Lexmoor {

[[noreturn]] void RaiseMissingSection(const std::type_info& type);

/// Gives a model its sections (Sections.h) by their types.
template <class Section>
class SectionList {
public:
    /// None when no feature brings it.
    template <class T>
    T* Find() const {
        for (Section* section : _sections)
            if (auto* found = dynamic_cast<T*>(section))
                return found;
        return nullptr;
    }

    template <class T>
    T& Get() const {
        if (T* found = Find<T>())
            return *found;
        RaiseMissingSection(typeid(T));
    }

    void AddSection(Section& section) { _sections.push_back(&section); }
    const std::vector<Section*>& Sections() const { return _sections; }

private:
    std::vector<Section*> _sections;
};

} // namespace Lexmoor
