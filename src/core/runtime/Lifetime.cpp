#include "core/runtime/Lifetime.h"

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

void Lifetime::End() {
    while (Member* member = _last) {
        member->Leave();
        member->OnLifetimeEnd();
    }
}

} // namespace core
