#pragma once

#include "core/container/Implements.h"
#include "core/math/Vectors.h"
#include "core/random/Random.h"

namespace core {

/// A source of random numbers that counts the draws. Objects that take an IRandomProvider, and not one of the
/// interfaces derived from it, get the same numbers on all devices in a match.
class IRandomProvider {
public:
    virtual ~IRandomProvider() = default;
    /// The number of draws since the provider was created. Setting a seed doesn't reset it.
    virtual int32_t CallsCountDebug() const = 0;
    virtual int32_t Seed() const = 0;
    virtual void SetSeed(int32_t seed) = 0;

    /// Returns a number from 0 to 1.
    virtual float Value() = 0;
    /// Returns a whole number from min up to but not including max.
    virtual int32_t Next(int32_t min, int32_t max) = 0;
    virtual int32_t Next(int32_t max) = 0;
    /// Returns a number from min to max.
    virtual float Next(float min, float max) = 0;
    virtual float Next(float max) = 0;
};

/// Random numbers for decisions that only the machine running the match makes: the server, or the player's device.
class INonSyncRandomProvider : public Implements<IRandomProvider> {};

/// Random numbers for the AIs that control players. They are separate so that the rest of a match stays the same when
/// its players are controlled differently.
class IBotRandomProvider : public Implements<INonSyncRandomProvider> {};

class RandomProvider final : public Implements<IBotRandomProvider> {
public:
    /// Gets its first seed from the process-wide generator (see SeedProcess).
    RandomProvider();
    explicit RandomProvider(int32_t seed) { SetSeed(seed); }

    int32_t CallsCountDebug() const override { return _callsCount; }
    int32_t Seed() const override { return _seed; }
    void SetSeed(int32_t seed) override;

    float Value() override;
    int32_t Next(int32_t min, int32_t max) override;
    int32_t Next(int32_t max) override;
    float Next(float min, float max) override;
    float Next(float max) override;

    /// Set this to log every random number.
    bool DebugLog = false;

private:
    Random& Draw();

    Random _random{0};
    int32_t _seed = 0;
    int32_t _callsCount = 0;
};

/// Random numbers for use outside matches, and for effects that are only displayed. Never use them for anything that
/// affects a match. Main thread only.
IRandomProvider& GlobalRandom();

/// Makes a run reproducible: seeds GlobalRandom and every provider created from now on. Without it, seeds depend on the
/// clock.
void SeedProcess(int32_t seed);

/// Returns a random point inside the unit sphere.
Vector3 GetRandomInSphere(IRandomProvider& random);

} // namespace core
