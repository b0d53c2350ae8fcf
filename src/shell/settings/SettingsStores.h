#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "meta/trade/Products.h"
#include "platform/host/Host.h"
#include "shell/settings/Settings.h"
#include "storage/StoredRecords.h"

namespace shell {

/// Provides the settings. The constructor applies the graphics settings to the host.
class GameSettingsProvider final : public core::Implements<IGameSettingsProvider, core::IDisposable> {
public:
    GameSettingsProvider(storage::IDataService& dataService, platform::Host& host);

    GameSettingsData& Data() override { return _storage.Data(); }
    void Save() override { _storage.Save(); }
    void Dispose() override {
        _subscription.End();
        Save();
    }

    /// Returns the default quality level for a device with this much memory.
    static int DefaultQualitySettings(int systemMemoryMegabytes) { return systemMemoryMegabytes < 2048 ? 0 : 2; }

private:
    storage::APlayerDataStorage<GameSettingsData> _storage;
    core::Lifetime _subscription;
};

struct CameraSettingsModel {
    std::string DefaultCamera = "FPS";
};
BOOST_DESCRIBE_STRUCT(CameraSettingsModel, (), (DefaultCamera))

class CameraSettingsController final
    : public core::Implements<ICameraSettings, core::IInitializable, core::IDisposable> {
public:
    explicit CameraSettingsController(storage::IDataService& dataService) : _dataService(dataService) {}

    void Initialize() override;
    void Dispose() override { _dataService.Save(); }

    std::string DefaultCamera() const override { return _model.DefaultCamera; }
    void SetDefaultCamera(const std::string& id) override;

private:
    storage::IDataService& _dataService;
    CameraSettingsModel _model;
};

enum class EDebugType { Disabled, EnabledInDebugBuild, EnabledAlways };
BOOST_DESCRIBE_ENUM(EDebugType, Disabled, EnabledInDebugBuild, EnabledAlways)

struct TesterSettings {
    static constexpr const char* ConfigName = "TesterSettings";

    EDebugType DebugMenuState = EDebugType::Disabled; // which builds give the debug tools to everyone
    std::string Nickname; // players with this nickname are testers, ignoring case; if it is empty, nobody is

    bool IsTester(const std::string& nickname) const;
};
BOOST_DESCRIBE_STRUCT(TesterSettings, (), (DebugMenuState, Nickname))

class LocalPlayerProfileStorage final : public core::Implements<ILocalPlayerProfileStorage> {
public:
    /// Creates a profile with a random name the first time the game starts. Replaces a skin that no longer exists with
    /// the default one, because the player couldn't appear in a match with it.
    LocalPlayerProfileStorage(storage::IDataService& dataService, const meta::ITradeItemDatabase* items,
                              const TesterSettings* testers);

    const std::string& PlayerNickname() const override { return _storage.Get().PlayerNickname; }
    void SetPlayerNickname(const std::string& nickname) override;
    const std::string& SkinName() const override { return _storage.Get().SkinName; }
    void SetSkinName(const std::string& name) override;
    inventory::ERarity SkinRarity() const override { return _storage.Get().SkinRarity; }
    void SetSkinRarity(inventory::ERarity rarity) override;
    bool PlayerIsTester() const override { return _testers && _testers->IsTester(PlayerNickname()); }

private:
    storage::APlayerDataStorage<PlayerProfileData> _storage;
    const TesterSettings* _testers; // null if the program has no such settings
};

} // namespace shell
