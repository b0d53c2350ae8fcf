#pragma once

#include "core/modes/GameModeEvents.h"
#include "storage/StoredRecords.h"

namespace shell {

struct GameModeSettingsData {
    static constexpr const char* StoreKey = "GameModeSettings.DataV2";

    core::EGameMode GameMode = core::EGameMode::Deathmatch;
    int32_t GameSubMode = static_cast<int32_t>(core::EGameSubMode::DeathmatchCore); // older games have stored 0
};
BOOST_DESCRIBE_STRUCT(GameModeSettingsData, (), (GameMode, GameSubMode))

/// Keeps which mode the player has chosen.
class GameModeSettingsStorage final
    : public core::Extends<storage::APlayerDataStorage<GameModeSettingsData>, core::IGameModeSettingsStorage> {
public:
    explicit GameModeSettingsStorage(storage::IDataService& service) : Extends(service, "GameModeSettings.DataV2") {}

    core::EGameMode SelectedGameMode() const override { return Get().GameMode; }
    core::EGameSubMode SelectedGameSubMode() const override;
    void SetGameMode(core::EGameMode gameMode, core::EGameSubMode gameSubMode, int32_t ownerId) override;
    int32_t GetOwnerId() const { return _ownerId; }

private:
    int32_t _ownerId = 0;
};

} // namespace shell
