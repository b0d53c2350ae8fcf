#pragma once

#include "core/ids/Ids.h"

namespace bots {

/// Lets a bot's mind lead a player, whoever that is. For all rules the player stays who it was, but hits and is hurt as
/// that kind of bot.
class IAutopilot {
public:
    virtual ~IAutopilot() = default;
    /// From now on and for all lives, as one of the mode's kinds of bots.
    virtual void SwitchOn(core::EntityId player) = 0;
    /// Lets go of what the mind has pressed.
    virtual void SwitchOff(core::EntityId player) = 0;
};

/// For who remembers bots.
class IMindListener {
public:
    virtual ~IMindListener() = default;
    /// A player on the field is led by a mind from now on.
    virtual void OnMindGiven(core::EntityId) {}
    /// It has left, or a person leads it again, and is forgotten.
    virtual void OnMindLost(core::EntityId player) = 0;
};

} // namespace bots
