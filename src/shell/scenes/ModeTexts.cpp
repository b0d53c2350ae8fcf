#include "shell/scenes/ModeTexts.h"

#include <algorithm>

namespace shell {

std::span<const ModeText> ModeTexts() {
    using enum core::EGameMode;
    using enum core::EGameSubMode;
    static constexpr ModeText texts[] = {
        {Deathmatch, DeathmatchCore, "rifle", "Team deathmatch", "Two teams: more kills win"},
        {SoloDeathmatch, SoloDeathmatchCore, "skull", "Solo deathmatch", "Everybody is your enemy"},
        {Domination, DominationCore, "flag", "Domination", "Take the points and hold them"},
        {Gunfight, GunfightCore, "crosshair", "Gunfight", "One life each: be the last ones"},
    };
    return texts;
}

const ModeText* TextOf(core::EGameMode mode) {
    const auto texts = ModeTexts();
    const auto found = std::ranges::find(texts, mode, &ModeText::mode);
    return found == texts.end() ? nullptr : &*found;
}

} // namespace shell
