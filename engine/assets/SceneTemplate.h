#pragma once

// The objects that a scene starts with: a `.scene` file, written like a template but with any number of root objects.

#include "engine/assets/Forward.h"
#include "engine/base/Asset.h"
#include "engine/scene/Forward.h"

#include <memory>
#include <string>

namespace Engine {

class SceneTemplate : public Asset {
public:
    SceneTemplate(const std::string& path, std::string text);
    ~SceneTemplate() override;

    /// Reads the file now rather than with the first copy.
    void Prepare();

    /// Adds copies of all objects; their hooks run when all are there.
    void AddTo(Scene& scene);

private:
    std::unique_ptr<ObjectFile> _file;
};

} // namespace Engine
