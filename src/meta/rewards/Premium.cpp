#include "meta/rewards/Premium.h"

#include "meta/rewards/ClockTamperGuard.h"

namespace meta {

bool PremiumAccountController::IsActive() const {
    const core::LocalTime finish = FinishDate();
    return finish != core::EarliestDate && finish > _clock.Now(); // EarliestDate: the player has never had premium
}

void PremiumAccountController::AddDays(int32_t days) {
    _clockGuard.Check();
    core::LocalTime start = FinishDate();
    if (!IsActive()) {
        start = _clock.Now();
        _clockGuard.BeginPremium();
    }
    _stored.Set({core::DateText(
        std::clamp<core::LocalTime>(start + std::chrono::days(days), core::EarliestDate, core::LatestDate))});
    OnDaysAdded();
}

} // namespace meta
