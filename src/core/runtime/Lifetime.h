#pragma once

namespace core {

/// Ends what belongs to it (subscriptions, delayed calls, routines), last joined first, when it is destroyed or End()
/// is called. After End() it can be used anew. Main thread only.
class Lifetime {
public:
    /// Something that can belong to one lifetime, and leaves it by itself when it is destroyed earlier.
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

        /// The lifetime is over; the member has left it already and may destroy itself.
        virtual void OnLifetimeEnd() = 0;

        Lifetime* _lifetime = nullptr;
        Member* _earlier = nullptr;
        Member* _later = nullptr;
    };

    Lifetime() = default;
    Lifetime(const Lifetime&) = delete;
    Lifetime& operator=(const Lifetime&) = delete;
    ~Lifetime();

    void End();

private:
    Member* _last = nullptr;
    bool* _isGone = nullptr; // told while End() runs
};

} // namespace core
