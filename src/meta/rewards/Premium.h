#pragma once

#include "core/container/Implements.h"
#include "core/runtime/SafeEvent.h"
#include "core/time/DateTime.h"
#include "meta/Stored.h"

namespace meta {

struct PremiumAccountPlayerData {
    static constexpr const char* StoreKey = "PremiumAccountData";

    std::string FinishDate; // empty if the player has never had premium
};
BOOST_DESCRIBE_STRUCT(PremiumAccountPlayerData, (), (FinishDate))

class ClockTamperGuard;

/// Premium: for a limited time, matches earn double EXP and, except in battle royale, double Cores.
class IPremiumAccountController {
public:
    virtual ~IPremiumAccountController() = default;
    virtual bool IsActive() const = 0;
    virtual core::LocalTime FinishDate() const = 0;
    /// Returns the time left. The result is negative once premium has ended.
    virtual std::chrono::milliseconds TimeRemains() const = 0;
    /// Adds days of premium. They begin once any remaining premium time has run out.
    virtual void AddDays(int32_t days) = 0;

    core::SafeEvent<> OnDaysAdded;

    int32_t ExpModifier() const { return IsActive() ? 2 : 1; }
    int32_t CoresModifier() const { return IsActive() ? 2 : 1; }
};

class PremiumAccountController final : public core::Implements<IPremiumAccountController> {
public:
    PremiumAccountController(Stored<PremiumAccountPlayerData>& stored, const core::IDateTimeProvider& clock,
                             ClockTamperGuard& clockGuard)
        : _stored(stored), _clock(clock), _clockGuard(clockGuard) {}

    bool IsActive() const override;
    core::LocalTime FinishDate() const override {
        return core::ParseDate(_stored.Get().FinishDate, core::EarliestDate);
    }
    std::chrono::milliseconds TimeRemains() const override { return FinishDate() - _clock.Now(); }
    void AddDays(int32_t days) override;

private:
    Stored<PremiumAccountPlayerData>& _stored;
    const core::IDateTimeProvider& _clock;
    ClockTamperGuard& _clockGuard;
};

} // namespace meta
