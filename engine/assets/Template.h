#pragma once

// A part of a screen, written in a file and copied as often as needed; `assets/README.md` explains the language.
//
//     auto row = Resources::Load<Template>("widgets/row");        // assets/widgets/row.template
//     SceneObject& first = row->Instantiate(&list);

#include "engine/assets/Forward.h"
#include "engine/base/Asset.h"
#include "engine/scene/Forward.h"

#include <memory>
#include <string>
#include <vector>

namespace Engine {

enum class CopyName { Marked, Same };

class Template : public Asset {
public:
    /// `text` is read when the template is first used; what is wrong with it is logged then.
    Template(const std::string& path, std::string text);
    ~Template() override;

    /// What the copies are made of: never active and in no scene.
    SceneObject& Root();

    /// A copy below `parent`, or at the root of the active scene, named "<name>(Clone)" or just as the template.
    SceneObject& Instantiate(SceneObject* parent = nullptr, CopyName name = CopyName::Marked);

    // For templates that use this one.
    const std::vector<Export>& Exports();
    /// True while its file is read: who asks then stands in a circle of templates.
    bool IsBeingRead() const;

private:
    std::unique_ptr<ObjectFile> _file;
};

} // namespace Engine
