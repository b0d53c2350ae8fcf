/*
 * Wraps another player factory and fills in a missing AI model before passing the call on. Humans,
 * and bots that already have a model, go through unchanged, and Destroy is merely forwarded.
 */
#pragma once

#include "bots/AiModelDatabase.h"
#include "core/random/RandomProvider.h"
#include "match/CommonSettings.h"
#include "players/registry/PlayerServices.h"

namespace bots {

/// Gives bots who come without a model one for beginners, until who fills a match knows the local player's wins.
class ModelDrawStandIn final : public core::Implements<players::IPlayerFactory> {
public:
    ModelDrawStandIn(players::IPlayerFactory& players, const IAiModelDatabase& models,
                     const match::ICommonSettingsHelper& modes)
        : _players(players), _models(models), _modes(modes) {}

    void Create(core::EntityId entityId, const players::PlayerInfo& info) override {
        // Works on a copy because the caller's info is const.
        players::PlayerInfo player = info;
        if (info.Type == players::EPlayerType::Bot && info.AiModel.empty()) {
            // Asks for the models of a player with 0 wins in the current mode. The list must not
            // be empty, or there is no valid index to draw. Each bot draws separately, so several
            // can get the same model.
            const auto models = GetModelsForWins(_models, _modes.CurrentGameMode(), false, 0);
            const auto drawn = static_cast<size_t>(core::GlobalRandom().Next(static_cast<int32_t>(models.size())));
            player.AiModel = models.at(drawn)->Id.TextId::ToText();
        }
        _players.Create(entityId, player);
    }
    void Destroy(core::EntityId entityId) override { _players.Destroy(entityId); }

private:
    players::IPlayerFactory& _players;
    const IAiModelDatabase& _models;
    const match::ICommonSettingsHelper& _modes;
};

} // namespace bots
