/*
 * Holds the name of the scene that follows the intro, read from an asset at a fixed path or given
 * to the constructor.
 */
#pragma once

#include "framework/runtime/scenes/SceneField.h"

#include "engine/base/Asset.h"

#include <memory>

namespace Brindle::IntroAnimation {

/// Where the intro leads: `assets/IntroScreen/IntroScreen.asset`.
class IntroScreenData : public DataAsset {
public:
    // Without the `assets/` in front and the `.asset` at the end.
    static constexpr const char* ResourcePath = "IntroScreen/IntroScreen";

    IntroScreenData() = default;
    explicit IntroScreenData(ScenesManagement::SceneField nextScene) : _nextScene(std::move(nextScene)) {}

    /// A missing file is an `Exception`.
    static std::shared_ptr<IntroScreenData> Load();

    // Valid no longer than this object, so copy the string to keep it.
    const std::string& NextScene() const { return _nextScene; }

    void VisitFields(FieldVisitor& fields) override;

private:
    ScenesManagement::SceneField _nextScene;
};

} // namespace Brindle::IntroAnimation
