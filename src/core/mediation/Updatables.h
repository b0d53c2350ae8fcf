#pragma once

namespace core {

// What the mediators call. Every deltaTime is in seconds.

class IEarlyUpdatable {
public:
    virtual ~IEarlyUpdatable() = default;
    virtual void EarlyUpdate(float deltaTime) = 0;
};

class IUpdatable {
public:
    virtual ~IUpdatable() = default;
    virtual void Update(float deltaTime) = 0;
};

/// Updated after every IUpdatable, and also while the game rests, when nobody else is: told how much time has passed.
class IAlwaysUpdatable {
public:
    virtual ~IAlwaysUpdatable() = default;
    virtual void Update(float deltaTime) = 0;
};

class ILateUpdatable {
public:
    virtual ~ILateUpdatable() = default;
    virtual void LateUpdate(float deltaTime) = 0;
};

/// Called once per physics step, before the world moves.
class IFixedUpdatable {
public:
    virtual ~IFixedUpdatable() = default;
    virtual void FixedUpdate(float deltaTime) = 0;
};

/// A listener that is told when the program is hidden, though most of it goes on, and when it is seen again, after so
/// many seconds.
class IApplicationPauseListener {
public:
    virtual ~IApplicationPauseListener() = default;
    virtual void OnApplicationPause(bool isPaused, float pauseSeconds) = 0;
};

/// A listener that is told after every IApplicationPauseListener.
class IAlwaysApplicationPauseListener {
public:
    virtual ~IAlwaysApplicationPauseListener() = default;
    virtual void OnApplicationPause(bool isPaused, float pauseSeconds) = 0;
};

class IApplicationQuitListener {
public:
    virtual ~IApplicationQuitListener() = default;
    virtual void OnApplicationQuit() = 0;
};

} // namespace core
