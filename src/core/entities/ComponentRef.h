#pragma once

#include "core/Errors.h"
#include "core/ids/Ids.h"
#include "core/text/Format.h"
#include "core/text/TypeName.h"

namespace core {

/// The result of looking up an entity's component. Converts to false if the component is missing; accessing it then
/// throws an error that names the entity, the class and the line of the lookup.
template <class T, class TId = EntityId>
class ComponentRef final {
public:
    ComponentRef(T* component, TId id, const SourceLocation& where) : _component(component), _id(id), _where(where) {}

    explicit operator bool() const { return _component; }
    T* operator->() const { return &**this; }
    T& operator*() const {
        if (!_component) [[unlikely]] {
            Fail();
        }
        return *_component;
    }

private:
    [[noreturn]] void Fail() const {
        throw KeyNotFoundError(Format("The entity {0} has no {1}.", _id, ShortTypeName<T>()), _where);
    }

    T* _component;
    TId _id;
    SourceLocation _where;
};

} // namespace core
