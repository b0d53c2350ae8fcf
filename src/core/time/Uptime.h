#pragma once

#include "core/container/Implements.h"

#include <chrono>
#include <string>

namespace core {

/// How long the machine has been on, asleep or awake. Unlike its clock, nobody can set that.
class IUptime {
public:
    struct Reading {
        std::string Start; // a name of its own for each start of the machine; empty where there is none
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
