#pragma once

#include <algorithm>

namespace server {

/// Allows so much of something at once. What was taken comes back little by little.
class RateLimiter final {
public:
    RateLimiter(float most, float perSecond) : _most(most), _perSecond(perSecond), _left(most) {}

    void Refill(float seconds) { _left = std::min(_left + _perSecond * seconds, _most); }
    /// Takes one; false when there is none.
    bool Take() {
        const bool isThere = _left >= 1;
        _left -= isThere ? 1 : 0;
        return isThere;
    }
    /// Returns how much of it was left.
    float TakeUpTo(float amount) {
        const float taken = std::min(amount, _left);
        _left -= taken;
        return taken;
    }

private:
    float _most;
    float _perSecond;
    float _left;
};

} // namespace server
