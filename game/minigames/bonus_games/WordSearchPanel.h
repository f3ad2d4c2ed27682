#pragma once

#include "game/ui/Forward.h"

#include "engine/scene/Component.h"

namespace Lexmoor {

/// Counts the words of a word search, beside the frame of each bonus game.
class WordSearchPanel : public Component {
public:
    void ShowScore(int words);
    /// Where points fly, and what they look like.
    SceneObject& PointIcon() const { return *_icon; }
    const std::shared_ptr<Template>& PointTemplate() const { return _pointTemplate; }

    void VisitFields(FieldVisitor& fields) override;

private:
    Ref<SceneObject> _icon;
    Ref<Text> _count;
    std::shared_ptr<Template> _pointTemplate;
};

} // namespace Lexmoor
