#include "bots/AiModelDatabase.h"

#include "core/collections/Collections.h"
#include "core/text/Format.h"

namespace bots {

template <class T, class TId>
static const T& FindRow(const std::vector<T>& rows, const TId& id, const char* message) {
    const auto found = std::ranges::find(rows, id, &T::Id);
    if (found == rows.end()) {
        throw core::KeyNotFoundError(core::Format(message, id));
    }
    return *found;
}

const AiModel& AiModelDatabase::GetModel(const AiId& id) const {
    return FindRow(_assets.Models, id, "Model with id \"{0}\" was not found!");
}

const AiGameModeSettings& AiModelDatabase::GetGameModeSettings(core::EGameMode gameMode) const {
    return FindRow(_assets.ModeSettings, gameMode, "Settings for id \"{0}\" was not found!");
}

AiNamesProvider::AiNamesProvider(const AiNamesDatabaseAssets& assets)
    : _names(core::Shuffled(assets.Names, core::GlobalRandom())) {}

const std::string& AiNamesProvider::GetName() {
    if (_names.empty()) {
        throw core::InvalidOperationError("There are no names for bots.");
    }
    return _names[_next++ % _names.size()];
}

} // namespace bots
