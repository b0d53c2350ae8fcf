/*
 * Holds two pieces of state per player, the jetpack choice and the buff of a running sprint;
 * everything else comes from the character contexts. Update has to keep running, or sprint buffs
 * would never be removed.
 */
#pragma once

#include "core/entities/EntitiesContext.h"
#include "core/mediation/Updatables.h"
#include "inventory/AbilityControllers.h"
#include "players/character/Character.h"
#include "players/movement/CharacterContext.h"

namespace players {

/// Sprint for everybody, or a jetpack for who selects it, until there are loadouts to bring them. Goes after the
/// movement states, which take up its commands.
class KineticAbilitiesStandIn final
    : public core::Implements<inventory::IKineticAbilitiesController, core::IUpdatable> {
public:
    KineticAbilitiesStandIn(const ICharacterContextDatabase& contexts, ICharacterController& characters,
                            const CharacterInputSettings& settings)
        : _contexts(contexts), _characters(characters), _settings(settings) {}

    void SelectAbility(core::EntityId playerId, const inventory::AbilityId& id) override;
    void ActivateAbility(core::EntityId playerId) override;
    void DeactivateAbility(core::EntityId playerId) override;
    bool IsAbilityActive(core::EntityId playerId) const override;
    bool CanSprint(core::EntityId playerId) const override;
    bool IsAbilitySelected(core::EntityId) const override { return true; }
    // If this ran between ActivateAbility and the movement states, CurrentState wouldn't be Sprint
    // yet and the new buff would be removed at once.
    void Update(float deltaTime) override;

private:
    bool HasJetpack(core::EntityId playerId) const {
        // No entry means that the player hasn't selected an ability, and counts as sprint.
        const bool* hasJetpack = _hasJetpack.Find(playerId);
        return hasJetpack && *hasJetpack;
    }

    const ICharacterContextDatabase& _contexts;
    ICharacterController& _characters;
    const CharacterInputSettings& _settings;
    core::Dictionary<core::EntityId, bool> _hasJetpack;
    // Keeps the pointer given to AddBuff, because RemoveBuff is called with the same one.
    core::Dictionary<core::EntityId, std::shared_ptr<IBuff>> _sprints;
};

} // namespace players
