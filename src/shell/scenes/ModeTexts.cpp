#include "shell/scenes/ModeTexts.h"

#include <algorithm>

namespace shell {

std::span<const ModeText> ModeTexts() {
    using enum core::EGameMode;
    static constexpr ModeText texts[] = {
        {Deathmatch, "rifle", "Team deathmatch", "Two teams: more kills win"},
        {SoloDeathmatch, "skull", "Solo deathmatch", "Everybody is your enemy"},
        {Domination, "flag", "Domination", "Take the points and hold them"},
        {Gunfight, "crosshair", "Gunfight", "One life each: be the last ones"},
    };
    return texts;
}

const ModeText* TextOf(core::EGameMode mode) {
    const auto texts = ModeTexts();
    const auto found = std::ranges::find(texts, mode, &ModeText::mode);
    return found == texts.end() ? nullptr : &*found;
}

} // namespace shell
