#include "core/random/RandomProvider.h"

#include "core/logging/Logger.h"

#include <algorithm>
#include <chrono>

namespace core {

namespace {

Random& ProcessSeeds() {
    using namespace std::chrono;
    static Random seeds(
        static_cast<int32_t>(duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count()));
    return seeds;
}

} // namespace

RandomProvider::RandomProvider() {
    SetSeed(ProcessSeeds().Next(INT32_MAX));
}

void RandomProvider::SetSeed(int32_t seed) {
    _seed = seed;
    _random = Random(seed);
}

Random& RandomProvider::Draw() {
    ++_callsCount;
    if (DebugLog) {
        Logger::Log("RandomProvider #{0} call {1}", _seed, _callsCount);
    }
    return _random;
}

float RandomProvider::Value() {
    return static_cast<float>(Draw().NextDouble());
}

int32_t RandomProvider::Next(int32_t min, int32_t max) {
    return Draw().Next(min, max);
}

int32_t RandomProvider::Next(int32_t max) {
    return Draw().Next(max);
}

float RandomProvider::Next(float min, float max) {
    return min + (max - min) * std::clamp(Value(), 0.0f, 1.0f);
}

float RandomProvider::Next(float max) {
    return Value() * max;
}

IRandomProvider& GlobalRandom() {
    static RandomProvider random;
    return random;
}

void SeedProcess(int32_t seed) {
    GlobalRandom().SetSeed(seed); // first, because GlobalRandom draws a seed if this call creates it
    ProcessSeeds() = Random(seed);
}

Vector3 GetRandomInSphere(IRandomProvider& random) {
    while (true) {
        const float a = random.Value();
        const float b = random.Value();
        const float c = random.Value();
        const float x = a + a - 1;
        const float y = b + b - 1;
        const float z = c + c - 1;
        if (x * x + y * y + z * z <= 1) {
            return {x, y, z};
        }
    }
}

} // namespace core
