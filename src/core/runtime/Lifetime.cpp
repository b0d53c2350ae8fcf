#include "core/runtime/Lifetime.h"

#include <utility>

namespace core {

void Lifetime::Member::Join(Lifetime& lifetime) {
    Leave();
    _lifetime = &lifetime;
    _previous = lifetime._last;
    if (_previous) {
        _previous->_next = this;
    }
    lifetime._last = this;
}

void Lifetime::Member::Leave() {
    if (!_lifetime) {
        return;
    }
    (_next ? _next->_previous : _lifetime->_last) = _previous;
    if (_previous) {
        _previous->_next = _next;
    }
    _lifetime = nullptr;
    _previous = _next = nullptr;
}

Lifetime::~Lifetime() {
    End();
    if (_isDestroyed) {
        *_isDestroyed = true;
    }
}

void Lifetime::End() {
    bool isDestroyed = false; // a callback may destroy the owner of this lifetime
    bool* const outer = std::exchange(_isDestroyed, &isDestroyed);
    while (Member* member = _last) {
        member->Leave();
        member->OnLifetimeEnd();
        if (isDestroyed) {
            if (outer) {
                *outer = true;
            }
            return;
        }
    }
    _isDestroyed = outer;
}

} // namespace core
