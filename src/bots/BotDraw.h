#pragma once

#include "bots/AiModelDatabase.h"
#include "bots/BotLoadoutProvider.h"
#include "core/collections/Collections.h"
#include "match/BotDraw.h"

namespace bots {

/// Draws bots as a beginner meets them, where there is nobody whose wins could count.
class BotDraw final : public core::Implements<match::IBotDraw> {
public:
    BotDraw(const IAiModelDatabase& models, const match::ICommonSettingsHelper& modes,
            const BotLoadoutProvider& loadouts)
        : _models(models), _modes(modes), _loadouts(loadouts) {}

    void Draw(players::PlayerInfo& bot) override {
        const auto models = GetModelsForWins(_models, _modes.CurrentGameMode(), false, 0);
        const AiModel& model = *core::RandomElem(models);
        bot.AiModel = model.Id.TextId::ToText();
        bot.LoadoutInfo = _loadouts.GetBotLoadoutInfo(model);
    }

private:
    const IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _modes;
    const BotLoadoutProvider& _loadouts;
};

} // namespace bots
