#pragma once

#include <string>
#include <string_view>

namespace server {

/// Sanitises a name from a client so that it follows the game's rules for player names.
std::string SanitizeName(std::string_view wanted);

} // namespace server
