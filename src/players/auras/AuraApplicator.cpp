/*
 * Creates auras through the container and queues changes to a character's auras. New ones go to
 * Added and ones to be dropped go to Removed, while searches look only in List, which nothing here
 * modifies. An aura that was just applied is therefore not found until it has been put in List
 * elsewhere.
 */
#include "players/auras/AuraApplicator.h"

namespace players {

namespace {

std::shared_ptr<IAura> FindIn(const AurasList& auras, AuraType type) {
    // Compares the exact class, so an aura derived from type.Class doesn't match. The first match
    // wins.
    const auto found =
        std::ranges::find_if(auras.List, [&](const auto& aura) { return typeid(*aura.get()) == type.Class; });
    return found == auras.List.end() ? nullptr : *found;
}

} // namespace

std::shared_ptr<IAura> AuraApplicator::Make(AuraType type) {
    return _container.Create<IAura>(type.Key);
}

IAura& AuraApplicator::Apply(core::EntityId target, core::EntityId applicator, AuraType type) {
    Character& character = GetCharacter(_entities, target);
    const std::shared_ptr<IAura> aura = Make(type);
    aura->OnInitialize({.Applicator = applicator, .Target = target}, character);
    character.Auras.Added.push_back(aura);
    return *aura;
}

IAura* AuraApplicator::ApplyPassive(core::EntityId playerId, const inventory::AbilityData& ability, AuraType type) {
    const inventory::PassiveAbilityItem* row = _passiveAbilities.GetPassiveAbility(ability.AbilityId, ability.Level);
    if (!row) {
        core::Logger::LogError("Cannot apply an aura: there is no passive ability {0}.", ability);
        return nullptr;
    }
    Character& character = GetCharacter(_entities, playerId);
    const std::shared_ptr<IAura> aura = Make(type);
    // The cast throws std::bad_cast for an aura that isn't passive, before anything is queued.
    dynamic_cast<IPassiveAbilityAura&>(*aura).OnInitialize({.Applicator = playerId, .Target = playerId}, character,
                                                           *row);
    character.Auras.Added.push_back(aura);
    return aura.get();
}

void AuraApplicator::Remove(core::EntityId target, AuraType type) {
    AurasList& auras = GetCharacter(_entities, target).Auras;
    if (const std::shared_ptr<IAura> aura = FindIn(auras, type)) {
        // Takes effect at once, although the aura stays in List for now.
        aura->Clear();
        auras.Removed.push_back(aura);
    }
}

const IAura* AuraApplicator::FindAura(core::EntityId target, AuraType type) const {
    return FindIn(GetCharacter(_entities, target).Auras, type).get();
}

} // namespace players
