#pragma once

namespace core {

// Interfaces that EngineEventMediator calls: in every frame, or when the program is hidden, shown again or closed.
// Every deltaTime is in seconds.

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

/// Updated after every IUpdatable, and even while the game is paused. `deltaTime` is real time.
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

/// Called once per physics step, before objects move.
class IFixedUpdatable {
public:
    virtual ~IFixedUpdatable() = default;
    virtual void FixedUpdate(float deltaTime) = 0;
};

/// Called when the program is hidden, and when it is shown again. Most of the program keeps running while it is hidden.
/// `pauseSeconds` is how long it was hidden.
class IApplicationPauseListener {
public:
    virtual ~IApplicationPauseListener() = default;
    virtual void OnApplicationPause(bool isPaused, float pauseSeconds) = 0;
};

/// Called after every IApplicationPauseListener.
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
