/*
 * Performs a short list of deeds, one at a time, with the first enabled bot it finds.
 */
#include "match/standins/ScriptedHands.h"

namespace match {

void ScriptedHands::Update(float deltaTime) {
    constexpr float SecondsBetweenDeeds = 2;
    using Deed = void (HandsStandIn::*)(core::EntityId);
    static constexpr Deed deeds[] = {&HandsStandIn::ThrowAway, &HandsStandIn::PickUpFists};
    _seconds += deltaTime;
    // The first deed is due after 2 s, the second after 4 s. If no bot is enabled, _done stays and
    // the next update tries again.
    if (_done == std::size(deeds) || _seconds < SecondsBetweenDeeds * static_cast<float>(_done + 1)) {
        return;
    }
    for (auto&& [id, player] : _players.All()) {
        if (player.Enabled && player.Type == players::EPlayerType::Bot) {
            (_hands.*deeds[_done++])(id);
            return;
        }
    }
}

} // namespace match
