#pragma once

#include <algorithm>

namespace server {

/// A token bucket: holds up to `most` tokens and refills steadily.
class RateLimiter final {
public:
    RateLimiter(float most, float perSecond) : _most(most), _perSecond(perSecond), _left(most) {}

    void Refill(float seconds) { _left = std::min(_left + _perSecond * seconds, _most); }
    /// Takes one token; returns false if none is left.
    bool Take() {
        const bool isThere = _left >= 1;
        _left -= isThere ? 1 : 0;
        return isThere;
    }
    /// Takes up to `amount` tokens, and returns how many it took.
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
