/*
 * Keeps the fixed table of playable modes with their icons and text keys, and finds a mode's row
 * by linear search.
 */
#include "shell/scenes/ModeTexts.h"

#include <algorithm>

namespace shell {

std::span<const ModeText> ModeTexts() {
    using enum core::EGameMode;
    // Static storage keeps the returned span, and the row pointers from TextOf, valid for the
    // whole run.
    static constexpr ModeText texts[] = {
        {Deathmatch, "rifle", "GameMode.Deathmatch", "GameMode.Deathmatch.Goal"},
        {SoloDeathmatch, "skull", "GameMode.SoloDeathmatch", "GameMode.SoloDeathmatch.Goal"},
        {Domination, "flag", "GameMode.Domination", "GameMode.Domination.Goal"},
        {Gunfight, "crosshair", "GameMode.Gunfight", "GameMode.Gunfight.Goal"},
    };
    return texts;
}

const ModeText* TextOf(core::EGameMode mode) {
    const auto texts = ModeTexts();
    const auto found = std::ranges::find(texts, mode, &ModeText::mode);
    return found == texts.end() ? nullptr : &*found;
}

} // namespace shell
