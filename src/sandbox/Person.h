#pragma once

#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "match/standins/HitsStandIn.h"
#include "match/standins/ScriptedHands.h"
#include "platform/host/Host.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "sandbox/Viewpoint.h"

namespace sandbox {

/// Leads the player whom the window follows with mouse and keys, unless the camera flies free.
class Person final : public core::Implements<core::IEarlyUpdatable> {
public:
    Person(platform::Host& host, const Viewpoint& viewpoint, players::IPlayerInputHandler& input,
           const players::ICharacterContextDatabase& contexts, inventory::IKineticAbilitiesController& abilities,
           match::HandsStandIn& hands)
        : _host(host),
          _viewpoint(viewpoint),
          _input(input),
          _contexts(contexts),
          _abilities(abilities),
          _hands(hands) {}

    void EarlyUpdate(float deltaTime) override;

private:
    void Look(float deltaTime);
    void Walk(float deltaTime);
    void UseAbilities(players::ECharacterState state);
    void Jump(const players::CharacterContext& context, float deltaTime);
    void ChangeWeapon();

    platform::Host& _host;
    const Viewpoint& _viewpoint;
    players::IPlayerInputHandler& _input;
    const players::ICharacterContextDatabase& _contexts;
    inventory::IKineticAbilitiesController& _abilities;
    match::HandsStandIn& _hands;
    float _jumpWishSeconds = 0; // how long a pressed jump still waits for the ground
};

/// Hits whoever stands under the crosshair, and shows all hits of the match.
class Trigger final : public core::Implements<core::IUpdatable> {
public:
    Trigger(platform::Host& host, const Viewpoint& viewpoint, core::EntitiesContext& entities, match::HitsStandIn& hits,
            weapons::IBulletHitPublisher& publisher);

    void Update(float deltaTime) override;

    /// Null when it is nobody.
    core::EntityId Target() const { return _aim.TargetId; }
    inventory::EDamageType Kind() const { return _kind; }

private:
    platform::Host& _host;
    const Viewpoint& _viewpoint;
    core::EntitiesContext& _entities;
    match::HitsStandIn& _hits;
    weapons::BulletHitData _aim;
    inventory::EDamageType _kind = inventory::EDamageType::Ballistic;
    core::Lifetime _traces;
};

} // namespace sandbox
