#include "content/sounds/Synthesis.h"

#include <cstdio>
#include <exception>

/// Makes the game's sounds; the build runs it.
int main(int argc, char** argv) {
    if (argc != 2) {
        std::fputs("usage: fracas-sounds FOLDER\n", stderr);
        return 2;
    }
    try {
        content::WriteSounds(argv[1]);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
