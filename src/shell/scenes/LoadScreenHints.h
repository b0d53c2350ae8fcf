#pragma once

#include "game/modes/GameModes.h"
#include "inventory/Abilities.h"
#include "meta/loadout/LoadoutSettings.h"

// Hints on the load screen. The one shown least often comes next.

namespace shell {

/// Topics of hints.
enum class ELoadingHint {
    FireMode = 10,
    Shooting = 20,
    Meta = 30,
    Gunfight = 40,
    ProcureOnSite = 60,
    SprintAbility = 100,
    JetpackAbility = 150,
    ActiveAbility = 200,
    HuntAbility = 301,
    DischargeAbility = 302,
    GrenadeAbility = 303,
    ShieldAbility = 304
};
BOOST_DESCRIBE_ENUM(ELoadingHint, FireMode, Shooting, Meta, Gunfight, ProcureOnSite, SprintAbility, JetpackAbility,
                    ActiveAbility, HuntAbility, DischargeAbility, GrenadeAbility, ShieldAbility)

/// Hint texts. Each name completes a localisation key: "Tutorial/Hints.FireMode1". The numbers are stored.
enum class ELoadingHintTemplateKind {
    FireMode1 = 1,
    FireMode2,
    FireMode3,
    Shooting1 = 101,
    Shooting2,
    Shooting3,
    Meta1 = 201,
    Meta2,
    Meta3,
    Meta4,
    Meta5,
    Meta6,
    Gunfight1 = 301,
    Gunfight2,
    Gunfight3,
    ProcureOnSite1 = 401,
    SprintAbility1 = 501,
    SprintAbility2,
    SprintAbility3,
    JetpackAbility1 = 551,
    ActiveAbility1 = 601,
    HuntAbility1 = 651,
    HuntAbility2,
    DischargeAbility1 = 701,
    DischargeAbility2,
    DischargeAbility3,
    GrenadeAbility1 = 751,
    GrenadeAbility2,
    ShieldAbility1 = 801,
    ShieldAbility2,
    ShieldAbility3
};
BOOST_DESCRIBE_ENUM(ELoadingHintTemplateKind, FireMode1, FireMode2, FireMode3, Shooting1, Shooting2, Shooting3, Meta1,
                    Meta2, Meta3, Meta4, Meta5, Meta6, Gunfight1, Gunfight2, Gunfight3, ProcureOnSite1, SprintAbility1,
                    SprintAbility2, SprintAbility3, JetpackAbility1, ActiveAbility1, HuntAbility1, HuntAbility2,
                    DischargeAbility1, DischargeAbility2, DischargeAbility3, GrenadeAbility1, GrenadeAbility2,
                    ShieldAbility1, ShieldAbility2, ShieldAbility3)

/// The record "LoadScreenHints": the texts for each topic. It is written by hand.
struct LoadScreenHintsBindingConfig {
    static constexpr const char* ConfigName = "LoadScreenHints";
    static constexpr const char* ConfigKindFolder = "Hints";

    struct Binding {
        ELoadingHint Hint = ELoadingHint::Meta;
        std::vector<ELoadingHintTemplateKind> TemplateKinds;
        BOOST_DESCRIBE_CLASS(Binding, (), (Hint, TemplateKinds), (), ())
    };

    std::vector<Binding> list;

    /// Returns the texts for a topic. The list is empty if there are none.
    std::vector<ELoadingHintTemplateKind> GetTemplateKinds(ELoadingHint hint) const;
};
BOOST_DESCRIBE_STRUCT(LoadScreenHintsBindingConfig, (), (list))

/// Selects the topics that suit the next scene and the ability that the player has equipped.
class LoadScreenHintSelector {
public:
    LoadScreenHintSelector(const meta::ILoadoutSettingsProvider& loadout,
                           const inventory::IAbilityItemsDatabase& abilities)
        : _loadout(loadout), _abilities(abilities) {}

    std::vector<ELoadingHint> GetHints(game::EGameMode gameMode) const;

private:
    const meta::ILoadoutSettingsProvider& _loadout;
    const inventory::IAbilityItemsDatabase& _abilities;
};

/// Chooses the hint that has been shown least often on this device.
class LoadScreenHintsController {
public:
    LoadScreenHintsController(const LoadScreenHintSelector& selector, const LoadScreenHintsBindingConfig& config,
                              storage::IDataService& dataService);

    /// Returns the next hint and counts it as shown.
    ELoadingHintTemplateKind GetHintKind(game::EGameMode gameMode);

private:
    using Amounts = storage::SerializableDictionary<ELoadingHintTemplateKind, int32_t>;

    const LoadScreenHintSelector& _selector;
    const LoadScreenHintsBindingConfig& _config;
    storage::IDataService& _dataService;
    Amounts _amounts;
};

} // namespace shell
