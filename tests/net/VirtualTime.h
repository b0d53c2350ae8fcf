#pragma once

/// Replaces this program's clocks while it exists, so that tests with a simulated network run faster than in real time,
/// and a busy machine doesn't change their results. Time only passes when the thread that created the object sleeps or
/// joins another thread. Network threads, which wait with `poll`, finish their work before time continues. All other
/// threads are ignored.
class VirtualTime {
public:
    VirtualTime();
    ~VirtualTime();
    VirtualTime(const VirtualTime&) = delete;
};
