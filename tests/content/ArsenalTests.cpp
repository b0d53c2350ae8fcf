#include "content/Arsenal.h"

#include "battle/weapons/WeaponModels.h"
#include "content/Bots.h"
#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "shell/resources/WeaponLooks.h"

#include <gtest/gtest.h>

namespace content {

using inventory::ItemId;

// A weapon that lacks one of them is seen and heard like another, or not at all.
TEST(Arsenal, EachWeaponHasItsRowInAllTables) {
    platform::Host host;
    const battle::WeaponTemplates models(host);
    const auto arsenals = BotArsenals();
    for (const inventory::WeaponItem& weapon : Arsenal().Weapons) {
        const ItemId& id = weapon.ParentId;
        SCOPED_TRACE(id.ToText());
        if (id == inventory::ItemsConst::Fist) {
            continue; // nothing in the hands
        }
        EXPECT_TRUE(id == inventory::ItemsConst::Spearhead || shell::LooksOfWeapon(id) != "Rifle")
            << "lacks a row in shell/resources/WeaponLooks.cpp";
        EXPECT_EQ(models.NameOf(id, weapons::EArmsType::Tps), id.ToText() + ".TPS")
            << "lacks a row in Models of battle/weapons/WeaponModels.cpp";
        EXPECT_TRUE(core::Languages::Shared().Has("Weapons/" + id.ToText())) << "lacks a name in data/Languages";
        EXPECT_TRUE(std::ranges::any_of(arsenals.Models, [&](const auto& arsenal) {
            return std::ranges::count(arsenal.Weapons, id);
        })) << "no bot has it: content/Weapons.cpp";
    }
}

} // namespace content
