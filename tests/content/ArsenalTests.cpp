/*
 * Checks the weapons and abilities on offer against what they depend on: shapes, names, icons,
 * poses and the damage that a fight really deals. Two tests walk the lists of weapons and
 * abilities and report what an entry lacks, mostly with the file to change. The other two compare
 * numbers: one attacks a target in a simulated match and holds the lost health against the menu's
 * calculator, the other compares neighbouring upgrade levels. Each test builds the shooters,
 * benches and databases that it needs, so their order doesn't matter.
 */
#include "content/Arsenal.h"

#include "content/Abilities.h"
#include "content/Weapons.h"
#include "core/text/Languages.h"
#include "inventory/AbilityTestBench.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/AnimationSet.h"
#include "platform/animation/Weapons.h"
#include "platform/drawing/Views.h"
#include "platform/drawing/flat/Icons.h"
#include "platform/scene/SceneTree.h"
#include "players/auras/PassiveAuras.h"
#include "weapons/WeaponPower.h"
#include "weapons/auras/WeaponAuras.h"

#include <gtest/gtest.h>

#include <cmath>
#include <set>

namespace content {

// An incomplete weapon would look like another weapon, have no name, or never appear in a fight.
TEST(Weapons, HaveModelsAndNamesAndAreUsedByBots) {
    for (const Weapon& weapon : Weapons()) {
        const std::string id = weapon.Id().ToText();
        if (weapon.Id() == inventory::ItemsConst::Fist) {
            continue; // bare hands
        }
        SCOPED_TRACE(id);
        // Getting some shape back proves nothing, so the shape must carry this weapon's own id.
        EXPECT_EQ(platform::ShapeOf(id).name, id) << "lacks a shape in platform/animation/Weapons.cpp";
        EXPECT_TRUE(core::Languages::Shared().Has("Weapons/" + id)) << "lacks a name in data/Languages";
        EXPECT_FALSE(weapon.bots.empty()) << "no bot has it: content/Weapons.cpp";
        platform::SceneTree tree;
        platform::SceneObject& model = tree.Add(id);
        platform::BuildWeapon(model, id);
        for (const AttachmentSpec& part : weapon.parts) {
            // An attachment's object is called by its name followed directly by its type, and it
            // must have a mesh of its own somewhere below the weapon's model.
            const std::string kind = core::Format("{0}{1}", part.name, part.type);
            const platform::SceneObject* object = model.FindInChildren(kind);
            EXPECT_TRUE(object && object->Find<platform::MeshView>())
                << kind << " lacks a shape in platform/animation/Weapons.cpp";
        }
    }
}

TEST(Weapons, DealTheDamageThatTheMenuShows) {
    const weapons::WeaponAttachmentsBuffsBuilder buffs;
    for (const Weapon& weapon : Weapons()) {
        // Damage is measured as lost health, so the target needs more health than one attack can
        // take.
        constexpr float Health = 1000;
        weapons::Shooter shooter(weapon.Id(), {.Health = Health});
        core::Container& match = shooter.Container();
        const std::shared_ptr<inventory::WeaponInstance> held = shooter.Held().WeaponInstance;
        // The calculator reads the databases of the match in which the shots are fired, so both
        // sides of the comparison start from the same records.
        const weapons::WeaponPowerCalculator menu(
            match.Get<inventory::IWeaponItemsDatabase>(), match.Get<inventory::IExplosiveItemsDatabase>(),
            match.Get<inventory::IAttachmentItemDatabase>(), buffs, match.Get<weapons::IWeaponUpgradesDatabase>());
        // The first choice is an empty list, the bare weapon, and each further one holds a single
        // part. A weapon with three parts that aren't skins therefore gets 4 choices at 6 levels:
        // 24 attacks.
        std::vector<std::vector<inventory::AttachmentId>> choices{{}};
        for (const inventory::AttachmentItem& part : match.Get<inventory::InventoryDatabase>().Attachments) {
            if (part.AttachesTo == weapon.Id() && part.Type != inventory::EAttachmentType::Skin) {
                choices.push_back({part.AttachmentId});
            }
        }
        for (const std::vector<inventory::AttachmentId>& parts : choices) {
            held->Attachments = parts;
            // The attachments were replaced in place, so the signal passes the same instance
            // twice.
            shooter.Bus().Fire(weapons::WeaponChangedSignal{shooter.Id, held, held});
            for (int32_t level = 0; level <= 5; ++level) {
                SCOPED_TRACE(core::Format("{0} with {1}, level {2}", weapon.name, core::Join(parts, ", "), level));
                held->UpgradeLevel = level;
                // Full health before each attack keeps the losses of earlier levels out of the
                // difference below.
                shooter.Controller().SetHealth(shooter.TargetId, Health);
                shooter.Wait(0.1f, shooter.Step);
                const core::Ray atTheChest{{0, 1.2f, 0}, {0, 0, 1}};
                if (held->Type == inventory::EWeaponType::Melee) {
                    shooter.Put(shooter.TargetId, {0, 0, 1});
                    shooter.Strike(held, atTheChest);
                } else {
                    shooter.Shoot(held, atTheChest);
                }
                // A swing or a rocket doesn't land at once, so the health is read half a second
                // later.
                shooter.Wait(0.5f, shooter.Step);

                const float ofOneBullet = Health - shooter.Target().Health;
                // Allow a small difference for rockets, whose damage depends on where they explode.
                const float rocket = weapon.Id() == inventory::ItemsConst::Cavalier ? 2 : 0;
                // The target loses the damage of one bullet, while the menu counts the whole
                // spread: 12 points with 8 bullets must be shown as 96. Except for the rocket, the
                // tolerance is 0, so the numbers must be equal.
                EXPECT_NEAR(ofOneBullet * static_cast<float>(held->BulletsInSpread),
                            menu.GetDamage(weapon.Id(), level, parts), rocket);
            }
        }
    }
}

// Hits deal whole points of damage, so a small upgrade could cost money and change nothing.
TEST(Weapons, DealMoreDamageAfterEachUpgrade) {
    const weapons::WeaponUpgradesDatabase upgrades(WeaponUpgrades());
    for (const inventory::WeaponItem& weapon : Arsenal().Weapons) {
        if (weapon.ParentId == inventory::ItemsConst::Fist) {
            continue; // can't be upgraded
        }
        const weapons::WeaponUpgradesModel* model = upgrades.TryGet(weapon.ParentId);
        // Stops the test here, because the model is dereferenced below.
        ASSERT_TRUE(model);
        for (int32_t level = 1; level <= 5; ++level) {
            for (const float damage : {weapon.Damage, weapon.CriticalDamage}) {
                // For a damage of 20, rates of 0.11 and 0.12 give 22.2 and 22.4. Both round up to
                // 23, so that upgrade fails, while 0.16 gives 23.2, thus 24, and passes. Level 1
                // is compared with level 0.
                EXPECT_GT(std::ceil(damage * (1 + model->GetRateOnLevel(level))),
                          std::ceil(damage * (1 + model->GetRateOnLevel(level - 1))))
                    << weapon.ParentId.ToText() << ", level " << level;
            }
        }
    }
}

// An ability without an effect would cost money and do nothing, whatever its numbers promise.
TEST(Abilities, HaveEffectsTextsAndPictures) {
    const inventory::SharedData data = SharedData();
    const auto animations = platform::AnimationSet::Load("Abilities");
    std::set<std::string> offered;
    for (const Ability& ability : Abilities()) {
        SCOPED_TRACE(ability.id);
        const inventory::AbilityId id(ability.id);
        const std::string words = std::string("Abilities/Ability.") + ability.id;
        // Takes rows of either kind, passive or active, as long as they have an AbilityId.
        const auto hasNumbers = [&](const auto& rows) {
            return std::ranges::any_of(rows, [&](const auto& row) { return row.AbilityId == id; });
        };
        offered.insert(ability.id);
        if (hasNumbers(data.PassiveAbilityItemProvider.Items)) {
            EXPECT_TRUE(players::FindPassiveAura(id)) << "lacks an effect in players/auras/PassiveAuras.cpp";
            EXPECT_TRUE(core::Languages::Shared().Has(words + ".Description"))
                << "lacks a description in data/Languages";
        } else if (hasNumbers(data.AbilityItemProvider.Items)) {
            // An active ability has no aura to look up, so the bench tries to select it. It is
            // enough that one of the two controllers reports it as selected.
            inventory::AbilityTestBench bench;
            bench.Choose(ability.id, {});
            bench.Kinetic().SelectAbility(bench.Id, id);
            EXPECT_TRUE(bench.Active().IsAbilitySelect(bench.Id) || bench.Kinetic().IsAbilitySelected(bench.Id))
                << "lacks an effect in inventory/AbilitiesInstaller.cpp";
        } else {
            ADD_FAILURE() << "lacks its numbers in content/Abilities.cpp";
        }
        EXPECT_TRUE(core::Languages::Shared().Has(words)) << "lacks a name in data/Languages";
        EXPECT_TRUE(platform::Icon::Find(ability.icon)) << "lacks an icon: content/Abilities.cpp";
        EXPECT_TRUE(std::ranges::any_of(animations->Layers()[0].states, [&](const auto& state) {
            return state.source->Name == ability.id;
        })) << "lacks a pose in data/Figures/Abilities.json";
    }
    // The opposite direction: a perk with numbers must be hidden or be among the abilities
    // collected above.
    for (const inventory::PassiveAbilityItem& perk : data.PassiveAbilityItemProvider.Items) {
        EXPECT_TRUE(perk.IsHidden || offered.contains(perk.AbilityId.ToText()))
            << perk.AbilityId.ToText() << " lacks a level: content/Abilities.cpp";
    }
}

} // namespace content
