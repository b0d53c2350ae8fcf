#include "content/Arsenal.h"

#include "content/Weapons.h"
#include "core/text/Languages.h"
#include "inventory/ItemsConst.h"
#include "platform/animation/Weapons.h"

#include <gtest/gtest.h>

namespace content {

// A weapon that lacks one of them looks like another, has no name or is seen in no fight.
TEST(Arsenal, EachWeaponIsComplete) {
    for (const Weapon& weapon : Weapons()) {
        const std::string id = weapon.Id().ToText();
        if (weapon.Id() == inventory::ItemsConst::Fist) {
            continue; // nothing in the hands
        }
        SCOPED_TRACE(id);
        EXPECT_EQ(platform::ShapeOf(id).name, id) << "lacks a shape in platform/animation/Weapons.cpp";
        EXPECT_TRUE(core::Languages::Shared().Has("Weapons/" + id)) << "lacks a name in data/Languages";
        EXPECT_FALSE(weapon.bots.empty()) << "no bot has it: content/Weapons.cpp";
    }
}

} // namespace content
