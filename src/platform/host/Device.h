#pragma once

namespace platform {

/// What this machine is like.
namespace Device {

int SystemMemoryMegabytes();

} // namespace Device
} // namespace platform
