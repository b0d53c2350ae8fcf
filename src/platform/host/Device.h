#pragma once

#include <string>

namespace platform {

/// The properties of the graphics device. Unknown numbers are 0.
struct GraphicsDevice {
    std::string name = "unknown";
    std::string vendor = "unknown";
    int id = 0;
    int shaderLevel = 0; // version of GLSL, e.g. 330 for 3.30
    int memoryMegabytes = 0;
    int maxTextureSize = 0;
};

/// The program's memory use, in bytes.
struct MemoryUse {
    size_t used = 0;     // by allocated objects
    size_t reserved = 0; // taken from the system for these objects, including the gaps between them
    size_t resident = 0; // the program's physical memory, including its drivers
};

/// Information about this machine. Unknown properties are "unknown" or 0.
namespace Device {

std::string Model();
std::string OperatingSystem();
int ProcessorCount();
int ProcessorMegahertz();
std::string ProcessorType();
int SystemMemoryMegabytes();
/// Returns the graphics device. It is only known once a window has been opened.
const GraphicsDevice& Graphics();

MemoryUse Memory();

/// Reads the properties of the graphics device from the current OpenGL context.
void FindGraphics();

/// Returns free memory to the system, except for a reserve that the next frames need. Takes a few milliseconds.
void ReturnFreeMemory();

} // namespace Device
} // namespace platform
