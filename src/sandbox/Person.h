/*
 * Declares the step of each frame that joins the host's devices to one player's movement,
 * abilities and weapon. EarlyUpdate is the way in, and the private steps behind it share the
 * injected services and a little state of their own: the ability chosen last, the trigger and a
 * jump still waiting. That state lives in the object, so it starts afresh whenever a match's
 * container makes a new Person.
 */
#pragma once

#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "match/standins/HandsStandIn.h"
#include "platform/host/Host.h"
#include "players/input/PlayerInput.h"
#include "players/movement/CharacterContext.h"
#include "sandbox/Viewpoint.h"
#include "shell/settings/Settings.h"
#include "weapons/Weapons.h"

namespace sandbox {

/// Leads the player whom the window follows with mouse and keys, unless the camera flies free.
class Person final : public core::Implements<core::IEarlyUpdatable> {
public:
    // Only stores the references and calls nothing on them.
    Person(platform::Host& host, const Viewpoint& viewpoint, players::IPlayerInputHandler& input,
           const players::ICharacterContextDatabase& contexts, inventory::IKineticAbilitiesController& abilities,
           const weapons::IFireModeController& fireModes, match::HandsStandIn& hands,
           const weapons::IWeaponDatabase& weapons, shell::IGameSettingsProvider& settings)
        : _host(host),
          _viewpoint(viewpoint),
          _input(input),
          _contexts(contexts),
          _abilities(abilities),
          _fireModes(fireModes),
          _hands(hands),
          _weapons(weapons),
          _settings(settings) {}

    void EarlyUpdate(float deltaTime) override;

private:
    void Look(float deltaTime);
    float Sensitivity() const;
    void Walk(float deltaTime);
    void UseAbilities(players::ECharacterState state);
    void Jump(const players::CharacterContext& context, float deltaTime);
    void ChangeWeapon();
    void UseWeapon();

    // All the references are borrowed, so what they point to must outlive the Person.
    platform::Host& _host;
    const Viewpoint& _viewpoint;
    players::IPlayerInputHandler& _input;
    const players::ICharacterContextDatabase& _contexts;
    inventory::IKineticAbilitiesController& _abilities;
    const weapons::IFireModeController& _fireModes;
    match::HandsStandIn& _hands;
    const weapons::IWeaponDatabase& _weapons;
    // Not const, because the provider's Data() isn't a const method.
    shell::IGameSettingsProvider& _settings;
    inventory::AbilityId _kineticAbility; // chosen last
    bool _isTriggerPulled = false;
    // Starts at zero, so a new Person has no jump waiting.
    float _jumpWishSeconds = 0; // how long a pressed jump still waits for the ground
};

} // namespace sandbox
