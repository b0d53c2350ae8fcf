#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/mediation/Updatables.h"

#include <vector>

namespace core {

// Listeners that can be added and removed at any time. They are also removed when they return false.

class IDynamicUpdatable {
public:
    virtual ~IDynamicUpdatable() = default;
    virtual bool Update(float deltaTime) = 0;
};

class IDynamicApplicationPauseListener {
public:
    virtual ~IDynamicApplicationPauseListener() = default;
    virtual bool OnApplicationPause(bool isPaused) = 0;
};

class IDynamicApplicationQuitListener {
public:
    virtual ~IDynamicApplicationQuitListener() = default;
    virtual bool OnApplicationQuit() = 0;
};

/// Adds and removes listeners, even while they are being called: added ones are still called in the same pass, removed
/// ones aren't. Throws if a listener is added twice, or removed when it isn't in the list, e.g. because it has already
/// returned false.
class IDynamicEngineEventMediator {
public:
    virtual ~IDynamicEngineEventMediator() = default;
    virtual void Add(IDynamicUpdatable& listener) = 0;
    virtual void Add(IDynamicApplicationPauseListener& listener) = 0;
    virtual void Add(IDynamicApplicationQuitListener& listener) = 0;
    virtual void Remove(IDynamicUpdatable& listener) = 0;
    virtual void Remove(IDynamicApplicationPauseListener& listener) = 0;
    virtual void Remove(IDynamicApplicationQuitListener& listener) = 0;
};

class EngineEventDynamicMediator final
    : public Implements<IDynamicEngineEventMediator, IUpdatable, IApplicationPauseListener, IApplicationQuitListener,
                        IDisposable> {
public:
    void Add(IDynamicUpdatable& listener) override;
    void Add(IDynamicApplicationPauseListener& listener) override;
    void Add(IDynamicApplicationQuitListener& listener) override;
    void Remove(IDynamicUpdatable& listener) override;
    void Remove(IDynamicApplicationPauseListener& listener) override;
    void Remove(IDynamicApplicationQuitListener& listener) override;

    void Update(float deltaTime) override;
    void OnApplicationPause(bool isPaused, float pauseSeconds) override;
    void OnApplicationQuit() override;
    void Dispose() override;

private:
    template <class T>
    class Listeners {
    public:
        void Add(T& listener);
        void Remove(T& listener);
        void Clear();
        template <class Call>
        void CallAll(Call call);

    private:
        void Compact();

        std::vector<T*> _items; // null for listeners removed during a pass
        int _passes = 0;
    };

    Listeners<IDynamicUpdatable> _updatables;
    Listeners<IDynamicApplicationPauseListener> _applicationPauses;
    Listeners<IDynamicApplicationQuitListener> _applicationQuits;
};

} // namespace core
