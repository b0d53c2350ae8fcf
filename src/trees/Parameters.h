#pragma once

#include "trees/Blackboard.h"

namespace trees {

/// An input of a node: a constant from the tree's file, or a variable, written as "$Name" in the file.
template <class T>
class In {
public:
    In() = default;
    In(T constant) : _constant(std::move(constant)) {}
    explicit In(const Variable<T>& variable) : _variable(&variable) {}

    const T& Get() const { return _variable ? _variable->Get() : _constant; }
    operator const T&() const { return Get(); }

    /// Whether the input is a variable, not a constant.
    bool IsBound() const { return _variable != nullptr; }

private:
    T _constant{};
    const Variable<T>* _variable = nullptr;
};

/// An output of a node. It is written to the variable named in the file; without one, the value is dropped.
template <class T>
class Out {
public:
    Out() = default;
    explicit Out(Variable<T>& variable) : _variable(&variable) {}

    void Set(T value) const {
        if (_variable) {
            _variable->Set(std::move(value));
        }
    }

private:
    Variable<T>* _variable = nullptr;
};

} // namespace trees
