/*
 * Fills an image with somebody's picture and reports the outcome to a callback. The loaders go
 * through Begin, which finds or adds the helper on the image, stops its running load and stores
 * the new callback. After that, either LoadGameAvatar shows an avatar of the vanity config, or a
 * photo is requested and arrives in OnUserImageLoaded. The helper keeps a single callback and a
 * single cancellation source, so an image has one load at a time.
 */
#include "game/cosmetics/avatars/AvatarHelper.h"

#include "game/contracts/social/Photos.h"
#include "game/cosmetics/VanityManager.h"
#include "game/model/player/PlayerModel.h"
#include "game/ui/loading/TextureLoadManager.h"

#include "framework/dependency/Service.h"

#include "engine/graphics/Sprite.h"
#include "engine/ui/canvas/Image.h"

namespace Lexmoor {

void AvatarHelper::LoadAvatar(Image& image, const std::string& avatarId, IGameSocialUserManager* socialUserManager,
                              int levelNumber, const std::string& language, Done callback) {
    AvatarHelper& helper = Begin(image, std::move(callback));
    if (!avatarId.empty())
        return helper.LoadGameAvatar(avatarId);
    image.SetSprite(helper._nobody); // an earlier photo may have gone with its account
    helper._socialUserManager = socialUserManager;
    helper._levelNumber = levelNumber;
    if (socialUserManager)
        socialUserManager->LoadUserImage(levelNumber, language, Bind<&AvatarHelper::OnUserImageLoaded>(&helper), true);
}

// The empty id forces the photo branch. The level passed is the player's highest one not
// completed, since photos are looked up by level.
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

bool AvatarHelper::LoadRankingAvatar(Image& image, const SocialData& user, Done callback) {
    AvatarHelper& helper = Begin(image, std::move(callback));
    auto* photos = FindService<IUserPhotos>();
    // The token has to be taken after Begin, whose Cancel replaces the source. A photo that comes
    // in after a newer load has begun finds its token cancelled and is dropped.
    const auto show = [&helper, isWanted = helper._photo.Token()](std::shared_ptr<Engine::Texture> photo) {
        if (!isWanted.IsCancelled())
            helper.OnUserImageLoaded(std::move(photo));
    };
    if (photos && photos->LoadPhoto(user, Bind(&helper, show)))
        return true;
    // The game avatar is only the fallback for a photo that can't be requested. Even when the
    // answer is false, Begin has already cancelled the image's earlier load.
    if (user.AvatarId.empty())
        return false;
    helper.LoadGameAvatar(user.AvatarId);
    return true;
}

void AvatarHelper::CancelLoadUserAvatar(Image& image) {
    // Get rather than GetOrAdd: an image that never loaded an avatar has nothing to cancel and
    // gains no component.
    if (auto* helper = image.Get<AvatarHelper>())
        helper->Cancel();
}

Event<>& AvatarHelper::OnPlayerImageChange() {
    static Event<> changed;
    return changed;
}

AvatarHelper& AvatarHelper::Begin(Image& image, Done callback) {
    auto& helper = image.GetOrAdd<AvatarHelper>();
    // The image is null only in a new helper, so its own sprite is remembered once, before an
    // avatar covers it. This must precede Cancel, which dereferences the image.
    if (!std::exchange(helper._image, &image))
        helper._nobody = image.GetSprite();
    helper.Cancel();
    helper._callback = std::move(callback);
    return helper;
}

void AvatarHelper::Cancel() {
    std::exchange(_photo, {}).Cancel();
    TextureLoadManager::CancelLoad(*_image);
    // The level number must still be that of the running request here; LoadAvatar overwrites it
    // only after Begin.
    if (auto* manager = std::exchange(_socialUserManager, nullptr))
        manager->CancelLoadUserImage(_levelNumber, Bind<&AvatarHelper::OnUserImageLoaded>(this));
}

void AvatarHelper::LoadGameAvatar(const std::string& avatarId) {
    const auto avatar = Service<VanityManager>().Config.Avatars.Find(avatarId);
    // An id the config doesn't know leaves the image as it is and is reported without an error.
    if (!avatar)
        return _callback(nullptr);
    const Done shown = Bind(this, [this](const ErrorPtr& error) {
        // The texture is read back from the image because the avatar loads itself into it. It is
        // updated before the callback, which may want to use it.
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
