/*
 * Converts command-line texts to checked values, lays out the help text and reports errors. The
 * integer readers all go through ReadNumber and differ in their limits. A reader's ArgumentError
 * leaves out the option's name, which ReadOptions puts in front before RunProgram reports it and
 * returns 2.
 */
#include "core/text/CommandLine.h"

#include "core/text/StringExtensions.h"

#include <charconv>
#include <cmath>

namespace core {

/// Reads a whole number. Errors mention the limit that was exceeded.
static int64_t ReadNumber(std::string_view text, int64_t min, int64_t max) {
    int64_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // An empty text is an invalid argument, and the comparison with the end rejects trailing
    // characters, as in "12abc".
    if (error == std::errc::invalid_argument || end != text.data() + text.size()) {
        throw ArgumentError("'" + std::string(text) + "' is not a whole number");
    }
    // On overflow from_chars leaves number at 0, so the sign of the text has to tell which limit
    // was exceeded.
    const bool isOutOfRange = error == std::errc::result_out_of_range;
    if (isOutOfRange ? text.starts_with('-') : number < min) {
        throw ArgumentError("'" + std::string(text) + "' is less than " + std::to_string(min));
    }
    if (isOutOfRange || number > max) {
        throw ArgumentError("'" + std::string(text) + "' is more than " + std::to_string(max));
    }
    return number;
}

int32_t ReadInteger(std::string_view text, int32_t min, int32_t max) {
    return static_cast<int32_t>(ReadNumber(text, min, max));
}

uint32_t ReadUnsigned(std::string_view text) {
    // The 64-bit intermediate holds the full unsigned range and negative input too, so "-1" is
    // reported as less than 0 instead of wrapping.
    return static_cast<uint32_t>(ReadNumber(text, 0, UINT32_MAX));
}

int32_t ReadCount(std::string_view text) {
    return ReadInteger(text, 1);
}

int32_t ReadPort(std::string_view text) {
    return ReadInteger(text, 0, UINT16_MAX);
}

std::string ReadHostName(std::string_view text) {
    // Rejecting colons rules out a port, and IPv6 addresses with it.
    if (text.empty() || text.find_first_of(":/ ") != text.npos) {
        throw ArgumentError("'" + std::string(text) + "' is neither a host name nor an IPv4 address");
    }
    return std::string(text);
}

float ReadPositive(std::string_view text) {
    float number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // from_chars also accepts "inf" and "nan", hence the check for a finite number.
    if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(number) || number <= 0) {
        throw ArgumentError("'" + std::string(text) + "' must be a number greater than 0");
    }
    return number;
}

std::pair<int32_t, int32_t> ReadSize(std::string_view text) {
    // Maximum width and height; larger images need more memory than most machines have.
    constexpr int32_t MaxPixels = 8192;
    // A missing 'x' becomes text.size(), which the next check catches; npos + 1 would wrap to 0
    // and pass it. For "1280x720" cross is 4, while "x720" and "1280x" fail.
    const size_t cross = std::min(text.find('x'), text.size());
    if (cross == 0 || cross + 1 >= text.size()) {
        throw ArgumentError("invalid size '" + std::string(text) + "' (expected WIDTHxHEIGHT, e.g. 1280x720)");
    }
    return {ReadInteger(text.substr(0, cross), 1, MaxPixels), ReadInteger(text.substr(cross + 1), 1, MaxPixels)};
}

ArgumentError InvalidChoice(std::string_view value, const std::vector<std::string>& choices) {
    return ArgumentError("invalid value '" + std::string(value) + "' (choose from " + Join(choices, ", ") + ")");
}

ArgumentError InvalidChoice(std::string_view option, std::string_view value, const std::vector<std::string>& choices) {
    return ArgumentError(std::string(option) + ": " + InvalidChoice(value, choices).what());
}

std::string HelpParagraph(std::string_view text, size_t indent) {
    // The indent must be below 80, or this unsigned subtraction wraps.
    const size_t width = 80 - indent;
    std::string lines;
    while (text.size() > width) {
        // The blank may sit at index width itself, because it is replaced by the line break. If no
        // blank is in reach, the rest stays on one line.
        const size_t blank = text.rfind(' ', width);
        if (blank == text.npos) {
            break;
        }
        lines += std::string(text.substr(0, blank)) + "\n" + std::string(indent, ' ');
        text.remove_prefix(blank + 1);
    }
    return lines + std::string(text) + "\n";
}

std::string HelpRow(std::string_view option, std::string_view help) {
    constexpr size_t OptionColumnWidth = 22;
    std::string row = "  " + std::string(option);
    // Leaves at least one space before the help: "  --seed N" is padded from 10 to 22 characters,
    // while a row of 25 grows to 26 and pushes its first help line right.
    row.resize(std::max(row.size() + 1, OptionColumnWidth), ' ');
    return row + HelpParagraph(help, OptionColumnWidth);
}

int ReportArgumentError(std::string_view program, const ArgumentError& error) {
    const std::string name(program);
    std::fprintf(stderr, "%s: %s. Try '%s --help'\n", name.c_str(), error.what(), name.c_str());
    return 2;
}

int ReportFailure(std::string_view program, const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", std::string(program).c_str(), error.what());
    return 1;
}

void FlushOutput() {
    // The flush reports errors in what was still buffered; ferror also catches a write that failed
    // earlier.
    if (std::fflush(stdout) != 0 || std::ferror(stdout)) {
        throw Error("cannot write to the standard output");
    }
}

} // namespace core
