/*
 * Counts what the local player does in a match and sorts their quests by how they changed. The
 * constructor records each quest's progress, the signal handlers add to the totals until the match
 * is over, and Get and Quests combine these with the current state on request. The object must
 * exist before quests start to progress, or Quests would compare with too late a start.
 */
#include "menu/results/OwnDeeds.h"

#include "physics/PhysTransform.h"

#include <cmath>

namespace menu {

OwnDeeds::OwnDeeds(const players::ILocalPlayerProvider& localPlayer, const match::MatchStatus& matchStatus,
                   const core::EntitiesContext& entities, const meta::QuestEntityController& quests)
    : _localPlayer(localPlayer), _matchStatus(matchStatus), _entities(entities), _quests(quests) {
    for (const auto& quest : quests.All()) {
        _progressBefore[quest->QuestModel.Id] = quest->Progress();
    }
}

void OwnDeeds::OnDamageApplied(const players::PlayerDamageSignal& signal) {
    // Damage that the local player does to themselves doesn't count.
    if (!_isOver && _localPlayer.IsLocal(signal.Damage.Dealer) && !_localPlayer.IsLocal(signal.TargetId)) {
        _deeds.Damage += static_cast<int32_t>(std::lround(signal.Damage.Amount));
        _deeds.Headshots += signal.Damage.DamageType == inventory::EDamageType::Ballistic &&
                            signal.Damage.Limb == physics::EBodyLimb::Head;
    }
}

void OwnDeeds::OnPlayerDead(const players::PlayerDeadSignal& signal) {
    if (_isOver) {
        return;
    }
    // The player's own death is checked first, so killing oneself ends the series and never counts
    // as a kill.
    if (_localPlayer.IsLocal(signal.Player.EntityId)) {
        _series = 0;
    } else if (signal.IsKillBy(_localPlayer.EntityId())) {
        // The series grows before the comparison: with a series and a best of 3, this kill makes
        // both 4.
        _deeds.BestSeries = std::max(_deeds.BestSeries, ++_series);
        const auto* own = _entities.TryGet<physics::PhysTransform>(signal.Killer.EntityId);
        const auto* other = _entities.TryGet<physics::PhysTransform>(signal.Player.EntityId);
        // If either position is missing, the kill still counts for the series but sets no
        // distance.
        if (own && other) {
            const float metres = own->Position().distance(other->Position());
            _deeds.FarthestKill = std::max(_deeds.FarthestKill, static_cast<int32_t>(std::lround(metres)));
        }
    }
}

OwnDeeds::Summary OwnDeeds::Get() const {
    Summary deeds = _deeds;
    const match::PlayerStatus own = _matchStatus.Of(_localPlayer.EntityId());
    // The handlers don't count kills and assists, so each call takes them from the match status.
    deeds.Kills = own.Kills;
    deeds.Assists = own.Assists;
    return deeds;
}

meta::QuestEntities OwnDeeds::Quests() const {
    using enum meta::EQuestGiverKind;
    meta::QuestEntities quests = _quests.GetQuestEntities(_quests.IsRookieQuestsCompleted() ? Daily : Rookie);
    // A quest without a recorded start is compared with 0. In the key, false sorts before true:
    // completed now gives (false, false), only progressed (false, true), unchanged and open (true,
    // false), and completed earlier (true, true). The index orders quests within each group.
    std::ranges::stable_sort(quests, {}, [this](const auto& quest) {
        const auto before = _progressBefore.find(quest->QuestModel.Id);
        const bool hasMoved = quest->Progress() > (before == _progressBefore.end() ? 0 : before->second);
        return std::tuple(!hasMoved, quest->IsCompleted() != hasMoved, quest->Index);
    });
    return quests;
}

} // namespace menu
