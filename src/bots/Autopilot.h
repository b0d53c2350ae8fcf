#pragma once

#include "core/ids/Ids.h"

namespace bots {

/// Lets AI control any player. The player's type stays the same, but the AI model's damage and resistance apply.
class IAutopilot {
public:
    virtual ~IAutopilot() = default;
    /// Gives the player the AI of one of the mode's bots, for this life and all later ones.
    virtual void SwitchOn(core::EntityId player) = 0;
    /// Removes the AI, and releases all inputs that it was holding.
    virtual void SwitchOff(core::EntityId player) = 0;
};

/// Notified when AI takes control of a player who is already on the map, and when a player with AI loses it or leaves.
/// For code that keeps data about bots.
class IBotControlListener {
public:
    virtual ~IBotControlListener() = default;
    /// Called when AI has taken control of a player who is on the map.
    virtual void OnBotControlStarted(core::EntityId) {}
    /// Called when the player has left or AI no longer controls them. Listeners must forget the bot.
    virtual void OnBotControlEnded(core::EntityId player) = 0;
};

} // namespace bots
