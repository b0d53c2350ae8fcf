/*
 * Passes the output folder from the command line to content::WriteSounds, all inside
 * core::RunProgram, which receives the arguments without the first entry, the program's own name.
 */
#include "content/sounds/Synthesis.h"
#include "core/text/CommandLine.h"

namespace {

struct Arguments {
    std::string folder;
};

constexpr core::Option<Arguments> Options[] = {
    {"FOLDER", "", "output folder", [](Arguments& arguments, std::string_view text) { arguments.folder = text; }}};

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-sounds", "Generates the game's sounds. The build runs this for you.", Options,
                            {texts + 1, texts + count},
                            [](const Arguments& arguments) { content::WriteSounds(arguments.folder); });
}
