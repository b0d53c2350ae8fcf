#pragma once

/// While an object of this class exists, the clocks of this program only advance when the thread that created it sleeps
/// or joins another thread. Each sleep takes no longer than the other threads need for what is due in that time. So
/// measurements with a simulated network run faster than in real time, and a busy machine doesn't change their results.
///
/// Of the other threads, only those that wait with `poll` take part, like those of the network.
class VirtualTime {
public:
    VirtualTime();
    ~VirtualTime();
    VirtualTime(const VirtualTime&) = delete;
};
