/*
 * Reserves sniper positions in one map from bot to position, which is searched before a position
 * is handed out.
 */
#include "bots/roles/SniperHelper.h"

namespace bots {

const game::ISpawnPointInfo* SniperAiHelper::GetPrioritySniperPoint(core::EntityId bot, const core::Vector3& position) {
    const game::EPlayerTeam team = players::GetCharacter(_entities, bot).Team;
    const game::ISpawnPointInfo* perch = _points.GetNearest(team, position);
    if (IsTaken(perch)) {
        perch = _points.GetRandom(team);
        perch = IsTaken(perch) ? nullptr : perch;
    }
    // Null is stored too, so the old position becomes free even if there is no new one.
    _perches.Set(bot, perch);
    return perch;
}

bool SniperAiHelper::IsTaken(const game::ISpawnPointInfo* point) const {
    for (const auto& [bot, perch] : _perches) {
        if (perch == point) {
            return true;
        }
    }
    return false;
}

} // namespace bots
