#pragma once

// The objects of a template or scene file, made when they are first asked for. They are never active.

#include "engine/assets/AssetSource.h"
#include "engine/assets/language/ObjectBuilder.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {

class ObjectFile {
public:
    ObjectFile(std::string file, std::string text, ObjectBuilder::Roots roots)
        : _file(std::move(file)), _text(std::move(text)), _roots(roots) {}

    /// Holds the file's root objects. Faults are logged; what was understood is there.
    SceneObject& Container();
    const std::vector<Export>& Exports();

    /// True while `Container` works: who asks then stands in a circle of files and sees an unfinished one.
    bool IsBeingRead() const { return _isBeingRead; }

private:
    void Read();

    std::string _file;
    std::string _text;
    ObjectBuilder::Roots _roots;
    std::weak_ptr<AssetSource> _source = AssetSource::Current(); // where the file came from
    std::unique_ptr<SceneObject> _container;
    std::vector<Export> _exports;
    bool _isBeingRead = false;
};

} // namespace Engine
