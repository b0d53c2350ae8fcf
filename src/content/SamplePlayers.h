#pragma once

#include "core/config/IConfigReader.h"
#include "shell/saves/PlayerData.h"

#include <map>

namespace content {

/// The players that tests, pictures and testers begin as, by name: what somebody has who has played so far by these
/// records.
std::map<std::string, shell::PlayerData> SamplePlayers(core::IConfigReader& records);

} // namespace content
