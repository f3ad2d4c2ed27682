#include "game/cosmetics/avatars/AvatarHelper.h"

#include "game/cosmetics/VanityManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/scenes/EngineRoutineRunnerExtensions.h"

namespace Lexmoor {

void AvatarHelper::LoadAvatar(Image& image, const std::string& avatarId, IGameSocialUserManager* socialUserManager,
                              int levelNumber, const std::string& language, Done callback) {
    AvatarHelper& helper = Begin(image, std::move(callback));
    if (!avatarId.empty())
        return helper.LoadGameAvatar(avatarId);
    helper._socialUserManager = socialUserManager;
    helper._levelNumber = levelNumber;
    if (socialUserManager)
        socialUserManager->LoadUserImage(levelNumber, language, Bind<&AvatarHelper::OnUserImageLoaded>(&helper), true);
}

void AvatarHelper::LoadAvatar(Image& image, IGameSocialUserManager& socialUserManager, Done callback) {
    const PlayerModel& player = Service<PlayerModel>();
    LoadAvatar(image, {}, &socialUserManager, player.HighestLevelNotCompleted(), player.CampaignLanguage(),
               std::move(callback));
}

void AvatarHelper::LoadAvatar(Image& image, const std::string& avatarId) {
    LoadAvatar(image, avatarId, nullptr, 0, {});
}

void AvatarHelper::LoadPlayerAvatar(Image& image, Done callback) {
    const PlayerModel& player = Service<PlayerModel>();
    LoadAvatar(image, player.AvatarId, FindService<IGameSocialUserManager>(), player.HighestLevelNotCompleted(),
               player.CampaignLanguage(), std::move(callback));
}

void AvatarHelper::LoadRankingAvatar(Image& image, const std::string& avatarId, const std::string& pictureUrl,
                                     Done callback) {
    AvatarHelper& helper = Begin(image, std::move(callback));
    if (!avatarId.empty())
        return helper.LoadGameAvatar(avatarId);
    if (pictureUrl.empty())
        return;
    helper._download = Scheduler::EngineRoutineRunnerExtensions::DownloadTexture(
        Service<Scheduler::IRoutineRunner>(), pictureUrl,
        [&helper](std::shared_ptr<Engine::Texture> texture, const ErrorPtr& error) {
            helper.Show(std::move(texture));
            helper._callback(error);
        });
}

void AvatarHelper::CancelLoadUserAvatar(Image& image) {
    if (auto* helper = image.Get<AvatarHelper>())
        helper->Cancel();
}

Event<>& AvatarHelper::OnPlayerImageChange() {
    static Event<> changed;
    return changed;
}

AvatarHelper& AvatarHelper::Begin(Image& image, Done callback) {
    auto& helper = image.GetOrAdd<AvatarHelper>();
    helper._image = &image;
    helper.Cancel();
    helper._callback = std::move(callback);
    return helper;
}

void AvatarHelper::Cancel() {
    _download.Stop();
    TextureLoadManager::CancelLoad(*_image);
    if (auto* manager = std::exchange(_socialUserManager, nullptr))
        manager->CancelLoadUserImage(_levelNumber, Bind<&AvatarHelper::OnUserImageLoaded>(this));
}

void AvatarHelper::LoadGameAvatar(const std::string& avatarId) {
    const auto avatar = Service<VanityManager>().Config.Avatars.Find(avatarId);
    if (!avatar)
        return _callback(nullptr);
    const Done shown = Bind(this, [this](const ErrorPtr& error) {
        Texture = _image->GetSprite() ? _image->GetSprite()->GetTexture() : nullptr;
        _callback(error);
    });
    avatar->ShowItemInImage(*_image, ErrorDelegate(shown));
}

void AvatarHelper::OnUserImageLoaded(std::shared_ptr<Engine::Texture> texture) {
    if (!texture)
        return _callback(std::make_shared<ErrorHandling::Error>("Texture not loaded"));
    Show(std::move(texture));
    _callback(nullptr);
}

void AvatarHelper::Show(std::shared_ptr<Engine::Texture> texture) {
    Texture = std::move(texture);
    if (Texture)
        _image->SetSprite(std::make_shared<Sprite>(Texture));
}

} // namespace Lexmoor
