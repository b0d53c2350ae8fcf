#pragma once

#include <boost/describe.hpp>

namespace game {

/// Friends share a team other than None.
enum class EPlayerTeam { None, Alpha, Bravo, Charlie, Delta, Echo, Foxtrot, Golf, Hotel, India, Juliet };
BOOST_DESCRIBE_ENUM(EPlayerTeam, None, Alpha, Bravo, Charlie, Delta, Echo, Foxtrot, Golf, Hotel, India, Juliet)

} // namespace game
