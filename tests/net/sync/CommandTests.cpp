#include "net/protocol/ProtoSerializer.h"
#include "players/input/PlayerInput.h"

#include <gtest/gtest.h>

#include <string_view>

namespace net {

/// Whether an enumerator has this value. Compilers print other values as "(EInputCommand)20".
template <auto Value>
static bool HasName() {
    return std::string_view(__PRETTY_FUNCTION__).find("Value = (") == std::string_view::npos;
}

TEST(Commands, AreAllListedInTheEnumDescription) {
    using Commands = boost::describe::describe_enumerators<players::EInputCommand>;
    constexpr players::EInputCommand Last = boost::mp11::mp_back<Commands>::value;
    constexpr auto Next = static_cast<players::EInputCommand>(static_cast<int>(Last) + 1);
    EXPECT_TRUE(HasName<Last>());
    EXPECT_FALSE(HasName<Next>())
        << "A new command is missing from the list below EInputCommand in players/input/PlayerInput.h.";
}

// A server that doesn't know a command treats players who send it as cheaters.
TEST(Commands, ChangeOnlyTogetherWithTheProtocolVersion) {
    constexpr uint32_t Version = 0x8B203EAE;
    constexpr auto Last = players::EInputCommand::SetViewOffset;
    using Commands = boost::describe::describe_enumerators<players::EInputCommand>;
    EXPECT_TRUE(ProtocolVersion == Version && boost::mp11::mp_back<Commands>::value == Last)
        << "After adding a command, increase ProtocolVersion in ProtoSerializer.h, and then set these values "
           "here: version = 0x"
        << std::hex << std::uppercase << ProtocolVersion << ", and the last command.";
}

} // namespace net
