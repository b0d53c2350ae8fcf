#pragma once

#include "core/Errors.h"

#include <algorithm>
#include <cstdint>
#include <cstdio>
#include <exception>
#include <span>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Parses command lines with options in any order and positional arguments in a fixed order.

namespace core {

/// An option or a positional argument of a program. Programs can define their own type with more fields.
template <class TArguments>
struct Option {
    std::string_view name;  // "--seed"; positional arguments look like "FILE", or "[FILE]" if optional
    std::string_view value; // placeholder for the option's value in the help text, e.g. "N"; empty if it takes none
    std::string_view help;
    void (*read)(TArguments& arguments, std::string_view value);
};

constexpr bool IsPositional(std::string_view name) {
    return !name.starts_with('-');
}

int32_t ReadInteger(std::string_view text, int32_t min = INT32_MIN, int32_t max = INT32_MAX);
uint32_t ReadUnsigned(std::string_view text);
/// Reads a whole number greater than 0.
int32_t ReadCount(std::string_view text);
int32_t ReadPort(std::string_view text);
/// Reads a host name or an IPv4 address, without a port.
std::string ReadHostName(std::string_view text);
float ReadPositive(std::string_view text);
/// Reads a width and height, e.g. 1280x720.
std::pair<int32_t, int32_t> ReadSize(std::string_view text);

/// Returns the error for an invalid value, which lists the valid ones. Leave out the option's name in Option::read,
/// because ReadOptions adds it.
ArgumentError InvalidChoice(std::string_view value, const std::vector<std::string>& choices);
ArgumentError InvalidChoice(std::string_view option, std::string_view value, const std::vector<std::string>& choices);

constexpr bool IsHelpOption(std::string_view text) {
    return text == "--help" || text == "-h";
}

/// Reads the command line into `arguments` and returns the options that were used. Throws a core::ArgumentError if an
/// argument is unknown, missing or invalid, or if an option lacks its value.
template <class TOption, class TArguments, size_t N>
std::vector<const TOption*> ReadOptions(const TOption (&options)[N], std::span<const char* const> texts,
                                        TArguments& arguments) {
    std::vector<const TOption*> used;
    const auto isUsed = [&](const TOption& option) { return std::ranges::count(used, &option) > 0; };
    for (size_t i = 0; i < texts.size(); ++i) {
        const std::string_view text = texts[i];
        const bool isPositional = IsPositional(text);
        const TOption* option = std::ranges::find_if(options, [&](const TOption& row) {
            return isPositional ? IsPositional(row.name) && !isUsed(row) : row.name == text;
        });
        if (option == options + N) {
            throw ArgumentError((isPositional ? "unexpected argument '" : "unknown option '") + std::string(text) +
                                "'");
        }
        used.push_back(option);
        const bool hasValue = !isPositional && !option->value.empty();
        const auto isOption = [&](std::string_view next) {
            return !IsPositional(next) && std::ranges::count(options, next, &TOption::name) > 0;
        };
        if (hasValue && (++i == texts.size() || isOption(texts[i]))) {
            throw ArgumentError(std::string(text) + " needs a value: " + std::string(text) + " " +
                                std::string(option->value));
        }
        try {
            option->read(arguments, isPositional || hasValue ? texts[i] : std::string_view());
        } catch (const ArgumentError& error) {
            throw ArgumentError(std::string(option->name) + ": " + error.what());
        }
    }
    for (const TOption& option : options) {
        if (IsPositional(option.name) && !option.name.starts_with('[') && !isUsed(option)) {
            throw ArgumentError("missing argument " + std::string(option.name) + ": " + std::string(option.help));
        }
    }
    return used;
}

/// Wraps the text at 80 columns. All lines except the first are indented.
std::string HelpParagraph(std::string_view text, size_t indent = 0);
/// Returns an option's row in the help text.
std::string HelpRow(std::string_view option, std::string_view help);

/// Returns the program's help text. Options with a `group` are listed under its name.
template <class TOption, size_t N>
std::string HelpOn(std::string_view program, const TOption (&options)[N], std::string_view purpose) {
    std::string text = "Usage: " + std::string(program);
    for (const TOption& option : options) {
        text += IsPositional(option.name) ? " " + std::string(option.name) : "";
    }
    text += " [options]\n\n" + HelpParagraph(purpose) + "\n";
    [[maybe_unused]] std::string_view group;
    for (const TOption& option : options) {
        if constexpr (requires { option.group; }) {
            if (option.group != group) {
                text += (group.empty() ? "" : "\n") + std::string(option.group) + ":\n";
                group = option.group;
            }
        }
        text += HelpRow(std::string(option.name) + " " + std::string(option.value), option.help);
    }
    return text + (group.empty() ? "" : "\n") + HelpRow("-h, --help", "show this help");
}

/// Prints the error and a hint to try --help on one line, and returns the program's exit code.
int ReportArgumentError(std::string_view program, const ArgumentError& error);
int ReportFailure(std::string_view program, const std::exception& error);
/// Throws if part of the output could not be written.
void FlushOutput();

/// Does everything that a program's `main` has to do. Prints the help text for `--help`. Returns 2 if the arguments are
/// invalid and 1 if the program fails.
template <class TArguments, size_t N, class F>
int RunProgram(std::string_view name, std::string_view purpose, const Option<TArguments> (&options)[N],
               std::span<const char* const> texts, F run) {
    TArguments arguments;
    try {
        if (std::ranges::any_of(texts, IsHelpOption)) {
            std::fputs(HelpOn(name, options, purpose).c_str(), stdout);
            return 0;
        }
        ReadOptions(options, texts, arguments);
    } catch (const ArgumentError& error) {
        return ReportArgumentError(name, error);
    }
    try {
        run(arguments);
        FlushOutput();
        return 0;
    } catch (const std::exception& error) {
        return ReportFailure(name, error);
    }
}

} // namespace core
