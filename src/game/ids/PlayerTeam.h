#pragma once

#include <boost/describe.hpp>

namespace game {

/// Players in the same team are allies. None means that a player has no team.
enum class EPlayerTeam { None, Alpha, Bravo, Charlie, Delta, Echo, Foxtrot, Golf, Hotel, India, Juliet };
BOOST_DESCRIBE_ENUM(EPlayerTeam, None, Alpha, Bravo, Charlie, Delta, Echo, Foxtrot, Golf, Hotel, India, Juliet)

} // namespace game
