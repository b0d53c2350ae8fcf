#include "core/runtime/Subscriptions.h"

#include <algorithm>

namespace core {

Subscriptions::~Subscriptions() {
    for (Entry& entry : _entries) {
        if (entry.owned) {
            entry.owned->Leave();
        }
    }
    for (Pass* pass = _pass; pass; pass = pass->_outer) {
        pass->_list = nullptr;
        if (!pass->_outer) {
            pass->_orphans = std::move(_entries);
        }
    }
}

bool Subscriptions::IsEmpty() const {
    return std::none_of(_entries.begin(), _entries.end(), [](const Entry& entry) { return entry.target.function; });
}

void Subscriptions::Clear() {
    for (Entry& entry : _entries) {
        entry.target = {};
        if (entry.owned) {
            entry.owned->Leave();
        }
    }
    _hasRemoved = true;
    if (!_pass) {
        Compact();
    }
}

size_t Subscriptions::IndexOf(const Target& target) const {
    for (size_t i = _entries.size(); i-- > 0;) {
        if (_entries[i].target == target) {
            return i;
        }
    }
    return None;
}

bool Subscriptions::RemoveAt(size_t index) {
    if (index == None) {
        return false;
    }
    _entries[index].target = {};
    _hasRemoved = true;
    if (!_pass) {
        Compact();
    }
    return true;
}

void Subscriptions::RemoveOwned(const Owned& owned) {
    const auto entry =
        std::find_if(_entries.begin(), _entries.end(), [&](const Entry& e) { return e.owned.get() == &owned; });
    RemoveAt(static_cast<size_t>(entry - _entries.begin()));
}

void Subscriptions::Compact() {
    _hasRemoved = false;
    // Destroying a callback may call back into this list, so do that last.
    std::vector<std::unique_ptr<Owned>> left;
    const auto hasLeft = [&](Entry& entry) {
        if (entry.target.function) {
            return false;
        }
        if (entry.owned) {
            left.push_back(std::move(entry.owned));
        }
        return true;
    };
    _entries.erase(std::remove_if(_entries.begin(), _entries.end(), hasLeft), _entries.end());
}

} // namespace core
