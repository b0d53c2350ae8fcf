/*
 * Loads and saves three records through the data service, each under its own key: the game
 * settings, the camera choice and the player's profile. The setters for camera and profile pass on
 * each change at once. Game settings are edited in place through Data() instead, and are written
 * by Save(), on disposal or when full screen is switched.
 */
#include "shell/settings/SettingsStores.h"

#include "core/random/RandomProvider.h"
#include "core/text/Format.h"
#include "platform/host/Device.h"

#include <boost/algorithm/string/predicate.hpp>

namespace shell {

namespace {

constexpr const char* CameraKey = "CameraSettingsController.Data";

GameSettingsData DefaultSettings() {
    GameSettingsData settings;
    settings.FpsRate = 60; // desktops are fast enough
    // Less than 2048 MB gives level 0, anything else level 2: 1024 gives 0 and 4096 gives 2.
    settings.QualitySettings = GameSettingsProvider::DefaultQualitySettings(platform::Device::SystemMemoryMegabytes());
    return settings;
}

PlayerProfileData NewProfile() {
    return {.PlayerNickname = core::Format("Player{0}", core::GlobalRandom().Next(1000, 9999)),
            .SkinName = "OldMaleSurvivorSkin"};
}

bool HasSkin(const meta::ITradeItemDatabase& items, const std::string& name) {
    for (const meta::TradeItemEntry& item : items.Values()) {
        if (item.Type == meta::ETradeItemType::CharacterSkin && item.Data == name) {
            return true;
        }
    }
    return false;
}

} // namespace

GameSettingsProvider::GameSettingsProvider(storage::IDataService& dataService, platform::Host& host)
    : _storage(dataService, GameSettingsData::StoreKey, DefaultSettings()) {
    GameSettingsData& settings = Data();
    // A stored level can lie outside the levels that exist, so it is limited before the host gets
    // it: -1 becomes 0.
    settings.QualitySettings = std::clamp(settings.QualitySettings, 0, platform::Graphics::QualityLevels - 1);
    // This and the next two fields are reset at every start, so their stored values have no
    // effect.
    settings.MotionBlur = false;
    settings.ControlsSettings.QuickMeleeAttackKind = EQuickMeleeAttackKind::Auto;
    settings.ControlsSettings.MovementStickSize = 50;
    host.Graphics().quality = settings.QualitySettings;
    host.Graphics().worldScale = settings.RenderScale;
    host.Graphics().framesPerSecond = settings.FpsRate;
    host.Graphics().isFullScreen = settings.FullScreen;
    // The handler uses this object, so Dispose ends the subscription first.
    host.Graphics().OnFullScreenChanged.Subscribe(_subscription, [this, &host] {
        Data().FullScreen = host.Graphics().isFullScreen;
        Save();
    });
}

void CameraSettingsController::Initialize() {
    _model = storage::GetObject<CameraSettingsModel>(_dataService, CameraKey).value_or(CameraSettingsModel());
}

void CameraSettingsController::SetDefaultCamera(const std::string& id) {
    _model.DefaultCamera = id;
    storage::SetObject(_dataService, CameraKey, _model);
}

bool TesterSettings::IsTester(const std::string& nickname) const {
    // Without the check for an empty setting, a player with an empty nickname would count as a
    // tester. The classic locale keeps the comparison independent of the device's language.
    return !Nickname.empty() && boost::iequals(nickname, Nickname, std::locale::classic());
}

LocalPlayerProfileStorage::LocalPlayerProfileStorage(storage::IDataService& dataService,
                                                     const meta::ITradeItemDatabase* items,
                                                     const TesterSettings* testers)
    : _storage(dataService, PlayerProfileData::StoreKey), _testers(testers) {
    // Without an item database the stored skin is kept unchecked.
    if (!_storage.WasStored()) {
        _storage.Set(NewProfile());
    } else if (items && !HasSkin(*items, SkinName())) {
        _storage.Data().SkinName = NewProfile().SkinName;
    }
}

void LocalPlayerProfileStorage::SetPlayerNickname(const std::string& nickname) {
    _storage.Data().PlayerNickname = nickname;
    _storage.Save();
}

void LocalPlayerProfileStorage::SetSkinName(const std::string& name) {
    _storage.Data().SkinName = name;
    _storage.Save();
    // Raised after the record has changed, so listeners that call SkinName() get the new name. It
    // is also raised if the name is the same as before.
    OnChangeSkin(name);
}

void LocalPlayerProfileStorage::SetSkinRarity(inventory::ERarity rarity) {
    _storage.Data().SkinRarity = rarity;
    _storage.Save();
}

} // namespace shell
