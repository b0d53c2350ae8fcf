/*
 * Interfaces through which objects receive player signals. Each has one callback taking one signal
 * by const reference, and PlayerSignalHandlers.h binds that callback to its signal type, so
 * renaming a method or changing its parameter means changing the alias there too.
 */
#pragma once

#include "players/signals/PlayerSignals.h"

namespace players {

class IPlayerAddedListener {
public:
    virtual ~IPlayerAddedListener() = default;
    virtual void OnPlayerAdded(const PlayerAddedSignal& signal) = 0;
};

class IPlayerRemovedListener {
public:
    virtual ~IPlayerRemovedListener() = default;
    virtual void OnPlayerRemoved(const PlayerRemovedSignal& signal) = 0;
};

class IPlayerEnableListener {
public:
    virtual ~IPlayerEnableListener() = default;
    virtual void OnPlayerEnable(const PlayerEnableSignal& signal) = 0;
};

class IPlayerDisableListener {
public:
    virtual ~IPlayerDisableListener() = default;
    virtual void OnPlayerDisable(const PlayerDisableSignal& signal) = 0;
};

class ISkinChangedListener {
public:
    virtual ~ISkinChangedListener() = default;
    virtual void OnSkinChanged(const SkinChangedSignal& signal) = 0;
};

class IPlayerArmorDestroyedListener {
public:
    virtual ~IPlayerArmorDestroyedListener() = default;
    virtual void OnPlayersArmorDestroyed(const PlayerArmorDestroyedSignal& signal) = 0;
};

class IPlayerDamageListener {
public:
    virtual ~IPlayerDamageListener() = default;
    // Also called when armour took the whole hit, so a listener that reacts to lost health has to
    // check signal.IsArmorDamage first.
    virtual void OnDamageApplied(const PlayerDamageSignal& signal) = 0;
};

class IPlayerDeadListener {
public:
    virtual ~IPlayerDeadListener() = default;
    // A death isn't necessarily a kill: signal.Killer can be the environment or the dead player.
    virtual void OnPlayerDead(const PlayerDeadSignal& signal) = 0;
};

class IPlayerRespawnListener {
public:
    virtual ~IPlayerRespawnListener() = default;
    virtual void OnPlayerRespawn(const PlayerRespawnSignal& signal) = 0;
};

} // namespace players
