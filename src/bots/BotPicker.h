#pragma once

#include "bots/AiModelDatabase.h"
#include "bots/BotLoadoutProvider.h"
#include "core/collections/Collections.h"
#include "match/BotPicker.h"

namespace bots {

/// Gives each bot a random model from those of the mode, for matches in which the choice doesn't depend on a player's
/// wins.
class BotPicker final : public core::Implements<match::IBotPicker> {
public:
    BotPicker(const IAiModelDatabase& models, const match::ICommonSettingsHelper& modes,
              const BotLoadoutProvider& loadouts, IAiNamesProvider& names, core::INonSyncRandomProvider& random)
        : _models(models), _modes(modes), _loadouts(loadouts), _names(names), _random(random) {}

    void Pick(players::PlayerInfo& bot) override {
        const auto& kinds = _models.GetGameModeSettings(_modes.CurrentGameMode()).Bots;
        const AiModel& model = _models.GetModel(core::RandomElem(kinds, _random));
        const auto& skins = _models.GetGameModeSettings(_modes.CurrentGameMode()).Skins;
        bot.Skin = skins.empty() ? bot.Skin : core::RandomElem(skins, _random).ToText();
        bot.Name = _names.GetName();
        bot.AiModel = model.Id.TextId::ToText();
        bot.LoadoutInfo = _loadouts.GetBotLoadoutInfo(model);
    }

private:
    const IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _modes;
    const BotLoadoutProvider& _loadouts;
    IAiNamesProvider& _names;
    core::IRandomProvider& _random;
};

} // namespace bots
