#pragma once

// The landscape behind the board. A new one fades in over the one before it.

#include "game/board/Forward.h"

#include "framework/core/utils/DateTime.h"

#include "engine/animation/Tween.h"
#include "engine/base/Event.h"

#include <string>

namespace Lexmoor {

class CustomBackground;
class MapModel;

class BoardBackgroundLoader : public Component {
public:
    /// A new one is in place, and begins to fade in.
    Event<> BackgroundReady;

    void Init(const MapModel* mapModel) { _mapModel = mapModel; }
    /// None changes nothing.
    void SetOldBackground(const std::shared_ptr<Texture>& texture);
    void ShowOldBackground();

    /// Shows the landscape of the level's place on the map, and fetches the next world's ahead.
    void LoadLevelBackground(int levelNumber);
    /// The endless replay says which one comes next.
    void LoadRandomLevelBackground(const std::string& background, const std::string& particles);
    void LoadDailyBackground(const DateTime& date);
    void LoadCustomBackground(const CustomBackground& custom);

    /// The name of the one that was loaded last.
    const std::string& LoadedTexture() const { return _loadedTexture; }
    std::shared_ptr<Texture> CurrentBackground() const;
    /// The same as the current one, once that has faded in.
    std::shared_ptr<Texture> OldBackground() const;

    void VisitFields(FieldVisitor& fields) override;

private:
    /// Empty when the map has none for the level, or it is loaded.
    std::string BackgroundToLoad(int levelNumber) const;
    void Load(const std::string& name, const std::string& particles);
    void OnBackgroundReady();
    void OnFaded();

    Ref<RawImage> _background;
    Ref<RawImage> _oldBackground;
    Ref<SceneObject> _fxContainer;

    const MapModel* _mapModel = nullptr;
    std::string _loadedTexture;
    std::string _particlesToLoad;
    Tween _fade;
};

} // namespace Lexmoor
