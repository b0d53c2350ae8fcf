#pragma once

#include <algorithm>

namespace server {

/// A token bucket: holds up to `capacity` tokens and refills steadily.
class RateLimiter final {
public:
    RateLimiter(float capacity, float perSecond) : _capacity(capacity), _perSecond(perSecond), _left(capacity) {}

    void Refill(float seconds) { _left = std::min(_left + _perSecond * seconds, _capacity); }
    /// Takes one token; returns false if none is left.
    bool Take() {
        const bool hasToken = _left >= 1;
        _left -= hasToken ? 1 : 0;
        return hasToken;
    }
    /// Takes up to `amount` tokens, and returns how many it took.
    float TakeUpTo(float amount) {
        const float taken = std::min(amount, _left);
        _left -= taken;
        return taken;
    }

private:
    float _capacity;
    float _perSecond;
    float _left;
};

} // namespace server
