#pragma once

#include "core/container/Implements.h"

#include <chrono>
#include <string>

namespace core {

/// How long the machine has been running, including sleep. Users can't change this, unlike the clock.
class IUptime {
public:
    struct Reading {
        std::string Start; // a unique id for each start of the machine; empty if unavailable
        std::chrono::seconds Passed{};
    };

    virtual ~IUptime() = default;
    virtual Reading Read() const = 0;
};

class MachineUptime final : public Implements<IUptime> {
public:
    Reading Read() const override;
};

} // namespace core
