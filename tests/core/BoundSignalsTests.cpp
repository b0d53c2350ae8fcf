#include "core/config/DataFolder.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {

/// Reads a file and removes its spaces and line breaks, so that searches don't depend on the layout.
std::string CodeOf(const std::filesystem::path& file) {
    std::ifstream stream(file);
    std::string text{std::istreambuf_iterator<char>(stream), {}};
    std::erase_if(text, [](char character) { return character == ' ' || character == '\n'; });
    return text;
}

/// Returns everything in the code that the expression's first group matches.
std::set<std::string> Find(const std::string& code, const char* expression) {
    const std::regex regex(expression);
    return {std::sregex_token_iterator(code.begin(), code.end(), regex, 1), std::sregex_token_iterator()};
}

} // namespace

// If a signal's handler isn't bound, the signal never reaches its listeners, and there is no error.
TEST(Signals, AllHaveSubscribersOrBoundHandlers) {
    std::set<std::string> declared;
    std::set<std::string> handlers;
    std::set<std::string> bound;
    std::set<std::string> received; // signals received by listeners or direct subscribers
    for (const auto& file : std::filesystem::recursive_directory_iterator(core::DataPath("../src"))) {
        if (!file.is_regular_file() || file.path().string().find("/core/signals/") != std::string::npos) {
            continue;
        }
        const std::string code = CodeOf(file.path());
        if (code.find("DeclareSignal<") != std::string::npos) {
            for (const std::string& list : Find(code, R"(DeclareSignal<([\w:,]+)>\(\))")) {
                declared.merge(Find(list, R"((\w+)(?:,|$))"));
            }
        }
        if (code.find("SignalHandler<") != std::string::npos) {
            handlers.merge(Find(code, R"(using(\w+)=(?:core::|View)SignalHandler<)"));
            received.merge(Find(code, R"(SignalHandler<(?:\w+::)*(\w+),)"));
        }
        if (code.find("Subscribe<") != std::string::npos) {
            received.merge(Find(code, R"(Subscribe<(?:\w+::)*(\w+)[,>])"));
        }
        if (code.find("Bind<") != std::string::npos) {
            bound.merge(Find(code, R"(Bind<(?:\w+::)*(\w+)>)"));
        }
    }
    ASSERT_TRUE(declared.contains("PlayerDeadSignal") && handlers.contains("PlayerDeadSignalHandler"));
    for (const std::string& handler : handlers) {
        EXPECT_TRUE(bound.contains(handler)) << "No installer binds " << handler << ": its listeners are never called.";
    }
    for (const std::string& signal : declared) {
        EXPECT_TRUE(received.contains(signal)) << "Nothing subscribes to " << signal << ", and it has no handler.";
    }
}
