/*
 * Runs one campaign, from the login data that brings it to the events that report on it.
 * OnNewGenericData stores the campaign; once the game has loaded, Start downloads the pictures to
 * disk, raises CreateIcon and lets TryAutoOpen wait for a good moment to raise CreatePopup.
 * GetUrlTexture and GetIcon read the pictures back for the views, whose actions are reported
 * through the Track methods. Nearly everything rests on _data, which Reset clears, so Start and
 * TryAutoOpen hold a cancellation token and test it after waiting, before they touch the campaign
 * again.
 */
#include "framework/integrations/promotion/CrossPromotionManager.h"

#include "framework/backend/connectivity/ISessionWatcher.h"
#include "framework/backend/environment/IBackendEnvironment.h"
#include "framework/backend/http/HttpClientExtensions.h"
#include "framework/backend/http/HttpResponse.h"
#include "framework/backend/http/IHttpClient.h"
#include "framework/content/bundles/AssetBundle.h"
#include "framework/core/reporting/IEventTracker.h"
#include "framework/core/storage/DevicePrefsJsonStorage.h"
#include "framework/core/storage/JsonStorageExtensions.h"
#include "framework/core/time/TimeUtils.h"
#include "framework/core/utils/CryptographyUtils.h"
#include "framework/core/utils/Uri.h"
#include "framework/dependency/Injector.h"
#include "framework/runtime/device/INativeUtils.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/platform/TaskExtensions.h"

#include "engine/base/Application.h"
#include "engine/base/Fields.h"
#include "engine/base/Files.h"
#include "engine/graphics/Sprite.h"
#include "engine/graphics/Texture.h"

#include "BR/Rpc/Cindral/user_service.pb.h"

#include <nlohmann/json.hpp>

#include <cmath>

namespace Brindle::CrossPromotion {

using Json::JsonToken;

namespace {

/// A name from outside never becomes a path: pictures lie in a folder of their own, under the hash of their address.
std::filesystem::path CacheFile(const std::string& url) {
    return Application::Current().persistentFolder / "promotion" / CryptographyUtils::SHA256(url);
}

bool IsCached(const std::string& url) {
    // With an error code the check doesn't throw; a file that can't be examined counts as not
    // cached.
    std::error_code closed;
    return exists(CacheFile(url), closed);
}

// Turns away zero, negative numbers, infinity and NaN.
bool IsPositive(float number) { return std::isfinite(number) && number > 0; }

} // namespace

CrossPromotionManager::CrossPromotionManager() = default;
CrossPromotionManager::~CrossPromotionManager() = default;

void CrossPromotionManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_nativeUtils);
    injector.Required(_eventTracker);
    injector.Required(_sessionWatcher);
    injector.Required(_appEvents);
    injector.Required(_environment);
    injector.Required(_http, kHttpClientTag);
    // May stay null. TryAutoOpen then doesn't wait for the player to be free.
    injector.Optional(_moment);
    injector.Initializer<&CrossPromotionManager::Init>(this);
}

void CrossPromotionManager::Init() {
    // Dispose has to remove exactly these bindings, so a handler added here needs its counterpart
    // there.
    _appEvents->GameWasLoaded().Add(0, Bind<&CrossPromotionManager::OnGameLoaded>(this));
    _appEvents->GameWillRestart().Add(-25, Bind<&CrossPromotionManager::Reset>(this));
}

void CrossPromotionManager::Dispose() {
    Reset();
    _appEvents->GameWasLoaded().Remove(Bind<&CrossPromotionManager::OnGameLoaded>(this));
    _appEvents->GameWillRestart().Remove(Bind<&CrossPromotionManager::Reset>(this));
}

// Returns the manager to its state before the login. It serves both a restart of the game and
// Dispose.
void CrossPromotionManager::Reset() {
    DisposePopupTextures();
    _damaged.clear();
    // A fresh source takes the place of the old one before that is cancelled, so a later Start
    // gets a token that isn't cancelled already.
    std::exchange(_downloads, {}).Cancel();
    _data = nullptr;
    _isAutoOpened = false;
    _loginTime = _startTime = 0;
    _mayAutoOpen = false;
    DestroyPopup.Raise();
}

// --- The campaign ----------------------------------------------------------------------------------------------------

void CrossPromotionManager::OnNewGenericData(const Login::GenericData& data) {
    // Login data without a campaign leaves an earlier one as it was.
    if (!data.has_cross_promotion())
        return;
    const auto& popup = data.cross_promotion().popup();
    if (!IsPositive(popup.aspect_ratio()) || !IsPositive(popup.height_factor()))
        return; // nobody could lay it out
    // A copy, since the banners are cut down below and the campaign is needed long after this
    // call.
    _data = std::make_unique<Campaign>(data.cross_promotion());
    auto& banners = *_data->mutable_popup()->mutable_banners();
    // Keeps the first kMaxBanners; with three too many, the last three are deleted.
    if (banners.size() > kMaxBanners)
        banners.DeleteSubrange(kMaxBanners, banners.size() - kMaxBanners);
}

bool CrossPromotionManager::CanStart() const {
    return _data && _sessionWatcher->Session() != Connectivity::SessionMode::Offline;
}

void CrossPromotionManager::OnGameLoaded() {
    if (!CanStart())
        return;
    // Must be set before BasicData, which sends it as "init_ts".
    _loginTime = TimeUtils::Timestamp();
    JsonToken data = BasicData();
    data["banners"] = AllBanners();
    Track("cross.initialized", data).Forget();
    if (AutoStart)
        Start().Forget();
}

Task<> CrossPromotionManager::Start() {
    if (!CanStart())
        co_return;
    // Taken before the downloads, so the time they need counts towards the popup's timeout.
    _startTime = TimeUtils::Timestamp();
    _mayAutoOpen = MayOpenByItself();
    const CancellationToken cancellation = _downloads.Token();
    const std::vector<std::string> failed = co_await DownloadPictures(PictureUrls(), cancellation);
    // Reset may have run during the downloads and cleared _data. Leaving here also drops the list
    // of failures, which can contain a picture that was merely interrupted.
    if (cancellation.IsCancelled())
        co_return;
    // A single missing picture stops both the icon and the popup. The ones that did arrive stay on
    // disk, so another Start fetches just the rest.
    if (!failed.empty()) {
        JsonToken data = {{"error", kCrossFailByAssetFailedErrorCode}, {"assets", JsonToken::array()}};
        for (const std::string& url : failed)
            data["assets"].push_back({{"src", url}});
        Track("cross.failed", data).Forget();
        co_return;
    }
    // Comes before TryAutoOpen, which can wait for many frames.
    if (_data->icon().show())
        CreateIcon.Raise();
    co_await TryAutoOpen(cancellation);
}

bool CrossPromotionManager::MayOpenByItself() const {
    const auto& popup = _data->popup();
    Storage::DevicePrefsJsonStorage storage;
    const auto last = LoadValue(storage, kLastAutoShowPopup);
    // Without a stored time the popup has not opened by itself yet, and the frequency doesn't
    // matter. Otherwise it is the least distance in seconds: with 3600 and a last time of 1000, a
    // start at 4600 may open it and one at 4599 may not.
    return popup.show() && popup.banners_size() > 0 && (!last || _startTime - last->ToLong() >= popup.frequency());
}

bool CrossPromotionManager::IsTooLate() const {
    // The limit itself is too late: with a timeout of 10, the popup can open up to the ninth
    // second, and with 0 it can't open by itself at all.
    return TimeUtils::Timestamp() - _startTime >= _data->popup().timeout();
}

Task<> CrossPromotionManager::TryAutoOpen(CancellationToken cancellation) {
    // Looks again in every frame until the player is free, the time is up, or TryOpenPopup has
    // cleared _mayAutoOpen.
    while (_mayAutoOpen && !IsTooLate() && _moment && !_moment->IsPlayerFree()) {
        co_await UntilNextFrame();
        // Has to precede the loop's condition, because IsTooLate reads _data.
        if (cancellation.IsCancelled())
            co_return;
    }
    // Either the popup wasn't due or the player has opened it already; neither is reported as a
    // failure.
    if (!_mayAutoOpen)
        co_return;
    if (IsTooLate()) {
        Track("cross.failed", {{"error", kCrossFailByPopupTimeOutErrorCode}}).Forget();
        co_return;
    }
    Storage::DevicePrefsJsonStorage storage;
    // Written before the popup opens, so the frequency counts from this showing even if the game
    // ends meanwhile.
    SaveValue(storage, kLastAutoShowPopup, TimeUtils::Timestamp());
    // Set before the hook is raised, as the popup's events report it as "automatically".
    _isAutoOpened = true;
    CreatePopup.Raise();
}

void CrossPromotionManager::TryOpenPopup() {
    // A damaged picture counts as arrived. Its file is deleted, so without this exception one bad
    // picture would keep the popup shut until the next Reset.
    const auto hasCome = [this](const std::string& url) { return _damaged.contains(url) || IsCached(url); };
    if (!_data || !std::ranges::all_of(PictureUrls(), hasCome))
        return;
    // Also ends a wait in TryAutoOpen, which would otherwise open a second popup.
    _isAutoOpened = _mayAutoOpen = false;
    CreatePopup.Raise();
}

void CrossPromotionManager::OpenApp(const Banner& banner) {
    if (_nativeUtils->IsInstalled(banner.app_id()))
        _nativeUtils->OpenApp(banner.app_id());
    else
        _nativeUtils->OpenStore(banner.store_id());
}

// --- Pictures --------------------------------------------------------------------------------------------------------

std::vector<std::string> CrossPromotionManager::PictureUrls() const {
    std::vector<std::string> urls;
    const auto add = [&](const std::string& url) {
        // Empty addresses are skipped and repeated ones listed once: two banners with the same
        // background cause one download.
        if (!url.empty() && std::ranges::find(urls, url) == urls.end())
            urls.push_back(url);
    };
    add(_data->icon().src());
    add(_data->popup().title());
    for (const Banner& banner : _data->popup().banners()) {
        add(banner.button());
        add(banner.background());
        add(banner.icon());
    }
    return urls;
}

Task<std::vector<std::string>> CrossPromotionManager::DownloadPictures(std::vector<std::string> urls,
                                                                       CancellationToken cancellation) {
    // Works through the list one by one. The addresses are taken by value, so they outlive each
    // wait even if the campaign is replaced.
    std::vector<std::string> failed;
    for (const std::string& url : urls) {
        // The list is incomplete after a cancellation, so the caller must test the token before
        // using it.
        if (cancellation.IsCancelled())
            break;
        if (!IsCached(url) && !co_await DownloadPicture(url, cancellation))
            failed.push_back(url);
    }
    co_return failed;
}

Task<bool> CrossPromotionManager::DownloadPicture(std::string url, CancellationToken cancellation) {
    const std::string address = FullAddress(url);
    if (address.empty())
        co_return false;
    try {
        const Network::HttpRequest request{.Url = address};
        const auto response = co_await Network::HttpClientExtensions::SendAsync(*_http, request, cancellation);
        // An empty file would pass as cached from then on, so an empty body is a failure and isn't
        // written.
        if (response.HasError() || response.Body.empty() || response.Body.size() > kMaxPictureSize)
            co_return false;
        // Filed under the address as the campaign gives it and not the full one, so the file is
        // found again when the server's part has changed.
        WriteWholeFile(CacheFile(url), response.Body);
        co_return true;
    } catch (const Exception&) {
        co_return false; // cancelled, or the disk is full
    }
}

/// Addresses without a host are the game server's, whose port changes.
std::string CrossPromotionManager::FullAddress(const std::string& url) const {
    // "/a.png" becomes the server's files address followed by "/a.png". Without such an address
    // the result is empty, which DownloadPicture takes as a failure.
    if (url.starts_with('/')) {
        const std::string files = _environment->Environment().FilesUrl();
        return files.empty() ? "" : files + url;
    }
    // Other schemes, and text that can't be parsed, give an empty address and are never requested.
    const std::string scheme = Uri::Parse(url).value_or(Uri()).Scheme;
    return scheme == "http" || scheme == "https" ? url : "";
}

std::shared_ptr<Texture> CrossPromotionManager::GetUrlTexture(const std::string& url) {
    if (url.empty())
        return nullptr;
    if (const auto known = _popupTextures.find(url); known != _popupTextures.end())
        return known->second;
    // A missing file just gives no texture. One that is there but can't be decoded is marked as
    // damaged, and no null is stored in the map.
    const auto bytes = ReadWholeFile(CacheFile(url));
    const auto texture = bytes ? Texture::FromFile(*bytes) : nullptr;
    if (texture)
        _popupTextures[url] = texture;
    else if (bytes)
        ForgetDamaged(url);
    return texture;
}

// An address that ends in ".assetBundle" holds a ready icon with its frames; anything else is a
// plain picture and becomes an icon with one frame. Needs a campaign, and gives null when nothing
// usable could be read.
std::shared_ptr<const CrossPromoIcon> CrossPromotionManager::GetIcon() {
    const std::string& url = _data->icon().src();
    if (!url.ends_with(".assetBundle")) {
        auto icon = std::make_shared<CrossPromoIcon>();
        if (const auto texture = GetUrlTexture(url))
            icon->Frames.push_back(std::make_shared<Sprite>(texture));
        return icon->Frames.empty() ? nullptr : icon;
    }
    using AssetBundlesClient::AssetBundle;
    auto files = AssetBundle::Unpack(ReadWholeFile(CacheFile(url)).value_or(""));
    if (!files)
        ForgetDamaged(url);
    return files ? std::make_shared<AssetBundle>(std::move(*files))->LoadAsset<CrossPromoIcon>("CrossPromoButton")
                 : nullptr;
}

void CrossPromotionManager::ForgetDamaged(const std::string& url) {
    // The mark lasts until Reset and lets TryOpenPopup go on. With the file gone, the next Start
    // downloads the picture again.
    _damaged.insert(url);
    std::error_code ignored;
    remove(CacheFile(url), ignored);
}

void CrossPromoIcon::VisitFields(FieldVisitor& fields) {
    fields.Required("frames", Frames);
    // Icons that GetIcon makes from a plain picture leave this at its default.
    fields.Field("delays", Delays);
}

// --- Events ----------------------------------------------------------------------------------------------------------

Task<ErrorPtr> CrossPromotionManager::Track(const char* name, const JsonToken& data) {
    return _eventTracker->Track(name, data, ServerEvents::TrackOptions::System);
}

// The base of the campaign's events. It reads _data, so no Track method for icon, popup or banner
// may be called without a campaign.
JsonToken CrossPromotionManager::BasicData() const { return {{"xpromoid", _data->id()}, {"init_ts", _loginTime}}; }

JsonToken CrossPromotionManager::PopupData() const {
    JsonToken data = BasicData();
    data["automatically"] = _isAutoOpened;
    return data;
}

JsonToken CrossPromotionManager::BannerData(const Banner& banner, int position) const {
    return {{"id", banner.id()},
            {"xpromo_game", banner.game()},
            {"campaign", banner.campaign()},
            {"installed", _nativeUtils->IsInstalled(banner.app_id())},
            {"position", position}};
}

JsonToken CrossPromotionManager::AllBanners() const {
    JsonToken banners = JsonToken::array();
    for (const Banner& banner : _data->popup().banners())
        banners.push_back(BannerData(banner, static_cast<int>(banners.size())));
    return banners;
}

JsonToken CrossPromotionManager::BannerEventData(std::uint32_t uid, int position) const {
    JsonToken data = PopupData();
    // Set first, so the event still says which banner was meant when the campaign has none with
    // this id. When it has, update adds the banner's other values and leaves the popup's in place.
    data["id"] = uid;
    data["position"] = position;
    const auto& banners = _data->popup().banners();
    const auto banner = std::ranges::find(banners, uid, &Banner::id);
    if (banner != banners.end())
        data.update(BannerData(*banner, position));
    return data;
}

void CrossPromotionManager::TrackIconImpressed() {
    JsonToken data = BasicData();
    data["id"] = _data->icon().id();
    Track("cross.icon_impressed", data).Forget();
}

void CrossPromotionManager::TrackIconClicked() {
    JsonToken data = BasicData();
    data["id"] = _data->icon().id();
    Track("cross.icon_clicked", data).Forget();
}

void CrossPromotionManager::TrackPopupImpressed() {
    JsonToken data = PopupData();
    data["banners"] = AllBanners();
    Track("cross.popup_impressed", data).Forget();
}

void CrossPromotionManager::TrackPopupClosed(std::int64_t timeDisplayed) {
    JsonToken data = PopupData();
    data["time_displayed"] = timeDisplayed;
    data["banners"] = AllBanners();
    Track("cross.popup_closed", data).Forget();
}

void CrossPromotionManager::TrackBannerImpressed(std::uint32_t uid, int position) {
    Track("cross.banner_impressed", BannerEventData(uid, position)).Forget();
}

Task<> CrossPromotionManager::TrackBannerClicked(std::uint32_t uid, int position, bool urgent) {
    JsonToken data = BannerEventData(uid, position);
    data["urgent"] = urgent;
    // Waits for the tracker, unlike the other events, so a caller can hold back what follows the
    // click until the event is dealt with.
    co_await Track("cross.banner_clicked", data);
}

} // namespace Brindle::CrossPromotion
