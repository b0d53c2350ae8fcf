#include "core/Errors.h"
#include "net/sync/DebugCommandSerializer.h"

#include <gmock/gmock.h>

namespace net {

using match::DebugCommand;

static std::string TextOf(const DebugCommand& command) {
    return *DebugCommandSerializer::Serialize(command).CommandJson;
}

TEST(DebugCommands, AreWrittenWithTypeNamesAndAllFields) {
    EXPECT_EQ(TextOf(match::SetTimerStateCommand{true}),
              R"({"$type":"Core.Network.Debug.SetTimerStateCommand, Logics","Enabled":true})");
    EXPECT_EQ(TextOf(match::SendDamageCommand{7, 20}),
              R"({"$type":"Core.Network.Debug.SendDamageCommand, Logics",)"
              R"("PlayerId":{"$type":"GameCommon.Identificators.EntityId, GameCommon","Value":7},"Damage":20.0})");
    EXPECT_EQ(TextOf(match::ChangeWeaponCommand{0, inventory::ItemId("Weapon.Storm")}),
              R"({"$type":"Core.Network.Debug.ChangeWeaponCommand, Logics",)"
              R"("PlayerId":{"$type":"GameCommon.Identificators.EntityId, GameCommon","Value":0},)"
              R"("WeaponId":{"$type":"Core.Inventory.ItemId, Logics","_value":"Weapon.Storm"}})");
}

TEST(DebugCommands, AreReadAsWritten) {
    const DebugCommand commands[] = {
        match::SpawnBotCommand{{1.5f, -2, 300}, {0, 0.6f, 0, 0.8f}, game::EPlayerTeam::Juliet},
        match::ChangeWeaponCommand{5, inventory::ItemId("Weapon.Storm")},
        match::AddWeaponAmmoCommand{5, weapons::EWeaponRequest::Other, -3},
        match::SetTimerStateCommand{true},
        match::SetTimerTimeCommand{0.1f},
        match::FullHealthCommand{5},
        match::FullAbilityChargeCommand{5},
        match::SendDamageCommand{5, 1e-3f},
        match::HealHpCommand{5, 10},
        match::SetPlayerFatCommand{5}};
    for (const DebugCommand& command : commands) {
        const DebugCommand read = DebugCommandSerializer::Deserialize({TextOf(command)});
        EXPECT_EQ(read.index(), command.index());
        EXPECT_EQ(TextOf(read), TextOf(command));
    }
    const auto other = DebugCommandSerializer::Deserialize(
        {R"({"$type":"Core.Network.Debug.SetTimerTimeCommand, Elsewhere","Time":4})"});
    EXPECT_EQ(std::get<match::SetTimerTimeCommand>(other).Time, 4);
}

TEST(DebugCommands, AreRejectedIfTheirTextIsInvalid) {
    const std::string timer = R"({"$type":"Core.Network.Debug.SetTimerTimeCommand, Logics","Time":)";
    const std::string heal = R"({"$type":"Core.Network.Debug.FullHealthCommand, Logics","PlayerId":)";
    const Text texts[] = {{},
                          "",
                          "{",
                          "[]",
                          "null",
                          "{}",
                          R"({"$type":7})",
                          R"({"$type":"System.Diagnostics.Process, System"})",
                          R"({"$type":"Core.Network.Debug.DebugCommand, Logics"})",
                          R"({"$type":"GameCommon.Identificators.EntityId, GameCommon","Value":7})",
                          timer + "1e300}",
                          timer + "\"NaN\"}",
                          timer + "{}}",
                          heal + "7}",
                          heal + "null}",
                          heal + R"({"Value":99999999999}})",
                          heal + R"({"$type":"Core.Inventory.ItemId, Logics","Value":7}})",
                          R"({"$type":"Core.Network.Debug.SpawnBotCommand, Logics","Team":11})",
                          std::string(60'000, '[')};
    for (const Text& text : texts) {
        EXPECT_THROW(DebugCommandSerializer::Deserialize({text}), core::Error)
            << text.value_or("nothing").substr(0, 200);
    }
    EXPECT_NO_THROW(DebugCommandSerializer::Deserialize({timer + "20000}"}, 20'000));
    EXPECT_THROW(DebugCommandSerializer::Deserialize({timer + "20000}"}, 10'000), core::Error);
}

} // namespace net
