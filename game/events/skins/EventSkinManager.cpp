/*
 * Keeps the pictures of the current skin in memory and in the device's preferences, from which the
 * constructor restores them before anything is injected. Two records stand side by side: the
 * skin's own pictures, and the background of the player's current world for use with the default
 * skin. A new skin fills the fields at once, starts its downloads and leaves the writing to a
 * routine. Changes of level or campaign language and the end of loading renew the world's record.
 */
#include "game/events/skins/EventSkinManager.h"

#include "game/model/map/MapModel.h"
#include "game/model/player/PlayerModel.h"
#include "game/model/utils/Documents.h"
#include "game/ui/loading/SkeletalLoader.h"

#include "framework/content/bundles/AssetBundleManager.h"
#include "framework/core/logging/Log.h"
#include "framework/dependency/Injector.h"
#include "framework/dependency/Service.h"
#include "framework/runtime/platform/IAppEvents.h"
#include "framework/runtime/scheduler/IRoutineRunner.h"

#include "engine/base/Exception.h"
#include "engine/base/Preferences.h"

namespace Lexmoor {
namespace {

constexpr const char* kSkinKey = "event_skin";
constexpr const char* kDefaultSkinKey = "default_event_skin";
constexpr const char* kPictureSuffix = "_png";

// A missing text reads as an empty object, and one that can't be parsed is logged and gives an
// empty dictionary, so the constructor can go on without a stored skin.
AttrDic ReadPreference(const char* key) {
    try {
        return Documents::FromJson(Preferences::GetText(key).value_or("{}")).AsDic();
    } catch (const SerializationException& error) {
        Log::e(std::string("What the device knows of the skin can't be read: ") + error.what());
        return {};
    }
}

StoredBundleData Parse(const Attr& data) {
    return {data.AsDic().GetValue("id").ToString(), data.AsDic().GetValue("version").ToInt()};
}

// Parse reads these same two keys back at the next start, so a key must be changed in both places
// or stored pictures lose their id or version.
AttrDic Serialize(const StoredBundleData& picture) {
    AttrDic data;
    data.SetValue("id", picture.Id);
    data.SetValue("version", picture.Version);
    return data;
}

} // namespace

EventSkinManager::EventSkinManager() {
    const AttrDic skin = ReadPreference(kSkinKey);
    _skinId = skin.GetValue("id").ToString();
    _splashScreen = Parse(skin["splash_screen"]);
    _logo = Parse(skin["logo"]);
    _defaultSplashScreen = Parse(ReadPreference(kDefaultSkinKey)["splash_screen"]);
}

void EventSkinManager::InjectMembers(Dependency::Injector& injector) {
    injector.Required(_bundles);
    injector.Required(_routineRunner);
    injector.Required(_player);
    injector.Required(_appEvents);
    injector.Initializer<&EventSkinManager::OnDependencyReady>(this);
}

void EventSkinManager::OnDependencyReady() {
    // A level change notes the world even when none was noted before. The other two events go
    // through RenewWorld, which only replaces a world that is already there.
    _player->OnLevelChanged.Add([this] { StoreWorld(); });
    _player->OnCampaignLanguageChanged.Add(Bind<&EventSkinManager::RenewWorld>(this));
    _appEvents->GameWasLoaded().Add(0, Bind<&EventSkinManager::RenewWorld>(this));
}

/// The world may be that of an account that was left, or of another campaign. Who has won no level yet sees the skin's
/// own picture.
void EventSkinManager::RenewWorld() {
    if (!_defaultSplashScreen.Id.empty())
        StoreWorld();
}

StoredBundleData EventSkinManager::SplashScreen() const {
    // The default skin falls back to its own picture until a world has been noted. Any other skin
    // ignores the world.
    const bool showsWorld = _skinId == EventSkinData::kDefault && !_defaultSplashScreen.Id.empty();
    return showsWorld ? _defaultSplashScreen : _splashScreen;
}

StoredBundleData EventSkinManager::Listed(const std::string& picture) const {
    const auto* bundle = _bundles->GetAssetBundleParsedData(AssetBundlesClient::BundleNameOf(picture, kPictureSuffix));
    // A picture whose bundle isn't listed gets version 1.
    return {picture, bundle ? bundle->Version : 1};
}

void EventSkinManager::DownloadAndStoreDataInDevice(const EventSkinData& skin) {
    // The fields must be set before StoreSkin starts, since the routine reads them and not the
    // skin it came from.
    _skinId = skin.Id;
    _splashScreen = Listed(skin.SplashScreen);
    _logo = Listed(skin.Logo);
    _vfxBackground = skin.VFXBackgroundTemplateId;
    _vfxFront = skin.VFXFrontTemplateId;
    for (const auto& figure :
         {skin.SquirrelAssetData, skin.PiggyAssetData, skin.FireflyAssetData, skin.BingoWidgetAssetData})
        if (!figure->Json.empty())
            figure->PreDownloadAssets(*_bundles);
    // The splash screen is left out here because StoreSkin fetches its bundle itself and waits for
    // it.
    for (const std::string& picture : {skin.Logo, skin.HintBubbleImage})
        _bundles->DownloadPngAsyncRequestAndForget(picture);
    _routineRunner->StartRoutine(StoreSkin());
}

/// Not before the picture is there.
Routine EventSkinManager::StoreSkin() {
    const std::string bundle = AssetBundlesClient::BundleNameOf(SplashScreen().Id, kPictureSuffix);
    // There is no wait for a bundle that isn't listed or is already on the device.
    if (_bundles->GetAssetBundleParsedData(bundle) && !_bundles->IsAssetBundleDownloaded(bundle))
        co_await _bundles->DownloadBundleAsyncRequest(bundle);
    AttrDic data;
    // SplashScreen is asked again after the wait, so what is written is the state of this moment.
    // With the default skin that can be the world's picture.
    data.Set("splash_screen", Serialize(SplashScreen()));
    data.Set("logo", Serialize(_logo));
    data.SetValue("id", _skinId);
    Preferences::SetText(kSkinKey, Documents::ToJson(data));
}

void EventSkinManager::StoreWorld() {
    const MapCellData* world = Service<MapModel>().CurrentWorld();
    // Without a current world the earlier record stays, in memory and on the device.
    if (!world)
        return;
    _defaultSplashScreen = Listed(world->BackgroundImageUnlockedPath);
    Preferences::SetText(kDefaultSkinKey,
                         Documents::ToJson(Documents::Wrap("splash_screen", Serialize(_defaultSplashScreen))));
}

} // namespace Lexmoor
