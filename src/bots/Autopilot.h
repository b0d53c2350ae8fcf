#pragma once

#include "core/ids/Ids.h"

namespace bots {

/// Lets a bot's mind lead a player, whoever that is. For all rules the player stays who it was, but hits and is hurt as
/// that kind of bot.
class IAutopilot {
public:
    virtual ~IAutopilot() = default;
    /// The mind is that of one of the mode's kinds of bots, and leads the player in all lives from now on.
    virtual void SwitchOn(core::EntityId player) = 0;
    /// The mind lets go of what it has pressed.
    virtual void SwitchOff(core::EntityId player) = 0;
};

/// Whoever remembers bots hears by this of players who become one, or are none any more, in the middle of a life.
class IBotControlListener {
public:
    virtual ~IBotControlListener() = default;
    /// A player on the field is led by a mind from now on.
    virtual void OnBotControlStarted(core::EntityId) {}
    /// The player has left, or a person leads it again: it is forgotten as a bot.
    virtual void OnBotControlEnded(core::EntityId player) = 0;
};

} // namespace bots
