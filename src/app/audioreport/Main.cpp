/*
 * Plays matches frame by frame with the mixer connected to a memory device, and lets a Listener
 * analyse the sound after each step. The options fill Arguments, from which Run plays one match
 * per seed, then writes the recording and prints the reports. One Listener and one ApproachStats
 * serve all matches, so their statistics cover the whole run, while each Game exists only inside
 * AnalyseMatch.
 */
#include "app/audioreport/Approach.h"
#include "app/game/Game.h"
#include "battle/players/LocalPlayer.h"
#include "battle/players/PlayerPositions.h"
#include "bots/Autopilot.h"
#include "content/sounds/Synthesis.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"
#include "match/MatchStatus.h"

namespace {

/// Whether the player at this position is a teammate of the local player.
bool IsFriendAt(core::Container& match, const core::Vector3& feet) {
    // The caller passes only a position, so the first character closer than this decides the
    // answer. One at 0.4 m is taken, one at exactly 1 m is not.
    constexpr float Near = 1; // metres
    const auto& positions = match.Get<battle::IPlayerPositionHelper>();
    const core::EntityId self = match.Get<battle::ILocalPlayerProvider>().EntityId();
    const auto& characters = match.Get<players::ICharacterDatabase>();
    for (const auto& [player, character] : match.Get<core::EntitiesContext>().All<players::Character>()) {
        if (positions.GetPivotPosition(player).distance(feet) < Near) {
            // While the local player has no entity, nobody counts as a teammate.
            return !self.IsNull() && players::IsFriend(characters, self, player);
        }
    }
    return false;
}

struct Arguments {
    std::string file;
    int32_t seed = 1;
    int32_t matches = 1;
    int32_t seconds = 600;
    platform::Headphones headphones = platform::Headphones::Off;
    bool hasEnemiesBehind = false;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"FILE",      "",  "output file, e.g. match.wav",
        [](Arguments& arguments, std::string_view text) { arguments.file = text; }},
    {"--seed",    "N", "random seed of the first match (default: 1)",
        [](Arguments& arguments, std::string_view text) { arguments.seed = core::ReadCount(text); }},
    {"--matches", "N", "number of matches, one of each mode in turn (default: 1)",
        [](Arguments& arguments, std::string_view text) { arguments.matches = core::ReadCount(text); }},
    {"--headphones", "", "mix for headphones",
        [](Arguments& arguments, std::string_view) { arguments.headphones = platform::Headphones::On; }},
    {"--from-behind", "", "simulate enemies who run up from behind, and report whether the player hears them in time",
        [](Arguments& arguments, std::string_view) { arguments.hasEnemiesBehind = true; }},
    {"--seconds", "N", "seconds to record of each match (default: the whole match)",
        [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadCount(text); }},
};
// clang-format on

void AnalyseMatch(int32_t seed, const Arguments& arguments, app::Listener& listener, app::ApproachStats& approaches) {
    using enum game::EGameMode;
    // Consecutive seeds walk through this list and start over after the fifth. With --seed 3 and
    // --matches 2, the seeds 3 and 4 give the indices 2 and 3, which are SoloDeathmatch and
    // Gunfight; seed 6 is Deathmatch again.
    constexpr game::EGameMode Modes[] = {Deathmatch, Domination, SoloDeathmatch, Gunfight, BattleRoyale};
    // Must come before the game is built, so that random choices made during its construction
    // depend on the seed too.
    core::SeedProcess(seed);
    app::Game game({.mode = Modes[static_cast<size_t>(seed - 1) % std::size(Modes)],
                    .language = "English",
                    .seed = seed,
                    .isSample = true});
    platform::Host& host = game.Host();
    host.AudioMixer().Connect(platform::SoundDevice::Kind::Memory);
    game.StartMatch();
    host.AudioMixer().SetHeadphones(arguments.headphones);
    constexpr double FrameSeconds = 1.0 / app::Listener::FramesPerSecond;
    host.Advance(FrameSeconds);
    core::Container& match = game.Match();
    // The listener outlives this game but keeps the callback, which refers to the game's
    // container. It must therefore not be used after this function returns.
    listener.BeginMatch(host.AudioMixer(), [&match](const core::Vector3& feet) { return IsFriendAt(match, feet); });
    // Kept as a reference, because the loop reads the current state and time from it in every
    // frame.
    const auto& matchStatus = match.Get<match::MatchStatus>();
    const auto& self = match.Get<battle::ILocalPlayerProvider>();
    std::optional<app::Approach> approach;
    bool isAutopilotOn = false;
    // Stops at the end of the match or at the time limit, whichever comes first. The default of
    // 600 seconds allows 600 * 60 = 36000 frames.
    for (int frame = 0; frame < arguments.seconds * app::Listener::FramesPerSecond &&
                        matchStatus.State != match::EGameplayState::GameOver;
         ++frame) {
        if (!isAutopilotOn && !self.EntityId().IsNull()) { // null at first in battle royale, inside the airplane
            match.Get<bots::IAutopilot>().SwitchOn(self.EntityId()); // so that there is something to analyse
            isAutopilotOn = true;
            if (arguments.hasEnemiesBehind) {
                approach.emplace(match, listener, approaches);
            }
        }
        // Runs before the host advances, so that what it changes is already part of the frame that
        // the listener analyses next.
        if (approach) {
            approach->Frame(FrameSeconds);
        }
        host.Advance(FrameSeconds);
        host.Input().BeginFrame();
        // A negative time doesn't count as the last half minute. 29.9 seconds do, exactly 30
        // don't.
        listener.Frame(matchStatus.SecondsLeft >= 0 && matchStatus.SecondsLeft < 30);
    }
    // Has to happen while the game still exists, since the listener holds a pointer to its mixer.
    listener.EndMatch();
    host.Quit();
}

void Run(const Arguments& arguments) {
    app::Listener listener(arguments.headphones);
    app::ApproachStats approaches;
    for (int32_t match = 0; match < arguments.matches; ++match) {
        AnalyseMatch(arguments.seed + match, arguments, listener, approaches);
    }
    content::WriteWave(arguments.file, listener.Mix(), 2);
    app::PrintFootsteps(arguments.headphones);
    if (arguments.hasEnemiesBehind) {
        approaches.Print();
    }
    listener.Print();
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram(
        "fracas-audio-report",
        "Plays matches without graphics, records what the player would hear, and reports which sounds are audible.",
        Options, {texts + 1, texts + count}, Run);
}
