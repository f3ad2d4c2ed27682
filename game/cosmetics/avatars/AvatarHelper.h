#pragma once

// Puts somebody's picture into an image: an avatar of the game where there is an id, else a photo from outside.
// A new load cancels the image's earlier one. Without anything to load, nobody is called back.

#include "game/contracts/social/Social.h"

#include "framework/core/logging/Error.h"

#include "engine/base/Task.h"
#include "engine/scene/Component.h"

namespace Engine {
class Image;
}

namespace Lexmoor {

class AvatarHelper : public Component {
public:
    using Done = Callback<const ErrorPtr&>;

    /// Without an id: the photo of whoever stands at the level.
    static void LoadAvatar(Image& image, const std::string& avatarId, IGameSocialUserManager* socialUserManager,
                           int levelNumber, const std::string& language, Done callback = {});
    /// The player's own photo.
    static void LoadAvatar(Image& image, IGameSocialUserManager& socialUserManager, Done callback);
    static void LoadAvatar(Image& image, const std::string& avatarId);
    /// Whichever the player has chosen.
    static void LoadPlayerAvatar(Image& image, Done callback = {});
    /// Whoever it is. False without anything to load.
    static bool LoadRankingAvatar(Image& image, const SocialData& user, Done callback = {});
    static void CancelLoadUserAvatar(Image& image);

    static Event<>& OnPlayerImageChange();
    static void UpdatePlayerImage() { OnPlayerImageChange().Raise(); }

    /// The one shown last.
    std::shared_ptr<Engine::Texture> Texture;

private:
    static AvatarHelper& Begin(Image& image, Done callback);
    void Cancel();
    void LoadGameAvatar(const std::string& avatarId);
    void OnUserImageLoaded(std::shared_ptr<Engine::Texture> texture);
    void Show(std::shared_ptr<Engine::Texture> texture);

    Ref<Image> _image;
    /// What the image shows by itself.
    std::shared_ptr<Sprite> _nobody;
    Done _callback;
    IGameSocialUserManager* _socialUserManager = nullptr; // while it owes a picture
    int _levelNumber = 0;
    /// Of the latest load.
    CancellationSource _photo;
};

} // namespace Lexmoor
