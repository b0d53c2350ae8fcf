#pragma once

#include "core/Errors.h"

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <vector>

// What a program is called with. An option has at least these fields:
//     std::string_view name;  // "--seed"
//     std::string_view value; // what stands behind it, as "N"; empty for nothing
//     std::string_view help;
//     void (*read)(Arguments& arguments, std::string_view value);

namespace core {

int32_t ReadWhole(std::string_view text);
/// A whole number above 0.
int32_t ReadCount(std::string_view text);

/// Returns the options that were used. What isn't one, lacks its value or has a wrong one is a core::ArgumentError.
template <class TOption, class TArguments, size_t N>
std::vector<const TOption*> ReadOptions(const TOption (&options)[N], std::span<const char* const> texts,
                                        TArguments& arguments) {
    std::vector<const TOption*> used;
    for (size_t i = 0; i < texts.size(); ++i) {
        const std::string name = texts[i];
        const TOption* option = options;
        while (option != options + N && option->name != name) {
            ++option;
        }
        if (option == options + N) {
            throw ArgumentError("Unknown argument '" + name + "'");
        }
        used.push_back(option);
        if (option->value.empty()) {
            option->read(arguments, {});
            continue;
        }
        if (++i == texts.size()) {
            throw ArgumentError(name + " needs a value: " + name + " " + std::string(option->value));
        }
        try {
            option->read(arguments, texts[i]);
        } catch (const ArgumentError& error) {
            throw ArgumentError(name + ": " + error.what());
        }
    }
    return used;
}

template <class TOption, size_t N>
std::string HelpOn(std::string_view program, const TOption (&options)[N]) {
    constexpr size_t leftWidth = 22;
    std::string text = "Usage: " + std::string(program) + " [options]\n\n";
    for (const TOption& option : options) {
        std::string left = "  " + std::string(option.name) + " " + std::string(option.value);
        left.resize(std::max(left.size(), leftWidth), ' ');
        text += left + std::string(option.help) + "\n";
    }
    return text;
}

} // namespace core
