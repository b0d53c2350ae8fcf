#pragma once

#include "core/modes/GameModes.h"

#include <span>
#include <string_view>

namespace shell {

/// A mode that a person can play, in words.
struct ModeText {
    core::EGameMode mode;
    std::string_view icon;
    const char* name; // keys
    const char* goal;
};

/// In the order in which the player is offered them.
std::span<const ModeText> ModeTexts();
/// Null for what nobody plays.
const ModeText* TextOf(core::EGameMode mode);

} // namespace shell
