#include "core/runtime/Lifetime.h"

#include <utility>

namespace core {

void Lifetime::Member::Join(Lifetime& lifetime) {
    Leave();
    _lifetime = &lifetime;
    _earlier = lifetime._last;
    if (_earlier) {
        _earlier->_later = this;
    }
    lifetime._last = this;
}

void Lifetime::Member::Leave() {
    if (!_lifetime) {
        return;
    }
    (_later ? _later->_earlier : _lifetime->_last) = _earlier;
    if (_earlier) {
        _earlier->_later = _later;
    }
    _lifetime = nullptr;
    _earlier = _later = nullptr;
}

Lifetime::~Lifetime() {
    End();
    if (_isGone) {
        *_isGone = true;
    }
}

void Lifetime::End() {
    bool isGone = false; // a callback may destroy the owner of this lifetime
    bool* const outer = std::exchange(_isGone, &isGone);
    while (Member* member = _last) {
        member->Leave();
        member->OnLifetimeEnd();
        if (isGone) {
            if (outer) {
                *outer = true;
            }
            return;
        }
    }
    _isGone = outer;
}

} // namespace core
