#pragma once

#include "core/collections/Dictionary.h"
#include "core/text/TypeName.h"

#include <functional>
#include <memory>
#include <string>

namespace trees {

class AVariable {
public:
    explicit AVariable(core::TypeKey type) : Type(type) {}
    virtual ~AVariable() = default;

    const core::TypeKey Type;
};

/// A variable that either stores its value, or is read-only and gets its value from a function at every read.
template <class T>
class Variable final : public AVariable {
public:
    explicit Variable(T value) : AVariable(core::KeyOf<T>()), _value(std::move(value)) {}
    explicit Variable(std::function<T()> source) : AVariable(core::KeyOf<T>()), _source(std::move(source)) {}

    const T& Get() const {
        if (_source) {
            _value = _source();
        }
        return _value;
    }
    void Set(T value) {
        if (_source) {
            throw core::InvalidOperationError("This variable can only be read.");
        }
        _value = std::move(value);
    }
    bool IsReadOnly() const { return _source != nullptr; }

private:
    mutable T _value{};
    std::function<T()> _source;
};

/// The named variables shared by a behaviour tree and its owner. A variable never changes its type or its address.
class Blackboard {
public:
    /// Adds a read-only variable whose value comes from a function; throws if the name is taken.
    template <class T>
    void Bind(const std::string& name, std::function<T()> source) {
        _variables.Add(name, std::make_unique<Variable<T>>(std::move(source)));
    }

    /// Sets the variable, or adds it if it doesn't exist.
    template <class T>
    void Set(const std::string& name, T value) {
        if (Variable<T>* variable = Find<T>(name)) {
            variable->Set(std::move(value));
        } else {
            _variables.Add(name, std::make_unique<Variable<T>>(std::move(value)));
        }
    }

    template <class T>
    const T& Get(const std::string& name) const {
        if (const Variable<T>* variable = Find<T>(name)) {
            return variable->Get();
        }
        throw core::KeyNotFoundError("There is no variable '" + name + "'.");
    }

    /// Call this once all variables exist. From then on, even a check that creates no nodes rejects trees that read an
    /// unknown variable. Creating a tree always does.
    void Complete() { _isComplete = true; }
    bool IsComplete() const { return _isComplete; }

    /// Returns null if there is no such variable; throws if it has another type.
    template <class T>
    Variable<T>* Find(const std::string& name) const {
        return static_cast<Variable<T>*>(Find(name, core::KeyOf<T>()));
    }

private:
    AVariable* Find(const std::string& name, core::TypeKey type) const;

    core::Dictionary<std::string, std::unique_ptr<AVariable>> _variables;
    bool _isComplete = false;
};

} // namespace trees
