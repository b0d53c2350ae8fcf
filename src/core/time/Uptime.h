#pragma once

#include "core/container/Implements.h"

#include <chrono>
#include <string>

namespace core {

/// How long the machine has been running, including sleep. Unlike the system clock, it can't be changed by users.
class IUptime {
public:
    struct Reading {
        std::string Start; // an id that changes each time the machine boots; empty if unavailable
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
