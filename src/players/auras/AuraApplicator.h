/*
 * Declares the object that gives auras to characters and takes them away, with characters named by
 * entity id and auras by type. It stores references only, so the container, the entities and the
 * ability database must outlive it.
 */
#pragma once

#include "core/container/Container.h"
#include "core/entities/EntitiesContext.h"
#include "players/auras/IAuraApplicator.h"
#include "players/character/Character.h"

namespace players {

class AuraApplicator final : public core::Implements<IAuraApplicator> {
public:
    AuraApplicator(core::Container& container, core::EntitiesContext& entities,
                   const inventory::IPassiveAbilityItemsDatabase& passiveAbilities)
        : _container(container), _entities(entities), _passiveAbilities(passiveAbilities) {}

    using IAuraApplicator::Apply;
    using IAuraApplicator::ApplyPassive;
    using IAuraApplicator::Remove;
    // An override hides the base class's other overloads of the same name, so the using
    // declarations above keep those callable on this type.
    IAura& Apply(core::EntityId target, core::EntityId applicator, AuraType type) override;
    void Remove(core::EntityId target, AuraType type) override;
    IAura* ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability, AuraType type) override;

private:
    const IAura* FindAura(core::EntityId target, AuraType type) const override;
    std::shared_ptr<IAura> Make(AuraType type);

    core::Container& _container;
    core::EntitiesContext& _entities;
    const inventory::IPassiveAbilityItemsDatabase& _passiveAbilities;
};

} // namespace players
