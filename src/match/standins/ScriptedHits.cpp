/*
 * Has the living bots strike in turn, with a pause after a successful blow. Update gathers the
 * bots and passes the turn on until one of them finds a target; Attack picks the nearest enemy by
 * ray and leaves the damage to HitsStandIn. Two counters that last between updates decide whose
 * turn it is and what the blow is like.
 */
#include "match/standins/ScriptedHits.h"

#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"
#include "players/registry/Players.h"

namespace match {

using inventory::EDamageType;

void ScriptedHits::Update(float deltaTime) {
    constexpr float SecondsBetweenHits = 0.4f;
    _pause -= deltaTime;
    if (_pause > 0) {
        return;
    }
    std::vector<core::EntityId> bots;
    for (auto [id, player] : _entities.All<players::Player>()) {
        const auto* character = _entities.Get<players::Character>(id);
        if (player.Type == players::EPlayerType::Bot && character && IsAlive(*character)) {
            bots.push_back(id);
        }
    }
    // Gives each bot at most one try per update. If nobody strikes, _pause stays at or below zero
    // and the next update tries again.
    for (size_t tries = 0; tries < bots.size(); ++tries) {
        if (Attack(bots[_turns++ % bots.size()])) {
            _pause = SecondsBetweenHits;
            return;
        }
    }
}

bool ScriptedHits::Attack(core::EntityId dealer) {
    constexpr float Sight = 30; // metres
    const auto& own = *_entities.Get<players::Body>(dealer);
    const auto& self = *_entities.Get<players::Character>(dealer);
    if (!own.HeadHitCollider) {
        return false;
    }
    const core::Vector3 eye = own.HeadHitCollider->Position();
    // Two blows at the body, then one at the head: blows 2, 5 and 8 count from 0.
    const bool aimsAtHead = _blows % 3 == 2;

    weapons::BulletHitData best;
    float nearest = Sight;
    for (auto [id, body] : _entities.All<players::Body>()) {
        const auto& aim = aimsAtHead ? body.HeadHitCollider : body.BodyHitCollider;
        const auto& character = *_entities.Get<players::Character>(id);
        if (id == dealer || !aim || IsFriend(self, character) || !IsAlive(character)) {
            continue;
        }
        // The ray is as long as the distance to the best target so far, so a farther enemy can't
        // replace a nearer one.
        const auto hit = _hits.Aim(dealer, eye, (aim->Position() - eye).normalized(), nearest);
        // Something else may stand in the way, a wall or another player; then this enemy isn't in
        // sight.
        if (hit.TargetId == id) {
            nearest = hit.Distance();
            best = hit;
        }
    }
    if (best.TargetId.IsNull()) {
        return false;
    }
    constexpr EDamageType kinds[] = {EDamageType::Ballistic, EDamageType::Energy, EDamageType::Explosive,
                                     EDamageType::Contact};
    // Advances just when a blow lands, so a failed try skips no kind. With four kinds and a head
    // blow every third time, the pattern repeats after 12 blows.
    _hits.Deal(kinds[_blows++ % std::size(kinds)], best);
    return true;
}

} // namespace match
