/*
 * Changes the picture behind the board without a gap, using two images. The old one covers the
 * view while a texture loads into the other, then fades out and takes over the new texture, ready
 * to cover the next change. Particles are dealt with once the fade is over. _loadedTexture holds
 * the name last asked for, and lets level and custom backgrounds skip a load that would repeat it.
 */
#include "game/board/screen/BoardBackgroundLoader.h"

#include "game/cosmetics/items/CustomItems.h"
#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/effects/Fx.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/dependency/Service.h"

#include "engine/assets/Resources.h"
#include "engine/base/Fields.h"
#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/RawImage.h"

namespace Lexmoor {

void BoardBackgroundLoader::SetOldBackground(const std::shared_ptr<Texture>& texture) {
    if (texture)
        _oldBackground->SetTexture(texture);
}

void BoardBackgroundLoader::ShowOldBackground() {
    // A fade still running would go on lowering the alpha that is set to 1 here.
    _fade.Kill();
    _oldBackground->SetAlpha(1);
    _oldBackground->SetEnabled(true);
    _background->SetEnabled(false);
}

void BoardBackgroundLoader::LoadLevelBackground(int levelNumber) {
    if (!_mapModel)
        return;
    if (const std::string name = BackgroundToLoad(levelNumber); !name.empty())
        Load(name, _mapModel->GetCellDataForLevel(levelNumber)->BackgroundParticles);
    // On the last level of a world the next picture is fetched ahead: if level 21 opens a world,
    // level 20 asks for its background.
    if (_mapModel->IsFirstLevelOfWorld(levelNumber + 1))
        Service<AssetBundleManager>().DownloadPngAsyncRequestAndForget(BackgroundToLoad(levelNumber + 1));
}

std::string BoardBackgroundLoader::BackgroundToLoad(int levelNumber) const {
    const PathPointData* point = _mapModel->GetPathPointDataForLevel(levelNumber);
    return point && point->LevelBackground != _loadedTexture ? point->LevelBackground : "";
}

void BoardBackgroundLoader::LoadRandomLevelBackground(const std::string& background, const std::string& particles) {
    // Loads even if the name is the one already loaded, unlike the level and custom ways.
    Load(background, particles);
}

void BoardBackgroundLoader::LoadCustomBackground(const CustomBackground& custom) {
    if (custom.Image != _loadedTexture)
        Load(custom.Image, custom.Particles);
}

void BoardBackgroundLoader::LoadDailyBackground(const DateTime& date) {
    ShowOldBackground();
    TextureLoadManager::LoadTexture(
        "DailyPuzzles/Backgrounds/daily_" + std::to_string(date.DayOfWeek() + 1), *_background,
        {.OnSuccess = Bind<&BoardBackgroundLoader::OnBackgroundReady>(this), .FromResources = true});
}

void BoardBackgroundLoader::Load(const std::string& name, const std::string& particles) {
    ShowOldBackground();
    // Noted before the load ends, so a repeated request is skipped meanwhile. A failure clears it,
    // and the old picture stays in view.
    _loadedTexture = name;
    _particlesToLoad = particles;
    TextureLoadManager::LoadTexture(
        name, *_background,
        {.OnSuccess = Bind<&BoardBackgroundLoader::OnBackgroundReady>(this),
         .OnError = Bind(this, [this] { _loadedTexture.clear(); })}); // the next level asks again
}

void BoardBackgroundLoader::OnBackgroundReady() {
    _background->SetEnabled(true);
    // The new picture is already enabled and shows through as the old one fades; BackgroundReady
    // is raised at the start of this, not at its end.
    _fade = Tween::FadeTo(_oldBackground, 0, 0.5f).SetOwner(this).OnComplete([this] { OnFaded(); });
    BackgroundReady();
}

void BoardBackgroundLoader::OnFaded() {
    // Both images now hold the same texture, so the next ShowOldBackground can cover the view
    // without a visible jump.
    _oldBackground->SetTexture(_background->GetTexture());
    _oldBackground->SetEnabled(false);
    if (_particlesToLoad.empty() || !Service<PlayerModel>().Settings.VisualEffectsEnabled)
        _fxContainer->DestroyChildren();
    else
        UIParticleEffect::Load("Templates_FX/" + _particlesToLoad, *_fxContainer);
}

std::shared_ptr<Texture> BoardBackgroundLoader::CurrentBackground() const { return _background->GetTexture(); }

std::shared_ptr<Texture> BoardBackgroundLoader::OldBackground() const { return _oldBackground->GetTexture(); }

void BoardBackgroundLoader::VisitFields(FieldVisitor& fields) {
    fields.Required("background", _background);
    fields.Required("oldBackground", _oldBackground);
    fields.Required("fxContainer", _fxContainer);
}

} // namespace Lexmoor
