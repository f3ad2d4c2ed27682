#pragma once

// Other games of the same maker: a campaign comes with the login, and a popup shows its banners.

#include "framework/core/json/JsonToken.h"
#include "framework/dependency/IDisposable.h"
#include "framework/dependency/IInjectable.h"
#include "framework/login/LoginListeners.h"

#include "engine/base/Asset.h"
#include "engine/base/Event.h"
#include "engine/base/Object.h"
#include "engine/base/Task.h"

#include <filesystem>
#include <map>
#include <set>

namespace br::rpc::cindral {
class CrossPromotion;
class CrossPromotion_Banner;
} // namespace br::rpc::cindral
namespace Engine {
class Sprite;
class Texture;
} // namespace Engine
namespace Brindle::AppEvents {
class IAppEvents;
}
namespace Brindle::Backend {
class IBackendEnvironment;
}
namespace Brindle::Connectivity {
class ISessionWatcher;
}
namespace Brindle::Hardware {
class INativeUtils;
}
namespace Brindle::Network {
class IHttpClient;
}
namespace Brindle::ServerEvents {
class IEventTracker;
}

namespace Brindle::CrossPromotion {

using Campaign = br::rpc::cindral::CrossPromotion;
using Banner = br::rpc::cindral::CrossPromotion_Banner;

/// What the button shows. A campaign's bundle has one that is called "CrossPromoButton".
class CrossPromoIcon : public DataAsset {
public:
    /// More than one are shown in turn.
    std::vector<std::shared_ptr<Sprite>> Frames;
    /// For how many seconds each.
    std::vector<float> Delays;

    void VisitFields(FieldVisitor& fields) override;
};

// What the popup and its button see of the manager.

class ICrossPromotionPopupOpener {
public:
    virtual ~ICrossPromotionPopupOpener() = default;
    /// Does nothing while a picture is missing.
    virtual void TryOpenPopup() = 0;
};

class ICrossPromotionAppOpener {
public:
    virtual ~ICrossPromotionAppOpener() = default;
    /// The game, or its page in the store.
    virtual void OpenApp(const Banner& banner) = 0;
};

class ICrossPromotionEventTracker {
public:
    virtual ~ICrossPromotionEventTracker() = default;
    virtual void TrackIconImpressed() = 0;
    virtual void TrackIconClicked() = 0;
    /// In seconds.
    virtual void TrackPopupClosed(std::int64_t timeDisplayed) = 0;
    virtual void TrackPopupImpressed() = 0;
    virtual void TrackBannerImpressed(std::uint32_t uid, int position) = 0;
    /// Over when the event has arrived.
    virtual Task<> TrackBannerClicked(std::uint32_t uid, int position, bool urgent) = 0;
};

class ICrossPromotionDataProvider {
public:
    virtual ~ICrossPromotionDataProvider() = default;
    /// None when there is no campaign.
    virtual const Campaign* Data() const = 0;
};

class ICrossPromotionTextureProvider {
public:
    virtual ~ICrossPromotionTextureProvider() = default;
    /// None when the picture is missing or damaged.
    virtual std::shared_ptr<Texture> GetUrlTexture(const std::string& url) = 0;
    /// None when it is missing or damaged.
    virtual std::shared_ptr<const CrossPromoIcon> GetIcon() = 0;
    virtual void DisposePopupTextures() = 0;
};

/// Bound by a game that knows when its player is free. Until then the popup doesn't open by itself.
class ICrossPromotionMoment {
public:
    virtual ~ICrossPromotionMoment() = default;
    virtual bool IsPlayerFree() const = 0;
};

class CrossPromotionManager : public Object,
                              public ICrossPromotionPopupOpener,
                              public ICrossPromotionAppOpener,
                              public ICrossPromotionEventTracker,
                              public ICrossPromotionDataProvider,
                              public ICrossPromotionTextureProvider,
                              public Login::ILoginDataListener,
                              public Dependency::IInjectable,
                              public Dependency::IDisposable {
public:
    static constexpr const char* kLastAutoShowPopup = "xpromo_last_auto_show_popup";
    static constexpr const char* kHttpClientTag = "promotion";
    static constexpr int kCrossFailByAssetFailedErrorCode = 1;
    static constexpr int kCrossFailByPopupTimeOutErrorCode = 2;
    /// The rest of a campaign is left out.
    static constexpr int kMaxBanners = 20;
    static constexpr size_t kMaxPictureSize = 4 << 20;

    /// A loaded game starts the campaign.
    bool AutoStart = true;

    Event<> CreateIcon;
    Event<> CreatePopup;
    /// Also takes the icon away.
    Event<> DestroyPopup;

    CrossPromotionManager();
    ~CrossPromotionManager() override;
    void InjectMembers(Dependency::Injector& injector) override;
    void Dispose() override;

    /// The popup came by itself.
    bool IsAutoOpened() const { return _isAutoOpened; }

    void OnNewGenericData(const Login::GenericData& data) override;
    /// Fetches the campaign's pictures, then shows the button and maybe the popup. Without a campaign, and offline,
    /// nothing happens.
    Task<> Start();

    void TryOpenPopup() override;
    void OpenApp(const Banner& banner) override;

    void TrackIconImpressed() override;
    void TrackIconClicked() override;
    void TrackPopupClosed(std::int64_t timeDisplayed) override;
    void TrackPopupImpressed() override;
    void TrackBannerImpressed(std::uint32_t uid, int position) override;
    Task<> TrackBannerClicked(std::uint32_t uid, int position, bool urgent) override;

    const Campaign* Data() const override { return _data.get(); }

    std::shared_ptr<Texture> GetUrlTexture(const std::string& url) override;
    std::shared_ptr<const CrossPromoIcon> GetIcon() override;
    void DisposePopupTextures() override { _popupTextures.clear(); }

private:
    void Init();
    void OnGameLoaded();
    void Reset();
    bool CanStart() const;
    bool MayOpenByItself() const;
    bool IsTooLate() const;
    Task<> TryAutoOpen(CancellationToken cancellation);

    std::vector<std::string> PictureUrls() const;
    /// The addresses that failed.
    Task<std::vector<std::string>> DownloadPictures(std::vector<std::string> urls, CancellationToken cancellation);
    Task<bool> DownloadPicture(std::string url, CancellationToken cancellation);
    std::string FullAddress(const std::string& url) const;
    /// The next start fetches it again.
    void ForgetDamaged(const std::string& url);

    Task<ErrorPtr> Track(const char* name, const Json::JsonToken& data);
    /// What every event of a campaign says.
    Json::JsonToken BasicData() const;
    Json::JsonToken PopupData() const;
    Json::JsonToken BannerData(const Banner& banner, int position) const;
    Json::JsonToken BannerEventData(std::uint32_t uid, int position) const;
    Json::JsonToken AllBanners() const;

    Hardware::INativeUtils* _nativeUtils = nullptr;
    ServerEvents::IEventTracker* _eventTracker = nullptr;
    Connectivity::ISessionWatcher* _sessionWatcher = nullptr;
    AppEvents::IAppEvents* _appEvents = nullptr;
    Backend::IBackendEnvironment* _environment = nullptr;
    Network::IHttpClient* _http = nullptr;
    ICrossPromotionMoment* _moment = nullptr;

    std::unique_ptr<Campaign> _data;
    std::int64_t _loginTime = 0;
    std::int64_t _startTime = 0;
    bool _mayAutoOpen = false;
    bool _isAutoOpened = false;
    std::map<std::string, std::shared_ptr<Texture>> _popupTextures;
    /// Pictures that came, but can't be shown: the popup opens without them.
    std::set<std::string> _damaged;
    CancellationSource _downloads;
};

} // namespace Brindle::CrossPromotion
