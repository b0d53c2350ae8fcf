#pragma once

namespace core {

/// Ends its members (subscriptions, delayed calls, routines), newest first, when it is destroyed or End() is called.
/// Can be reused after End(). Main thread only.
class Lifetime {
public:
    /// A member of at most one lifetime. Leaves it automatically if destroyed earlier.
    class Member {
    public:
        Member() = default;
        Member(const Member&) = delete;
        Member& operator=(const Member&) = delete;
        virtual ~Member() { Leave(); }

        void Join(Lifetime& lifetime);
        void Leave();

    private:
        friend Lifetime;

        /// Called when the lifetime ends. The member has already left it and may delete itself.
        virtual void OnLifetimeEnd() = 0;

        Lifetime* _lifetime = nullptr;
        Member* _previous = nullptr;
        Member* _next = nullptr;
    };

    Lifetime() = default;
    Lifetime(const Lifetime&) = delete;
    Lifetime& operator=(const Lifetime&) = delete;
    ~Lifetime();

    void End();

private:
    Member* _last = nullptr;
    bool* _isDestroyed = nullptr; // points to a flag in the running End(), which the destructor sets
};

} // namespace core
