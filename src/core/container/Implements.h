#pragma once

#include <type_traits>

namespace core {

/// The interfaces that a class is bound under, in declaration order.
template <class... I>
struct Interfaces {};

/// The base class for classes with interfaces: `class A final : public core::Implements<IFoo, IBar>`. Interfaces that
/// extend others must use it too, so that the container finds those as well.
template <class... I>
class Implements : public I... {
public:
    using InterfaceList = Interfaces<I...>;
    using BaseClass = void;
};

/// The base class for classes that have a base class as well as interfaces: `class B : public core::Extends<A, IFoo>`.
/// The container lists the interfaces of A before IFoo.
template <class Base, class... I>
class Extends : public Base, public I... {
public:
    using Base::Base;
    using InterfaceList = Interfaces<I...>;
    using BaseClass = Base;
};

} // namespace core
