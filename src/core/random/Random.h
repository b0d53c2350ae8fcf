#pragma once

#include <array>
#include <cstdint>

namespace core {

/// A subtractive random number generator. The same seed gives the same numbers on every machine.
class Random {
public:
    explicit Random(int32_t seed);

    /// Returns a number from 0 to 2147483646.
    int32_t Next() { return InternalSample(); }
    /// Returns a number from 0 up to but not including max; 0 if max is 0.
    int32_t Next(int32_t max);
    /// Returns a number from min up to but not including max; min if both are equal.
    int32_t Next(int32_t min, int32_t max);
    /// Returns a number from 0 up to but not including 1.
    double NextDouble();

private:
    int32_t InternalSample();
    double GetSampleForLargeRange();

    std::array<int32_t, 56> _seedArray{}; // index 0 is never used
    int32_t _inext = 0;
    int32_t _inextp = 21;
};

} // namespace core
