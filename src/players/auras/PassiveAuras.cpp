/*
 * Links the ids of passive abilities to aura classes in one table. Both the lookup and the
 * container registration read it, so an aura that can be found is also one that gets bound.
 */
#include "players/auras/PassiveAuras.h"

#include "players/auras/PerkAuras.h"

namespace players {

namespace {

struct PassiveAura {
    inventory::AbilityId Ability;
    AuraType Type;
    void (*Bind)(core::Container& container);
};

// T is known only here. The lambda captures nothing, so it converts to the plain function pointer
// in Bind.
template <class T>
PassiveAura Of(const char* ability) {
    return {inventory::AbilityId(ability), AuraType::Of<T>(),
            [](core::Container& container) { container.Bind<T>().AndSelf().Transient(); }};
}

const std::vector<PassiveAura>& All() {
    // Built on first use and never changed afterwards, which keeps the pointers returned by
    // FindPassiveAura valid.
    static const std::vector<PassiveAura> Auras = {
        Of<AerodynamicsAura>("Passive.Aerodynamics"),
        Of<AgilityAura>("Passive.Agility"),
        Of<AssaultAura>("Passive.Assault"),
        Of<BlasterAura>("Passive.Blaster"),
        Of<ConsistencyAura>("Passive.Consistency"),
        Of<DurabilityAura>("Passive.Durability"),
        Of<EliteAura>("Passive.Elite"),
        Of<IronGripAura>("Passive.IronGrip"),
        Of<RageAura>("Passive.Rage"),
        Of<RecuperationAura>("Passive.Recuperation"),
        Of<ScrapperAura>("Passive.Scrapper"),
        Of<ShadowAura>("Passive.Shadow"),
        Of<SharpshooterAura>("Passive.Sharpshooter"),
        Of<SpecializationAura>("Passive.Specialization"),
        Of<TechnicianAura>("Passive.Technician"),
    };
    return Auras;
}

} // namespace

const AuraType* FindPassiveAura(const inventory::AbilityId& ability) {
    const auto found = std::ranges::find(All(), ability, &PassiveAura::Ability);
    return found == All().end() ? nullptr : &found->Type;
}

void BindPassiveAuras(core::Container& container) {
    // Transient bindings give each aura its own instance, which matters because auras hold
    // per-player state.
    for (const PassiveAura& aura : All()) {
        aura.Bind(container);
    }
}

} // namespace players
