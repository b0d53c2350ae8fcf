#pragma once

#include "bots/AiSettings.h"
#include "core/container/Implements.h"
#include "players/registry/Players.h"

namespace bots {

/// Determines how much bots want to attack a player, compared with others at the same distance.
class IPlayerPriority {
public:
    virtual ~IPlayerPriority() = default;
    virtual int32_t ComputePriority(core::EntityId player) const = 0;
    /// Sets a player's priority for the rest of the match. Replaces the usual priority for people or bots.
    virtual void ForceSetPriority(core::EntityId player, int32_t priority) = 0;
};

class PlayerPriority final : public core::Implements<IPlayerPriority> {
public:
    PlayerPriority(const players::IPlayersDatabase& players, const AiSettings& settings)
        : _players(players), _settings(settings) {}

    int32_t ComputePriority(core::EntityId player) const override {
        if (const int32_t* forced = _forcedPriorities.Find(player)) {
            return *forced;
        }
        const bool isBot = _players.Get(player)->Type == players::EPlayerType::Bot;
        return isBot ? _settings.BotPriority : _settings.PlayerPriority;
    }
    void ForceSetPriority(core::EntityId player, int32_t priority) override { _forcedPriorities.Set(player, priority); }

private:
    const players::IPlayersDatabase& _players;
    const AiSettings& _settings;
    core::Dictionary<core::EntityId, int32_t> _forcedPriorities;
};

} // namespace bots
