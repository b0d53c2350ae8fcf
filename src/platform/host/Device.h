#pragma once

#include <string>

namespace platform {

/// What draws. A number that is unknown is 0.
struct GraphicsDevice {
    std::string name = "unknown";
    std::string vendor = "unknown";
    int id = 0;
    int shaderLevel = 0; // the version of its language, 330 for 3.30
    int memoryMegabytes = 0;
    int largestTexture = 0;
};

/// What this machine is like. What it doesn't tell is "unknown" or 0.
/// In bytes.
struct MemoryUse {
    size_t used = 0;     // by what the program has asked for
    size_t reserved = 0; // from the system for that, with what lies free between
    size_t resident = 0; // all that the program has in memory, its drivers' too
};

namespace Device {

std::string Model();
std::string OperatingSystem();
int ProcessorCount();
int ProcessorMegahertz();
std::string ProcessorType();
int SystemMemoryMegabytes();
/// The graphics device, known from the first window on.
const GraphicsDevice& Graphics();

MemoryUse Memory();

/// Asks the present graphics context.
void FindGraphics();

/// Gives back what lies free between the things that the program keeps, but for a little that is ready at once when it
/// is drawn with. Takes some milliseconds.
void ReturnFreeMemory();

} // namespace Device
} // namespace platform
