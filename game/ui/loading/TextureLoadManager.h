#pragma once

// From a picture's name to the shown picture:
//
//     TextureLoadManager::LoadTexture("world_001_stage_01", *_background);
//     TextureLoadManager::LoadTexture(offer.Picture, *_art, {.Spinner = ShowSpinner::TRUE, .DefaultPath = "offer"});
//
// The name is the file's path below a folder `bundled/`, without its extension. What is at hand is reported inside the
// call. A new request for an image, and the image's end, cancel the running one. An image without a picture is disabled
// until it gets its first one.

#include "game/ui/Forward.h"
#include "game/ui/loading/BundleDownloader.h"

#include "engine/base/Task.h"
#include "engine/graphics/Sprite.h"
#include "engine/scene/Component.h"

#include <optional>

namespace Lexmoor {

enum class ShowSpinner { TRUE, FALSE };

struct TextureLoadOptions {
    ShowSpinner Spinner = ShowSpinner::FALSE;
    /// The spinner's height as a part of the image's.
    float FactorScale = 0.5f;
    Callback<> OnSuccess = {};
    Callback<> OnError = {};
    /// The path is one of the package, not a bundle's.
    bool FromResources = false;
    /// Tried once when the picture fails.
    std::string DefaultPath = {};
};

class TextureLoadManager {
public:
    static void LoadTexture(const std::string& path, Image& image, TextureLoadOptions options = {});
    static void LoadTexture(const std::string& path, RawImage& rawImage, TextureLoadOptions options = {});
    /// For an image that belongs to something else now: what it showed is gone at once, and without a name nothing
    /// comes.
    static void ReplaceTexture(const std::string& path, Image& image, TextureLoadOptions options = {});

    /// `defaultAsset` in an offline session. The image is disabled until a picture is there.
    static void LoadOptionalImage(Image& image, const std::string& configAsset, ShowSpinner showSpinner,
                                  const std::string& defaultAsset, std::optional<Borders> sliceRect = {},
                                  Callback<> successCallback = {});
    /// From the atlas when it has the sprite; without an atlas nothing happens.
    static void LoadTextureIfNoDefault(const std::string& spriteName, Image& image, const SpriteAtlas* defaultAtlas);

    /// For whoever gives the image a picture himself.
    static void CancelLoad(const Graphic& image);
};

/// Put on an image's object for its first picture from a bundle.
class TextureLoadController : public Component {
public:
    /// `image` is an `Image` or a `RawImage`.
    void LoadTexture(std::string path, Graphic& image, TextureLoadOptions options);
    void CancelLoad();

    void OnDisable() override;
    void OnDestroy() override { CancelLoad(); }

private:
    void Download();
    void OnLoaded(const std::shared_ptr<Sprite>& sprite);
    Routine ShowWhenDrawn(std::shared_ptr<Sprite> sprite, Task<> drawn);
    void Show(const std::shared_ptr<Sprite>& sprite);
    void OnFailed();
    void ShowBusy();
    void HideSpinner();

    Ref<Graphic> _image;
    Ref<SceneObject> _spinner;
    std::string _path;
    TextureLoadOptions _options;
    BundleDownloader<Sprite> _bundleDownloader;
    RoutineHandle _drawing;
};

} // namespace Lexmoor
