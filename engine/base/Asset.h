#pragma once

// Content: pictures, fonts, sounds, texts, data assets, templates. Assets are shared: everybody who shows or reads one
// holds a `shared_ptr`, so it outlives the screen that brought it.

#include "engine/base/Ref.h"

#include <memory>
#include <string>

namespace Engine {

class Asset : public EngineObject {
public:
    /// The last part of the path it was loaded from; empty for assets made at run time.
    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

private:
    std::string _name;
};

/// A configured asset: its settings are the fields it lists in `VisitFields`. Installers and settings are data assets.
class DataAsset : public Asset {
public:
    /// Around the reading and writing of the fields.
    virtual void BeforeWrite() {}
    virtual void AfterRead() {}
};

} // namespace Engine
