#include "app/clip/FilmWriter.h"
#include "app/game/Game.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "platform/host/Desktop.h"

#include <cstdio>
#include <exception>

/// Films some seconds of the arena.
int main(int argc, char** argv) {
    constexpr int Width = 640;
    constexpr int Height = 352;
    constexpr int PicturesPerSecond = 15;
    constexpr int Seconds = 6;
    constexpr float Before = 9; // until they fight
    if (argc != 2) {
        std::fprintf(stderr, "usage: fracas-clip FILE\n");
        return 2;
    }
    try {
        constexpr int32_t Seed = 3;
        core::SeedProcess(Seed);
        app::Game game({.mode = game::EGameMode::Deathmatch,
                        .map = "Arena",
                        .language = "English",
                        .seed = Seed,
                        .isSample = true});
        platform::Desktop desktop(game.Host(), {.width = Width, .height = Height, .isOffscreen = true});
        game.StartMatch();
        desktop.RunFor(Before);
        app::FilmWriter film(argv[1], Width, Height, PicturesPerSecond,
                             platform::Clip::Read(platform::Clip::PathOf("GameMusic")));
        constexpr int Count = Seconds * PicturesPerSecond;
        for (int i = 0; i < Count; ++i) {
            film.Add(desktop.RunFor(1.0f / PicturesPerSecond), i == Count - 1);
        }
        game.Host().Quit();
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
        return 1;
    }
}
