/*
 * Reduces a list of entities to the one team whose living characters are among them, with their
 * highest capture speed.
 */
#include "match/modes/Dominance.h"

#include "players/character/Character.h"

namespace match {

Dominance GetDominance(const core::EntitiesContext& entities, std::span<const core::EntityId> players) {
    Dominance dominance;
    for (const core::EntityId id : players) {
        const auto* character = entities.TryGet<players::Character>(id);
        if (!character || IsDead(*character)) {
            continue;
        }
        // A second team discards the speed too: Alpha at 1.5 beside Bravo at 1 gives None and 0.
        if (dominance.Team != game::EPlayerTeam::None && dominance.Team != character->Team) {
            return {};
        }
        dominance.Team = character->Team;
        dominance.CaptureSpeed = std::max(dominance.CaptureSpeed, character->CurrentModel.CaptureFlagSpeed);
    }
    return dominance;
}

} // namespace match
