/*
 * Renders a few seconds of a match into a video file without showing a window. Run starts the
 * match, lets the time before the fight pass, and then alternates between several steps of the
 * game and one picture, which it hands to the VideoWriter. The seed is fixed and is set before the
 * game is created.
 */
#include "app/clip/VideoWriter.h"
#include "app/game/Game.h"
#include "battle/announcements/Announcements.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "platform/host/Desktop.h"

namespace {

struct Arguments {
    std::string file;
};

constexpr core::Option<Arguments> Options[] = {
    {"FILE", "", "output file, e.g. Arena.ogv",
     [](Arguments& arguments, std::string_view text) { arguments.file = text; }}};

void Run(const Arguments& arguments) {
    constexpr int Width = 640;
    // 352 is 22 * 16 and 640 is 40 * 16. The VideoWriter needs multiples of 16.
    constexpr int Height = 352;
    constexpr int PicturesPerSecond = 15;
    constexpr int FramesForEach = 4;
    // The game advances in steps of 1 / (15 * 4), or 1/60 of a second, although only each fourth
    // step is drawn.
    constexpr float FrameSeconds = 1.0f / (PicturesPerSecond * FramesForEach);
    constexpr int Seconds = 6;
    constexpr float Before = 9; // seconds until the fight begins
    constexpr int32_t Seed = 3;
    core::SeedProcess(Seed);
    // The video is the same for all languages, so it mustn't contain announcements.
    const auto removeAnnouncements = [](core::Container& match) {
        match.Get<battle::AnnouncementDefinitionDatabase>().Definitions.clear();
    };
    app::Game game({.mode = game::EGameMode::Deathmatch,
                    .map = "Arena",
                    .language = "English",
                    .seed = Seed,
                    .isSample = true,
                    .matchTools = {removeAnnouncements}});
    platform::Desktop desktop(game.Host(), {.width = Width, .height = Height, .isOffscreen = true});
    game.StartMatch();
    desktop.RunFor(Before);
    app::VideoWriter film(arguments.file, Width, Height, PicturesPerSecond,
                          platform::Clip::Read(platform::Clip::PathOf("GameMusic")));
    // 6 seconds at 15 pictures each make 90 pictures. The one with index 89 is added as the last,
    // which completes the file.
    constexpr int Count = Seconds * PicturesPerSecond;
    for (int i = 0; i < Count; ++i) {
        for (int frame = 0; frame < FramesForEach; ++frame) {
            desktop.advance(FrameSeconds); // without drawing, which would take most of the time
        }
        // Advances the game by no time at all, and only draws the picture.
        film.Add(desktop.RunFor(0), i == Count - 1);
    }
    game.Host().Quit();
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-clip", "Renders the short film shown in the shop. The build runs this for you.",
                            Options, {texts + 1, texts + count}, Run);
}
