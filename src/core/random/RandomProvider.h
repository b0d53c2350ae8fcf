#pragma once

#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "core/random/Random.h"

namespace core {

/// The random numbers that participants of a match must draw alike. Each draw is counted.
class IRandomProvider {
public:
    virtual ~IRandomProvider() = default;
    /// How many draws were made since the provider was created; a new seed does not reset it.
    virtual int32_t CallsCountDebug() const = 0;
    virtual int32_t Seed() const = 0;
    virtual void SetSeed(int32_t seed) = 0;

    /// A number from 0 to 1.
    virtual float Value() = 0;
    /// A whole number from min up to but not including max.
    virtual int32_t Next(int32_t min, int32_t max) = 0;
    virtual int32_t Next(int32_t max) = 0;
    /// A number from min to max.
    virtual float Next(float min, float max) = 0;
    virtual float Next(float max) = 0;
};

/// The random numbers of a match that are not every participant's affair: what its authority alone decides.
class INonSyncRandomProvider : public Implements<IRandomProvider> {};

/// The random numbers of those who lead players in a match. A match whose players are led otherwise goes on the same
/// without them.
class IBotRandomProvider : public Implements<INonSyncRandomProvider> {};

class RandomProvider final : public Implements<IBotRandomProvider> {
public:
    /// Takes its first seed from the process (see SeedProcess).
    RandomProvider();

    int32_t CallsCountDebug() const override { return _callsCount; }
    int32_t Seed() const override { return _seed; }
    void SetSeed(int32_t seed) override;

    float Value() override;
    int32_t Next(int32_t min, int32_t max) override;
    int32_t Next(int32_t max) override;
    float Next(float min, float max) override;
    float Next(float max) override;

    /// Logs every draw when set.
    bool DebugLog = false;

private:
    Random& Draw();

    Random _random{0};
    int32_t _seed = 0;
    int32_t _callsCount = 0;
};

/// The random numbers outside matches, and of what only shows them: nothing that a match turns on may draw here. For
/// the main thread.
IRandomProvider& GlobalRandom();

/// Makes a run reproducible: seeds GlobalRandom and every provider made from now on. Unseeded, the clock decides.
void SeedProcess(int32_t seed);

/// A point inside the ball of radius 1.
Vector3 GetRandomInSphere(IRandomProvider& random);

} // namespace core
