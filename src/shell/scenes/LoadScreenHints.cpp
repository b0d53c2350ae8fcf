/*
 * Picks the text for the load screen in two stages: the selector lists topics that suit the mode
 * and the equipped ability, then the controller takes the least shown text among those bound to
 * these topics. The counts are read from storage once, at construction, and afterwards kept in
 * memory. Each pick raises one count and writes the whole set back.
 */
#include "shell/scenes/LoadScreenHints.h"

#include <boost/algorithm/string/predicate.hpp>

#include <limits>

namespace shell {

static constexpr const char* HintsKey = "LoadScreenHintsData";

std::vector<ELoadingHintTemplateKind> LoadScreenHintsBindingConfig::GetTemplateKinds(ELoadingHint hint) const {
    // Only the first binding for a topic counts; a later one with the same Hint is not reached.
    const auto found = std::ranges::find(list, hint, &Binding::Hint);
    return found == list.end() ? std::vector<ELoadingHintTemplateKind>() : found->TemplateKinds;
}

std::vector<ELoadingHint> LoadScreenHintSelector::GetHints(game::EGameMode gameMode) const {
    using enum ELoadingHint;
    if (gameMode == game::EGameMode::Menu2D) {
        return {Meta};
    }
    std::vector<ELoadingHint> hints;
    const inventory::AbilityId& ability = _loadout.Get().ActiveAbility;
    // A null id is not looked up. Without an enabled row, no ability topic except SprintAbility is
    // offered.
    const inventory::AbilityItem* row = ability.IsNull() ? nullptr : _abilities.GetAbility(ability, 1);
    if (row && row->IsEnabled) {
        hints.push_back(ActiveAbility);
        // Ties the ability to its topic by name, ignoring case: an id "hunt" gives "huntAbility",
        // which matches HuntAbility. An ability without such a topic adds ActiveAbility alone.
        const std::string topic = ability.ToText() + "Ability";
        for (const ELoadingHint hint : {HuntAbility, DischargeAbility, GrenadeAbility, ShieldAbility}) {
            if (boost::algorithm::iequals(core::ToText(hint), topic)) {
                hints.push_back(hint);
            }
        }
    }
    hints.push_back(SprintAbility);
    if (gameMode == game::EGameMode::Gunfight) {
        hints.push_back(Gunfight);
    }
    hints.insert(hints.end(), {FireMode, Shooting});
    return hints;
}

LoadScreenHintsController::LoadScreenHintsController(const LoadScreenHintSelector& selector,
                                                     const LoadScreenHintsBindingConfig& config,
                                                     storage::IDataService& dataService)
    : _selector(selector),
      _config(config),
      _dataService(dataService),
      _amounts(storage::GetObject<Amounts>(dataService, HintsKey).value_or(Amounts())) {}

ELoadingHintTemplateKind LoadScreenHintsController::GetHintKind(game::EGameMode gameMode) {
    auto leastShown = ELoadingHintTemplateKind::FireMode1;
    int32_t least = std::numeric_limits<int32_t>::max();
    for (const ELoadingHint hint : _selector.GetHints(gameMode)) {
        for (const ELoadingHintTemplateKind kind : _config.GetTemplateKinds(hint)) {
            const int32_t* amount = _amounts.Find(kind);
            // A text with no count yet is taken as 0. The comparison is strict, so the earliest of
            // equal texts wins: counts 2, 1, 1 select the second. If no topic has texts, FireMode1
            // is returned and counted.
            if ((amount ? *amount : 0) < least) {
                leastShown = kind;
                least = amount ? *amount : 0;
            }
        }
    }
    ++_amounts.GetOrAdd(leastShown);
    storage::SetObject(_dataService, HintsKey, _amounts);
    _dataService.Save();
    return leastShown;
}

} // namespace shell
