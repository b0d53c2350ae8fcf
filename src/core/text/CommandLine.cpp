#include "core/text/CommandLine.h"

#include <charconv>
#include <cmath>

namespace core {

template <class T>
static bool Read(std::string_view text, T& number) {
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size();
}

int32_t ReadWhole(std::string_view text, int32_t least) {
    int32_t number = 0;
    if (!Read(text, number)) {
        throw ArgumentError("'" + std::string(text) + "' is not a whole number");
    }
    if (number < least) {
        throw ArgumentError("'" + std::string(text) + "' is less than " + std::to_string(least));
    }
    return number;
}

int32_t ReadCount(std::string_view text) {
    const int32_t number = ReadWhole(text);
    if (number < 1) {
        throw ArgumentError("'" + std::string(text) + "' is not a whole number above 0");
    }
    return number;
}

int32_t ReadPort(std::string_view text) {
    const int32_t port = ReadWhole(text);
    if (port < 0 || port > UINT16_MAX) {
        throw ArgumentError("'" + std::string(text) + "' is no port");
    }
    return port;
}

float ReadPositive(std::string_view text) {
    float number = 0;
    if (!Read(text, number) || !std::isfinite(number) || number <= 0) {
        throw ArgumentError("'" + std::string(text) + "' is not a number above 0");
    }
    return number;
}

std::pair<int32_t, int32_t> ReadSize(std::string_view text) {
    const size_t cross = std::min(text.find('x'), text.size());
    return {ReadCount(text.substr(0, cross)), ReadCount(text.substr(std::min(cross + 1, text.size())))};
}

int RefuseArgument(std::string_view program, const ArgumentError& error) {
    const std::string name(program);
    std::fprintf(stderr, "%s: %s; `%s --help` lists the options\n", name.c_str(), error.what(), name.c_str());
    return 2;
}

int TellFailure(std::string_view program, const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", std::string(program).c_str(), error.what());
    return 1;
}

void FlushOutput() {
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) {
        throw Error("the output could not be written");
    }
}

} // namespace core
