#include "match/standins/ScriptedHits.h"

#include "core/math/LayerMaskApi.h"
#include "physics/PhysTransform.h"
#include "players/bodies/Body.h"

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
    const bool aimsAtHead = _blows % 3 == 2;

    weapons::BulletHitData best{.DealerId = dealer, .Origin = eye};
    float nearest = Sight;
    for (auto [id, body] : _entities.All<players::Body>()) {
        const auto& aim = aimsAtHead ? body.HeadHitCollider : body.BodyHitCollider;
        const auto& character = *_entities.Get<players::Character>(id);
        if (id == dealer || !aim || IsFriend(self, character) || !IsAlive(character)) {
            continue;
        }
        physics::RaycastHitResult hit;
        const bool isHit = _physics.Raycast(eye, (aim->Position() - eye).normalized(), hit, nearest,
                                            core::LayerMaskApi::GetMask({"ServerColliders", "Body Hitboxes"}), false,
                                            own.HitColliders);
        const auto* limb = isHit ? hit.collider->GetComponent<physics::BodyLimbBehaviourPlain>() : nullptr;
        if (limb && hit.collider->GetId() == id) {
            nearest = hit.distance;
            best.TargetId = id;
            best.ContactPoint = hit.point;
            best.Limb = limb->Limb;
        }
    }
    if (best.TargetId.IsNull()) {
        return false;
    }

    constexpr EDamageType kinds[] = {EDamageType::Ballistic, EDamageType::Energy, EDamageType::Explosive,
                                     EDamageType::Contact};
    const EDamageType kind = kinds[_blows++ % std::size(kinds)];
    if (kind == EDamageType::Explosive) {
        Explode(best);
        return true;
    }
    best.Weapon = std::make_shared<inventory::WeaponInstance>();
    best.Weapon->Type = inventory::EWeaponType::Rifle;
    best.Weapon->DamageType = kind;
    best.Weapon->Distance = Sight;
    best.Weapon->Damage = 40;
    best.Weapon->CriticalDamage = 70;
    _hits.OnBulletHit(best);
    return true;
}

void ScriptedHits::Explode(const weapons::BulletHitData& hit) {
    auto explosive = std::make_shared<inventory::ExplosiveInstance>();
    explosive->Radius = 5;
    explosive->Damage = 90;
    explosive->DamageFilter = players::EDamageFilter::Enemies;
    const auto* dealer = _entities.Get<players::Character>(hit.DealerId);
    const auto* target = _entities.Get<players::Character>(hit.TargetId);
    const core::Vector3 epicentre = hit.ContactPoint + core::Vector3(1, 0, 0);
    _damage.AddDamage(hit.TargetId, _evaluator.Evaluate(dealer, *target, *explosive,
                                                        {.DealerId = hit.DealerId,
                                                         .TargetId = hit.TargetId,
                                                         .Explosive = explosive,
                                                         .Origin = epicentre,
                                                         .Destination = hit.ContactPoint,
                                                         .Radius = explosive->Radius}));
}

} // namespace match
