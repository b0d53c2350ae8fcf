#pragma once

#include "core/container/Container.h"

namespace core {

/// The base of factories that create through the container: each object gets its collaborators from there.
///     class BombFactory final : public core::Extends<core::APlaceholderFactory<Bomb>> { using Extends::Extends; };
template <class T>
class APlaceholderFactory {
public:
    explicit APlaceholderFactory(Container& container) : _container(container) {}
    virtual ~APlaceholderFactory() = default;

    std::unique_ptr<T> Create() const { return _container.Create<T>(); }

private:
    Container& _container;
};

} // namespace core
