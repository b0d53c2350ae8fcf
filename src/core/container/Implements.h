#pragma once

#include <type_traits>

namespace core {

/// The interfaces a class is bound under, in the order it lists them.
template <class... I>
struct Interfaces {};

/// The base clause of a class or interface that has interfaces: `class A final : public core::Implements<IFoo, IBar>`.
/// Interfaces that extend interfaces say so in the same way, and are then found through.
template <class... I>
class Implements : public I... {
public:
    using InterfaceList = Interfaces<I...>;
    using BaseClass = void;
};

/// The base clause of a class with a base class: the base's interfaces come first, then its own.
template <class Base, class... I>
class Extends : public Base, public I... {
public:
    using Base::Base;
    using InterfaceList = Interfaces<I...>;
    using BaseClass = Base;
};

} // namespace core
