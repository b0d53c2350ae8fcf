/*
 * Checks which hint topics suit a game mode and the chosen ability, and that the hints of a topic
 * take turns. LoadScreenHintSelector derives the topics from the mode, the loadout and the ability
 * database; LoadScreenHintsController picks one hint with the help of the configured bindings and
 * keeps its place in the data service. The expected topics also serve to find bindings in the
 * configuration that no mode would ever use.
 */
#include "shell/scenes/LoadScreenHints.h"

#include "core/config/ConsoleConfigReader.h"
#include "core/config/DataFolder.h"
#include "inventory/SharedData.h"
#include "inventory/abilities/AbilityTables.h"
#include "storage/DataServices.h"

#include <gtest/gtest.h>

namespace shell {

TEST(LoadScreenHints, SuitTheNextModeAndTakeTurns) {
    // The test changes the data directly between rows while the selector stays the same, so the
    // selector has to read the loadout anew on each call.
    struct Loadout final : core::Implements<meta::ILoadoutSettingsProvider> {
        const meta::LoadoutSettingsData& Get() const override { return data; }
        void Set(const meta::LoadoutSettingsData&) override {}
        void SetDefaultWeapons() override {}
        meta::LoadoutSettingsData data;
    } loadout;
    core::ConsoleConfigReader reader(core::DataPath("Configs"));
    const auto config = reader.GetData<LoadScreenHintsBindingConfig>();
    inventory::SharedData data;
    for (const char* ability : {"Hunt", "Shield", "Berserk"}) {
        data.AbilityItemProvider.Items.push_back({});
        data.AbilityItemProvider.Items.back().AbilityId = inventory::AbilityId(ability);
        // Shield is listed but disabled. Comparing with a string_view compares the text, whereas
        // two plain pointers would be compared by address.
        data.AbilityItemProvider.Items.back().IsEnabled = ability != std::string_view("Shield");
        data.AbilityItemProvider.Items.back().Level = 1;
    }
    const inventory::AbilityItemsDatabase abilities(data);
    const LoadScreenHintSelector selector(loadout, abilities);
    using enum ELoadingHint;
    using Hints = std::vector<ELoadingHint>;
    // The order of the topics counts too. Hunt adds the general ability topic and one of its own,
    // Berserk only the general one. The disabled Shield gives the same result as no ability, and
    // the menu ignores the ability altogether.
    const struct {
        const char* ability;
        game::EGameMode mode;
        Hints hints;
    } rows[] = {{"Hunt", game::EGameMode::Menu2D, {Meta}},
                {"", game::EGameMode::Deathmatch, {SprintAbility, FireMode, Shooting}},
                {"", game::EGameMode::Gunfight, {SprintAbility, Gunfight, FireMode, Shooting}},
                {"Hunt", game::EGameMode::Domination, {ActiveAbility, HuntAbility, SprintAbility, FireMode, Shooting}},
                {"Shield", game::EGameMode::Domination, {SprintAbility, FireMode, Shooting}},
                {"Berserk", game::EGameMode::Domination, {ActiveAbility, SprintAbility, FireMode, Shooting}}};
    Hints asked{DischargeAbility, ShieldAbility}; // ability topics that the rows above don't cover
    for (const auto& row : rows) {
        loadout.data.ActiveAbility = inventory::AbilityId(row.ability);
        EXPECT_EQ(selector.GetHints(row.mode), row.hints) << row.ability;
        asked.insert(asked.end(), row.hints.begin(), row.hints.end());
    }
    // A newly bound topic fails here until a row expects it or the initial list names it.
    for (const auto& binding : config.list) {
        EXPECT_GT(std::ranges::count(asked, binding.Hint), 0) << core::ToText(binding.Hint) << " is never shown";
    }

    storage::MemoryDataService store;
    using enum ELoadingHintTemplateKind;
    {
        // The inner block destroys this controller after two hints, so the next one can learn only
        // from the store where to go on. It continues with Meta3 and starts over at Meta1 after
        // Meta6.
        LoadScreenHintsController controller(selector, config, store);
        EXPECT_EQ(controller.GetHintKind(game::EGameMode::Menu2D), Meta1);
        EXPECT_EQ(controller.GetHintKind(game::EGameMode::Menu2D), Meta2);
    }
    LoadScreenHintsController controller(selector, config, store);
    for (const ELoadingHintTemplateKind next : {Meta3, Meta4, Meta5, Meta6, Meta1}) {
        EXPECT_EQ(controller.GetHintKind(game::EGameMode::Menu2D), next) << "the order continues after a restart";
    }
}

} // namespace shell
