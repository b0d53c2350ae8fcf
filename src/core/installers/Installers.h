#pragma once

#include "core/container/Container.h"

namespace core {

/// Composes one area of the game: binds its classes into a container, once.
class IInstaller {
public:
    virtual ~IInstaller() = default;
    /// Called once, before InstallBindings.
    virtual void Init(core::Container& container) = 0;
    virtual void InstallBindings() = 0;
};

/// Marks the installers of the match, which need no engine.
class IRawInstaller {
public:
    virtual ~IRawInstaller() = default;
};

/// The base of installers that are plain objects.
class PlainInstaller : public Implements<IInstaller> {
public:
    void Init(core::Container& container) override { _container = &container; }
    void InstallBindings() override {}

protected:
    core::Container& Container() const { return *_container; }

private:
    core::Container* _container = nullptr;
};

class RawInstaller {
public:
    /// Runs a new T on the container. Installers install others in this way.
    template <class T>
    static void Install(Container& container) {
        T installer;
        static_cast<IInstaller&>(installer).Init(container);
        static_cast<IInstaller&>(installer).InstallBindings();
    }
};

} // namespace core
