/*
 * Defines the record of the selected mode and the storage around it. Reads and writes of the
 * record go through Get and Set of the base class.
 */
#pragma once

#include "game/modes/GameModeEvents.h"
#include "storage/StoredRecords.h"

namespace shell {

struct GameModeSettingsData {
    static constexpr const char* StoreKey = "GameModeSettings.DataV2";

    game::EGameMode GameMode = game::EGameMode::Deathmatch;
    // Older versions stored 0 for SoloDeathmatchCore.
    int32_t GameSubMode = static_cast<int32_t>(game::EGameSubMode::DeathmatchCore);
};
// Describes the fields by name for reflection, so a new field must be added here as well.
BOOST_DESCRIBE_STRUCT(GameModeSettingsData, (), (GameMode, GameSubMode))

/// Stores the game mode that the player has selected.
class GameModeSettingsStorage final
    : public core::Extends<storage::APlayerDataStorage<GameModeSettingsData>, game::IGameModeSettingsStorage> {
public:
    explicit GameModeSettingsStorage(storage::IDataService& service)
        : Extends(service, GameModeSettingsData::StoreKey) {}

    game::EGameMode SelectedGameMode() const override { return Get().GameMode; }
    game::EGameSubMode SelectedGameSubMode() const override;
    void SetGameMode(game::EGameMode gameMode, game::EGameSubMode gameSubMode, int32_t ownerId) override;
    int32_t GetOwnerId() const { return _ownerId; }

private:
    // Not part of the record: it is kept in memory only and starts at 0 in a new object.
    int32_t _ownerId = 0;
};

} // namespace shell
