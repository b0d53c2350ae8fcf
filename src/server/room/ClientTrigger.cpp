#include "server/room/ClientTrigger.h"

#include "weapons/Arms.h"
#include "weapons/Weapons.h"

namespace server {

using players::EInputCommand;

void ClientTrigger::Add(const Request& request) {
    constexpr int32_t MaxAttacks = 5;
    if (!request.number) {
        _trigger = request;
        return;
    }
    if (*request.number <= _received) {
        return; // a copy
    }
    // A message can report several attacks if the client's frame was long, or if earlier messages were lost.
    for (int32_t number = std::max(_received, *request.number - MaxAttacks); number < *request.number;) {
        _attacks.push_back(request);
        _attacks.back().number = ++number;
    }
    _received = *request.number;
    while (_attacks.size() > MaxAttacks) {
        _attacks.pop_front();
    }
}

void ClientTrigger::Hold(int32_t latestFrame, float stepSeconds) {
    constexpr float MaxSeconds = 0.1f; // for which the next frame may be late
    const bool isHeld = _trigger.kind == EInputCommand::FirePress && _trigger.timeStamp >= latestFrame &&
                        _trigger.waitedSeconds < MaxSeconds;
    if (_trigger.waitedSeconds > 0 && !isHeld) {
        _trigger = {};
    }
    _trigger.waitedSeconds += stepSeconds;
}

void ClientTrigger::Apply(core::Container& match, core::EntityId player, const ClientMovement& frames,
                          float stepSeconds) {
    constexpr float MaxSeconds = 0.25f; // later attacks would hit players who have been behind cover for too long
    // Seconds for an attack with others behind it. The weapon can't catch up, so after a hiccup, every shot would be
    // late until the player releases the trigger.
    constexpr float MaxQueued = 0.1f;
    const weapons::Weapon& weapon = *match.Get<core::EntitiesContext>().Get<weapons::Weapon>(player);
    _skips.Refill(stepSeconds);
    if (std::exchange(_isRequested, false) && weapon.AttackCount == _next) { // it began in the last step
        ++_next;
        if (!_attacks.empty()) { // otherwise, the player has died since then
            _attacks.pop_front();
        }
    }
    for (Request& attack : _attacks) {
        attack.waitedSeconds += stepSeconds;
    }
    while (!_attacks.empty() && _attacks.front().waitedSeconds > (_attacks.size() > 1 ? MaxQueued : MaxSeconds)) {
        _attacks.pop_front();
    }
    Hold(frames.Received(), stepSeconds);
    Request request = _trigger; // replaced by the next attack, if there is one
    if (!_attacks.empty() && _attacks.front().timeStamp <= frames.Begun()) {
        request = _attacks.front();
        while (_next < *request.number && _skips.Take()) {
            ++_next;
        }
        match.Get<weapons::IPlayerArmsHelper>().PrepareReportedAttack(player, _next);
        _isRequested = true;
    }
    if (request.kind == EInputCommand::None) {
        return;
    }
    match.Get<players::IPlayerInputHandler>().ProcessInputCommand(player, request.kind);
    if (request.aim) {
        request.aim->Apply(match, player);
    }
}

} // namespace server
