#pragma once

#include "core/container/Container.h"

namespace core {

/// Binds the classes of one part of the game in a container.
class IInstaller {
public:
    virtual ~IInstaller() = default;
    /// Called once, before InstallBindings.
    virtual void Init(core::Container& container) = 0;
    virtual void InstallBindings() = 0;
};

/// Marks the installers of the match logic, which works without the engine.
class IRawInstaller {
public:
    virtual ~IRawInstaller() = default;
};

/// The base class of installers.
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
    /// Creates an installer and runs it on the container. Installers use this to install others.
    template <class T>
    static void Install(Container& container) {
        T installer;
        static_cast<IInstaller&>(installer).Init(container);
        static_cast<IInstaller&>(installer).InstallBindings();
    }
};

} // namespace core
