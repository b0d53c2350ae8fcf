#include "core/config/DataFolder.h"

#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <gtest/gtest.h>

namespace core {

// Each shell script in tools/ describes itself in a comment at its top.
TEST(Tools, PrintTheirDescriptionForHelpInsteadOfStarting) {
    int scripts = 0;
    for (const auto& entry : std::filesystem::directory_iterator(DataPath("../tools"))) {
        std::ifstream file(entry.path());
        std::string interpreter;
        std::string description;
        std::getline(file, interpreter);
        std::getline(file, description);
        if (!interpreter.starts_with("#!") || !interpreter.ends_with("sh")) {
            continue;
        }
        ++scripts;
        // Passed in a variable, so that special characters in the path do no harm.
        setenv("TOOL", entry.path().c_str(), 1);
        FILE* output = popen("timeout 20 \"$TOOL\" --help 2>&1", "r");
        ASSERT_TRUE(output);
        std::string help = "# ";
        for (int letter = std::fgetc(output); letter != EOF; letter = std::fgetc(output)) {
            help += static_cast<char>(letter);
        }
        EXPECT_EQ(pclose(output), 0) << entry.path();
        EXPECT_EQ(help.substr(0, help.find('\n')), description) << entry.path();
    }
    EXPECT_GT(scripts, 0);
}

} // namespace core
