#pragma once

#include <memory>

namespace platform {

/// The base class of everything that a handle can point to.
class HandleTarget {
public:
    HandleTarget(const HandleTarget&) = delete;
    HandleTarget& operator=(const HandleTarget&) = delete;

protected:
    HandleTarget() = default;
    ~HandleTarget() = default;

    void InvalidateHandles() { _life.reset(); }

private:
    template <class T>
    friend class Handle;

    std::shared_ptr<const char> _life = std::make_shared<const char>();
};

/// A weak reference to a scene object, component or scene. It becomes empty when the target is destroyed.
template <class T>
class Handle {
public:
    Handle() = default;
    Handle(T* target) : _target(target) {
        if (target) {
            _life = static_cast<const HandleTarget&>(*target)._life;
        }
    }
    Handle(T& target) : Handle(&target) {}

    /// Returns null if the target has been destroyed.
    T* Get() const { return _life.expired() ? nullptr : _target; }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    explicit operator bool() const { return !_life.expired(); }
    friend bool operator==(const Handle& a, const Handle& b) { return a.Get() == b.Get(); }

private:
    T* _target = nullptr;
    std::weak_ptr<const char> _life;
};

} // namespace platform
