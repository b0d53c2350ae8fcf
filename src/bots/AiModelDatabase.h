#pragma once

#include "bots/AiModels.h"

namespace bots {

/// The record "AiModelDatabase": all types of bots, and which of them each mode uses.
struct AiModelDatabaseAssets {
    static constexpr const char* ConfigName = "AiModelDatabase";

    std::vector<AiGameModeSettings> ModeSettings;
    std::vector<AiModel> Models;

    /// Logs the models as a table: a line with the field names, then one line per model, with a semicolon after each
    /// field.
    void Print() const;
};
BOOST_DESCRIBE_STRUCT(AiModelDatabaseAssets, (), (ModeSettings, Models))

class AiModelDatabase final : public core::Implements<IAiModelDatabase> {
public:
    explicit AiModelDatabase(const AiModelDatabaseAssets& assets) : _assets(assets) {}

    const std::vector<AiModel>& Models() const override { return _assets.Models; }
    const AiModel& GetModel(const AiId& id) const override;
    const AiGameModeSettings& GetGameModeSettings(game::EGameMode gameMode) const override;

private:
    const AiModelDatabaseAssets& _assets;
};

/// Returns the mode's models that are available when the local player has this many wins, in the table's order. A model
/// that the mode lists several times also appears several times in the result.
std::vector<const AiModel*> GetModelsForWins(const IAiModelDatabase& database, game::EGameMode mode,
                                             bool isLocalPlayerAlly, int32_t wins);

/// The record "AiPreferredWeapons": lists of weapons that bots prefer.
struct AiPreferredWeaponsDatabaseAssets {
    static constexpr const char* ConfigName = "AiPreferredWeapons";

    std::vector<AiPreferredWeaponsData> Weapons;
};
BOOST_DESCRIBE_STRUCT(AiPreferredWeaponsDatabaseAssets, (), (Weapons))

class AiPreferredWeaponsDatabase final : public core::Extends<core::ADatabase<std::string, AiPreferredWeaponsData>> {
public:
    explicit AiPreferredWeaponsDatabase(const AiPreferredWeaponsDatabaseAssets& assets);
};

/// The record "BotArsenals": the items and abilities that bots can have.
struct BotArsenalDatabaseAssets {
    static constexpr const char* ConfigName = "BotArsenals";

    std::vector<BotArsenalModel> Models;
};
BOOST_DESCRIBE_STRUCT(BotArsenalDatabaseAssets, (), (Models))

class BotArsenalDatabase final : public core::Implements<IBotArsenalDatabase> {
public:
    explicit BotArsenalDatabase(const BotArsenalDatabaseAssets& assets) : _assets(assets) {}

    const std::vector<BotArsenalModel>& Models() const override { return _assets.Models; }
    bool HasBotArsenal(const BotArsenalId& id) const override;
    const BotArsenalModel& GetBotArsenal(const BotArsenalId& id) const override;

private:
    const BotArsenalDatabaseAssets& _assets;
};

/// The record "AiNames": nicknames for bots.
struct AiNamesDatabaseAssets {
    static constexpr const char* ConfigName = "AiNames";

    std::vector<std::string> Names;
};
BOOST_DESCRIBE_STRUCT(AiNamesDatabaseAssets, (), (Names))

/// Provides names in random order. No name is repeated until all have been used.
class AiNamesProvider final : public core::Implements<IAiNamesProvider> {
public:
    explicit AiNamesProvider(const AiNamesDatabaseAssets& assets);

    const std::string& GetName() override;

private:
    std::vector<std::string> _names;
    size_t _next = 0;
};

} // namespace bots
