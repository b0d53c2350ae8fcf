#pragma once

#include "core/config/IConfigReader.h"
#include "shell/saves/PlayerData.h"

#include <map>

namespace content {

/// Returns the sample players for tests, screenshots and testers, by name. Each owns what a player with the same
/// progress would have according to these records.
std::map<std::string, shell::PlayerData> SamplePlayers(core::IConfigReader& records);

} // namespace content
