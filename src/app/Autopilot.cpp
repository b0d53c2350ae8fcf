/*
 * Hands the local player over to the bot AI. It borrows the AI model of another player, runs the
 * AI filler while the player's type reads Bot, then restores the type and starts the AI. The match
 * must already have a local player with its components.
 */
#include "app/Autopilot.h"

#include "battle/players/LocalPlayer.h"
#include "bots/AiController.h"
#include "bots/AiFiller.h"
#include "core/entities/EntitiesContext.h"
#include "players/registry/PlayerServices.h"

namespace app {

void LeadByItself(core::Container& match) {
    auto& entities = match.Get<core::EntitiesContext>();
    const core::EntityId self = match.Get<battle::ILocalPlayerProvider>().EntityId();
    auto& player = *entities.Get<players::Player>(self);
    auto& profile = *entities.Get<players::Profile>(self);
    // The last player with a model wins; if nobody has one, the profile keeps its own.
    for (const players::PlayerInfo& other : match.Get<players::IPlayersInfoDatabase>().Values()) {
        if (!other.AiModel.empty()) { // as that of people
            profile.AiModel = other.AiModel;
        }
    }
    const players::EPlayerType type = std::exchange(player.Type, players::EPlayerType::Bot);
    for (players::IPlayerFiller& filler : match.All<players::IPlayerFiller>()) {
        if (dynamic_cast<bots::AiFiller*>(&filler)) {
            filler.OnAdded({player, profile});
        }
    }
    player.Type = type;
    match.Get<bots::IAiController>().StartAi(self);
}

} // namespace app
