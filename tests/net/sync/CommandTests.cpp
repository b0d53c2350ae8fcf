#include "net/protocol/ProtoSerializer.h"
#include "players/input/PlayerInput.h"

#include <gtest/gtest.h>

namespace net {

// A server that doesn't know a command takes whoever sends it for a cheat.
TEST(Commands, GrowTogetherWithTheVersionOfTheProtocol) {
    constexpr uint32_t Version = 0x8B203EA7;
    constexpr auto Last = players::EInputCommand::PickUpFists;
    using Commands = boost::describe::describe_enumerators<players::EInputCommand>;
    EXPECT_TRUE(ProtocolVersion == Version && boost::mp11::mp_back<Commands>::value == Last)
        << "Where there is a new command, count up ProtocolVersion in ProtoSerializer.h. Then write here what is so "
           "now: version = 0x"
        << std::hex << std::uppercase << ProtocolVersion << ", and the last command.";
}

} // namespace net
