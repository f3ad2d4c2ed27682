/*
 * Puts pictures on images, from the package, an atlas or a bundle. The static functions settle
 * what can be answered at once and leave bundle downloads to a TextureLoadController on the
 * image's own object, which holds the path, options and spinner of one request. A loaded sprite is
 * shown directly or, if it is large, after its texture has been prepared. A failed one is replaced
 * by the default path before the error is reported.
 */
#include "game/ui/loading/TextureLoadManager.h"

#include "game/contracts/Session.h"
#include "game/ui/parts/SmallComponents.h"

#include "framework/core/logging/Log.h"

#include "engine/assets/Resources.h"
#include "engine/assets/Template.h"
#include "engine/graphics/SpriteAtlas.h"
#include "engine/scene/World.h"
#include "engine/ui/canvas/Image.h"
#include "engine/ui/canvas/RawImage.h"
#include "engine/ui/canvas/Screen.h"

namespace Lexmoor {
namespace {

/// From this width on, in screen pixels, drawing a picture would be felt in the frame.
constexpr float kLargePicture = 400;

/// Without a picture a tinted image shows as a plain box.
bool HasPicture(Graphic& graphic) {
    auto* image = graphic.To<Image>();
    return image ? image->GetSprite() != nullptr : graphic.To<RawImage>()->GetTexture() != nullptr;
}

// A RawImage has no sprite, so it gets the sprite's texture alone.
void SetPicture(Graphic& graphic, const std::shared_ptr<Sprite>& sprite) {
    graphic.SetEnabled(true);
    if (auto* image = graphic.To<Image>())
        image->SetSprite(sprite);
    else
        graphic.To<RawImage>()->SetTexture(sprite->GetTexture());
}

void Load(const std::string& path, Graphic& image, const Texture* shown, TextureLoadOptions options) {
    // Cancelling comes first on every path, or an earlier download could later cover the picture
    // chosen here.
    TextureLoadManager::CancelLoad(image);
    if (options.FromResources) {
        const auto sprite = Resources::Load<Sprite>(path);
        if (!sprite) {
            Log::e("Couldn't load texture " + path + " from Resources");
            return options.OnError();
        }
        SetPicture(image, sprite);
        options.OnSuccess();
    } else if (shown && !path.empty() && shown->Name() == path) {
        // The image's enabled state is not touched here. A caller that disabled the image has to
        // enable it again in OnSuccess.
        options.OnSuccess();
    } else {
        image.GetOrAdd<TextureLoadController>().LoadTexture(path, image, std::move(options));
    }
}

} // namespace

void TextureLoadManager::LoadTexture(const std::string& path, Image& image, TextureLoadOptions options) {
    Load(path, image, image.GetSprite() ? image.GetSprite()->GetTexture().get() : nullptr, std::move(options));
}

void TextureLoadManager::LoadTexture(const std::string& path, RawImage& rawImage, TextureLoadOptions options) {
    Load(path, rawImage, rawImage.GetTexture().get(), std::move(options));
}

void TextureLoadManager::ReplaceTexture(const std::string& path, Image& image, TextureLoadOptions options) {
    // A picture that already has the wanted name stays, and LoadTexture then reports success
    // without a download.
    if (image.GetSprite() && image.GetSprite()->GetTexture()->Name() != path)
        image.SetSprite(nullptr);
    if (path.empty())
        CancelLoad(image);
    else
        LoadTexture(path, image, std::move(options));
}

void TextureLoadManager::LoadOptionalImage(Image& image, const std::string& configAsset, ShowSpinner showSpinner,
                                           const std::string& defaultAsset, std::optional<Borders> sliceRect,
                                           Callback<> successCallback) {
    image.Object().SetActive(true);
    image.SetEnabled(false);
    // Runs once the image has its sprite. Borders belong to the sprite, so slicing wraps the same
    // texture in a new one. If the load fails this is not called and the image stays disabled.
    const auto show = [&image, sliceRect, successCallback] {
        image.SetEnabled(true);
        if (sliceRect)
            image.SetSprite(std::make_shared<Sprite>(image.GetSprite()->GetTexture(), *sliceRect));
        successCallback();
    };
    LoadTexture(IsSessionOffline() ? defaultAsset : configAsset, image,
                {.Spinner = showSpinner, .FactorScale = 0, .OnSuccess = Bind(&image, show)});
}

void TextureLoadManager::LoadTextureIfNoDefault(const std::string& spriteName, Image& image,
                                                const SpriteAtlas* defaultAtlas) {
    if (spriteName.empty() || !defaultAtlas)
        return;
    if (const auto sprite = defaultAtlas->Find(spriteName)) {
        // A bundle download still running for this image would otherwise replace the atlas sprite
        // when it ends.
        CancelLoad(image);
        SetPicture(image, sprite);
    } else {
        LoadTexture(spriteName, image);
    }
}

void TextureLoadManager::CancelLoad(const Graphic& image) {
    if (auto* controller = image.Get<TextureLoadController>())
        controller->CancelLoad();
}

void TextureLoadController::LoadTexture(std::string path, Graphic& image, TextureLoadOptions options) {
    CancelLoad();
    _image = &image;
    _path = std::move(path);
    _options = std::move(options);
    // The spinner is shown before the download starts, because a picture at hand is shown inside
    // that call and hides it again. In the reverse order it would stay on.
    if (_options.Spinner == ShowSpinner::TRUE)
        ShowBusy();
    if (!HasPicture(image))
        image.SetEnabled(false);
    Download();
}

// Stops both stages, the download and the wait for a prepared texture, so neither callback of the
// cancelled request is called.
void TextureLoadController::CancelLoad() {
    _bundleDownloader.CancelDownload();
    _drawing.Stop();
    HideSpinner();
}

// Only the spinner goes; the download continues and can still set the picture.
void TextureLoadController::OnDisable() { HideSpinner(); }

void TextureLoadController::Download() {
    _bundleDownloader.DownloadBundle(_path, "_png", Bind<&TextureLoadController::OnLoaded>(this),
                                     Bind<&TextureLoadController::OnFailed>(this));
}

void TextureLoadController::OnLoaded(const std::shared_ptr<Sprite>& sprite) {
    if (!_image || _image->IsDying())
        return;
    // An image 5 units wide at 100 pixels per unit covers 500 pixels and has its texture prepared
    // for that width; at 3 units, 300 pixels, it does without. Image types other than Simple are
    // not prepared, whatever their width.
    const float pixelsWide = GetTransform().WorldBounds().width * Screen::Current().PixelsPerUnit();
    const bool isWhole = !_image->To<Image>() || _image->To<Image>()->Type() == ImageType::Simple;
    const Task<> drawn = isWhole && pixelsWide >= kLargePicture ? sprite->GetTexture()->Prepare(pixelsWide) : Task<>();
    if (drawn.IsOver())
        Show(sprite);
    else
        _drawing = World::Current().StartRoutine(ShowWhenDrawn(sprite, drawn));
}

Routine TextureLoadController::ShowWhenDrawn(std::shared_ptr<Sprite> sprite, Task<> drawn) {
    // The component may be destroyed during the wait, so self is tested before the member _image
    // is read. The sprite is a parameter by value, which keeps it alive until then.
    const Ref<TextureLoadController> self = this;
    co_await drawn;
    if (self && _image && !_image->IsDying())
        Show(sprite);
}

void TextureLoadController::Show(const std::shared_ptr<Sprite>& sprite) {
    HideSpinner();
    SetPicture(*_image, sprite);
    // The options are moved out before the call, so a callback that loads another picture here
    // does not have its new options wiped.
    std::exchange(_options, {}).OnSuccess();
}

void TextureLoadController::OnFailed() {
    if (!_image || _image->IsDying())
        return;
    // With path "chest" and default "offer", the first failure sets _path to "offer" and downloads
    // again. If that fails too, both are equal and OnError follows. The options and the spinner
    // stay in place for the second try.
    if (!_options.DefaultPath.empty() && _options.DefaultPath != _path) {
        Log::e("Could not load " + _path + ", loading default " + _options.DefaultPath);
        _path = _options.DefaultPath;
        return Download();
    }
    HideSpinner();
    std::exchange(_options, {}).OnError();
}

void TextureLoadController::ShowBusy() {
    if (!_spinner || _spinner->IsDying())
        _spinner = InstantiateElement(&Object(), Resources::Load<Template>("Spinner"));
    if (!_spinner)
        return;
    // The spinner is square: a factor of 0.5 on an image 80 high gives 40 by 40.
    const float height = _options.FactorScale * GetTransform().Height();
    _spinner->GetTransform().SetSize({height, height});
    _spinner->SetActive(true);
}

// The object is only deactivated, so ShowBusy can use it again.
void TextureLoadController::HideSpinner() {
    if (_spinner)
        _spinner->SetActive(false);
}

} // namespace Lexmoor
