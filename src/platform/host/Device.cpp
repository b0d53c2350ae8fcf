#include "platform/host/Device.h"

#include "core/text/StringConverter.h"

#include <epoxy/gl.h>
#include <malloc.h>
#include <unistd.h>

#include <fstream>
#include <thread>
#include <vector>

namespace platform {

namespace {

constexpr const char* Unknown = "unknown";

GraphicsDevice graphicsDevice;

/// Returns the text after the separator in the first line that begins with `start`.
std::string FindLine(const char* file, std::string_view start, char separator) {
    std::ifstream stream(file);
    for (std::string line; std::getline(stream, line);) {
        if (line.starts_with(start)) {
            std::string_view text = core::detail::TrimBlanks(std::string_view(line).substr(line.find(separator) + 1));
            if (text.size() > 1 && text.starts_with('"') && text.ends_with('"')) {
                text = text.substr(1, text.size() - 2);
            }
            return std::string(text);
        }
    }
    return Unknown;
}

std::string FirstLine(const char* file) {
    std::ifstream stream(file);
    std::string line;
    std::getline(stream, line);
    const std::string_view text = core::detail::TrimBlanks(line);
    return text.empty() ? Unknown : std::string(text);
}

int WholeNumber(std::string_view text) {
    return static_cast<int>(core::detail::ParseNumber<double>(text).value_or(0));
}

std::string GraphicsText(GLenum name) {
    const auto* text = reinterpret_cast<const char*>(glGetString(name));
    return text ? text : Unknown;
}

} // namespace

std::string Device::Model() {
    return FirstLine("/sys/class/dmi/id/product_name");
}

std::string Device::OperatingSystem() {
    return FindLine("/etc/os-release", "PRETTY_NAME=", '=');
}

int Device::ProcessorCount() {
    return static_cast<int>(std::thread::hardware_concurrency());
}

int Device::ProcessorMegahertz() {
    const int kilohertz = WholeNumber(FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq"));
    return kilohertz > 0 ? kilohertz / 1000 : WholeNumber(FindLine("/proc/cpuinfo", "cpu MHz", ':'));
}

std::string Device::ProcessorType() {
    return FindLine("/proc/cpuinfo", "model name", ':');
}

int Device::SystemMemoryMegabytes() {
    return static_cast<int>(sysconf(_SC_PHYS_PAGES) / 1024 * (sysconf(_SC_PAGESIZE) / 1024));
}

MemoryUse Device::Memory() {
    const struct mallinfo2 heap = mallinfo2();
    std::ifstream pages("/proc/self/statm");
    size_t all = 0;
    size_t resident = 0;
    pages >> all >> resident;
    return {heap.uordblks + heap.hblkhd, heap.arena + heap.hblkhd,
            resident * static_cast<size_t>(sysconf(_SC_PAGESIZE))};
}

const GraphicsDevice& Device::Graphics() {
    return graphicsDevice;
}

void Device::FindGraphics() {
    graphicsDevice.name = GraphicsText(GL_RENDERER);
    graphicsDevice.vendor = GraphicsText(GL_VENDOR);
    graphicsDevice.shaderLevel = epoxy_glsl_version();
    glGetIntegerv(GL_MAX_TEXTURE_SIZE, &graphicsDevice.maxTextureSize);
}

void Device::ReturnFreeMemory() {
    constexpr size_t ReadyBytes = 32 << 20;
    constexpr size_t PieceBytes = 64 << 10;
    malloc_trim(0);
    // Software rendering needs about `ReadyBytes` for each frame, and getting that much from the system takes longer
    // than drawing. So allocate and free it now, which keeps it available to the program.
    const bool isDrawing = graphicsDevice.shaderLevel > 0;
    if (isDrawing) {
        std::vector<std::vector<char>>(ReadyBytes / PieceBytes, std::vector<char>(PieceBytes));
    }
}

} // namespace platform
