#pragma once

#include <string>
#include <string_view>

namespace server {

/// A name as the game lets its players choose theirs, whatever somebody has sent.
std::string SanitizeName(std::string_view wanted);

} // namespace server
