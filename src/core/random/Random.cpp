#include "core/random/Random.h"

#include "core/Errors.h"
#include "core/text/Format.h"

#include <cstdlib>

namespace core {

namespace {

constexpr int32_t Big = INT32_MAX;
constexpr int32_t SeedBase = 161803398;

/// Wraps around on overflow, because seeding relies on it.
int32_t WrappingSubtract(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
}

int32_t WrappingAdd(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
}

} // namespace

Random::Random(int32_t seed) {
    int32_t mj = WrappingSubtract(SeedBase, seed == INT32_MIN ? INT32_MAX : std::abs(seed));
    int32_t mk = 1;
    _seedArray[55] = mj;
    for (int i = 1; i < 55; ++i) {
        int32_t& word = _seedArray[21 * i % 55];
        word = mk;
        mk = WrappingSubtract(mj, mk);
        if (mk < 0) {
            mk = WrappingAdd(mk, Big);
        }
        mj = word;
    }
    for (int round = 0; round < 4; ++round) {
        for (int i = 1; i < 56; ++i) {
            int32_t& word = _seedArray[i];
            word = WrappingSubtract(word, _seedArray[1 + (i + 30) % 55]);
            if (word < 0) {
                word = WrappingAdd(word, Big);
            }
        }
    }
}

int32_t Random::InternalSample() {
    _inext = _inext == 55 ? 1 : _inext + 1;
    _inextp = _inextp == 55 ? 1 : _inextp + 1;
    int32_t sample = WrappingSubtract(_seedArray[_inext], _seedArray[_inextp]);
    if (sample == Big) {
        --sample;
    } else if (sample < 0) {
        sample = WrappingAdd(sample, Big);
    }
    _seedArray[_inext] = sample;
    return sample;
}

double Random::NextDouble() {
    // Don't turn this product into a division by Big: the last bit would differ.
    return InternalSample() * (1.0 / Big);
}

int32_t Random::Next(int32_t max) {
    if (max < 0) {
        throw ArgumentOutOfRangeError(Format("'{0}' must be greater than zero.", "maxValue"), "maxValue");
    }
    return static_cast<int32_t>(NextDouble() * max);
}

int32_t Random::Next(int32_t min, int32_t max) {
    if (min > max) {
        throw ArgumentOutOfRangeError(Format("'{0}' cannot be greater than {1}.", "minValue", "maxValue"), "minValue");
    }
    const int64_t range = int64_t{max} - min;
    const double sample = range <= INT32_MAX ? NextDouble() : GetSampleForLargeRange();
    return static_cast<int32_t>(static_cast<int64_t>(sample * static_cast<double>(range)) + min);
}

double Random::GetSampleForLargeRange() {
    const int32_t sample = InternalSample();
    const bool isNegative = InternalSample() % 2 == 0;
    return ((isNegative ? -sample : sample) + 2147483646.0) / 4294967293.0;
}

} // namespace core
