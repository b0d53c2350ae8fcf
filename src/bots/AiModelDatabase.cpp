/*
 * Looks up the rows of the AI tables: models, mode settings, preferred weapons, arsenals and
 * names. Most look-ups share a linear search that throws if the id is unknown, so callers get a
 * reference and needn't check for null. The rest selects models by number of wins, hands out names
 * and prints the models as a table.
 */
#include "bots/AiModelDatabase.h"

#include "core/collections/Collections.h"
#include "core/logging/Logger.h"
#include "core/text/Format.h"

namespace bots {

// Returns a reference into `rows`, so the vector must outlive it and stay unchanged. If an id
// occurs twice, the first row wins. The message needs the placeholder {0} for the id.
template <class T, class TId>
static const T& FindRow(const std::vector<T>& rows, const TId& id, const char* message) {
    const auto found = std::ranges::find(rows, id, &T::Id);
    if (found == rows.end()) {
        throw core::KeyNotFoundError(core::Format(message, id));
    }
    return *found;
}

/// Calls `f` with the name and value of each field, including those of nested records.
template <class T, class F>
static void ForEachField(const T& record, const F& f) {
    using namespace boost::describe;
    boost::mp11::mp_for_each<describe_members<T, mod_public>>([&](auto member) {
        const auto& value = record.*member.pointer;
        // A type that can be converted to text is a single column. Any other type must be
        // described to Boost, because its own fields are visited instead.
        if constexpr (requires { core::ToText(value); }) {
            f(member.name, core::ToText(value));
        } else {
            ForEachField(value, f);
        }
    });
}

void AiModelDatabaseAssets::Print() const {
    std::string table;
    for (const AiModel& model : Models) {
        // The first model also supplies the header. Names and values are visited in the same
        // order, so the columns match.
        if (table.empty()) {
            ForEachField(model, [&](const char* name, const std::string&) { table += std::string(name) + ";"; });
        }
        table += "\n";
        ForEachField(model, [&](const char*, const std::string& value) { table += value + ";"; });
    }
    core::Logger::LogError("[AiModelDatabaseAssets]\n{0}", table); // an error, so that it appears in every log
}

const AiModel& AiModelDatabase::GetModel(const AiId& id) const {
    return FindRow(_assets.Models, id, "Model with id \"{0}\" was not found!");
}

const AiGameModeSettings& AiModelDatabase::GetGameModeSettings(game::EGameMode gameMode) const {
    return FindRow(_assets.ModeSettings, gameMode, "Settings for id \"{0}\" was not found!");
}

std::vector<const AiModel*> GetModelsForWins(const IAiModelDatabase& database, game::EGameMode mode,
                                             bool isLocalPlayerAlly, int32_t wins) {
    const std::vector<AiId>& allowed = database.GetGameModeSettings(mode).Bots;
    std::vector<const AiModel*> models;
    for (const AiModel& model : database.Models()) {
        const auto& [enemy, ally] = model.Availability;
        // A model that the mode lists more than once is more likely.
        if ((isLocalPlayerAlly ? ally : enemy).IsAvailable(wins)) {
            // A count of zero inserts nothing, which excludes models that the mode doesn't list.
            // If the mode lists A, B, A and both are available, the result holds A twice and B
            // once, so a uniform random choice takes A in two of three cases.
            models.insert(models.end(), static_cast<size_t>(std::ranges::count(allowed, model.Id)), &model);
        }
    }
    return models;
}

AiPreferredWeaponsDatabase::AiPreferredWeaponsDatabase(const AiPreferredWeaponsDatabaseAssets& assets)
    : Extends(core::TypeName<AiPreferredWeaponsDatabase>()) {
    for (const AiPreferredWeaponsData& row : assets.Weapons) {
        // Stores a copy, so the entry doesn't depend on the asset's row afterwards.
        Add(row.Id, std::make_shared<AiPreferredWeaponsData>(row));
    }
}

bool BotArsenalDatabase::HasBotArsenal(const BotArsenalId& id) const {
    return std::ranges::find(_assets.Models, id, &BotArsenalModel::Id) != _assets.Models.end();
}

// Throws for an unknown id; HasBotArsenal tells beforehand whether there is one.
const BotArsenalModel& BotArsenalDatabase::GetBotArsenal(const BotArsenalId& id) const {
    return FindRow(_assets.Models, id, "There is no bot arsenal with the id {0}!");
}

// Shuffled just once, so the names come in a random order that then stays the same.
AiNamesProvider::AiNamesProvider(const AiNamesDatabaseAssets& assets)
    : _names(core::Shuffled(assets.Names, core::GlobalRandom())) {}

const std::string& AiNamesProvider::GetName() {
    if (_names.empty()) {
        throw core::InvalidOperationError("The list of bot names is empty.");
    }
    // Starts over when all entries have been used: with three names, the fourth call returns the
    // same as the first. The check above also keeps the divisor from being zero.
    return _names[_next++ % _names.size()];
}

} // namespace bots
