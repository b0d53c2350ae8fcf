#pragma once

#include <array>
#include <cstdint>

namespace core {

/// A subtractive generator whose every draw follows from its seed alone, on every machine.
class Random {
public:
    explicit Random(int32_t seed);

    /// A number from 0 to 2147483646.
    int32_t Next() { return InternalSample(); }
    /// A number from 0 up to but not including max; 0 for max 0.
    int32_t Next(int32_t max);
    /// A number from min up to but not including max; min when they are equal.
    int32_t Next(int32_t min, int32_t max);
    /// A number from 0 up to but not including 1.
    double NextDouble();

private:
    int32_t InternalSample();
    double GetSampleForLargeRange();

    std::array<int32_t, 56> _seedArray{}; // 0 is never used
    int32_t _inext = 0;
    int32_t _inextp = 21;
};

} // namespace core
