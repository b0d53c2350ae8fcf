#pragma once

#include <memory>

namespace platform {

/// What a handle can point at: knows whether it has been destroyed.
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

/// Points at a scene object, component or scene without keeping it; empty as soon as that is destroyed.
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

    /// Null when the target is gone.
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
