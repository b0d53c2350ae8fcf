/*
 * Plays a match without a window on an in-memory sound device, and finds out which sounds a
 * listener could make out. Run advances the game by 1/60 s at a time and then calls
 * Listener::Frame, which stores the recorded samples and passes the current voices to
 * content::Hearing. Hearing gives its verdict when a moment ends, and Listener keeps it per sound.
 * The recording and the table are written after the last frame, from what Listener has gathered.
 */
#include "app/Autopilot.h"
#include "app/game/Game.h"
#include "content/sounds/Hearing.h"
#include "content/sounds/Synthesis.h"
#include "core/logging/EngineLogger.h"
#include "core/random/RandomProvider.h"
#include "core/text/CommandLine.h"

#include <array>
#include <cmath>
#include <cstdio>
#include <map>

namespace {

constexpr int FramesPerSecond = 60;
// Matches the 1/60 s that Run advances per frame, so the recording keeps step with the game. A
// rate of 48000 would give 800.
constexpr int SamplesPerFrame = platform::SoundDevice::RecordRate / FramesPerSecond;

/// Listens to a match, and remembers what came through.
class Listener {
public:
    explicit Listener(platform::Speakers& speakers) : _speakers(speakers) {}

    void Frame() {
        const std::vector<float> samples = _speakers.Device()->Record(SamplesPerFrame);
        _mix.insert(_mix.end(), samples.begin(), samples.end());
        // The slot counts silent voices too, so skipping one doesn't shift the ids of the others.
        // Shifting it leaves the lower 32 bits to the generation, so a new generation in the same
        // slot counts as a new sound.
        uint64_t slot = 0;
        for (const platform::Heard& voice : _speakers.HeardNow()) {
            ++slot;
            if (voice.clip && *voice.clip && voice.gain > 0) {
                Hear(slot << 32 | voice.generation, voice);
            }
        }
        ++_frame;
        // The moment is cut to whole frames and has to last at least one, because the remainder of
        // a division by zero is undefined. A moment of 0.5 s would end at every 30th frame.
        if (_frame % static_cast<int>(content::Hearing::MomentSeconds * FramesPerSecond) == 0) {
            for (const uint64_t sound : _hearing.EndMoment()) {
                _sounds[sound].isHeard = true;
            }
        }
    }

    void Save(const std::string& path) const { content::WriteWave(path, _mix, 2); }

    /// How many of each sound came through, in calm and while one fires.
    void Tell() const {
        struct Count {
            int played = 0;
            int heard = 0;
        };
        std::map<std::string, std::array<Count, 2>> rows;
        for (const auto& [id, sound] : _sounds) {
            if (sound.isNear) {
                Count& count = rows[sound.name][sound.isUnderFire];
                ++count.played;
                count.heard += sound.isHeard;
            }
        }
        const auto part = [](const Count& count) {
            // Rounds down: 2 of 3 gives 66 %. The dash avoids dividing by zero.
            return count.played > 0 ? std::to_string(100 * count.heard / count.played) + " %" : std::string("-");
        };
        std::printf("%-22s %14s %14s\n", "Nearby sounds heard", "in calm", "in own fire");
        for (const auto& [name, counts] : rows) {
            std::printf("%-22s %6d %7s %6d %7s\n", name.c_str(), counts[0].played, part(counts[0]).c_str(),
                        counts[1].played, part(counts[1]).c_str());
        }
        std::vector<float> sides[2];
        for (size_t i = 0; i < _mix.size(); ++i) {
            sides[i % 2].push_back(_mix[i]);
        }
        // Loudness is logarithmic, so the sides are added as powers: two sides of -23 each give
        // about -20 together.
        const auto power = [](const std::vector<float>& side) { return std::pow(10, content::LoudnessOf(side) / 10); };
        std::printf("All together: %.1f LUFS\n", 10 * std::log10(power(sides[0]) + power(sides[1])));
    }

private:
    struct Sound {
        std::string name;
        float seconds = 0;
        bool isNear = false;
        bool isUnderFire = false;
        bool isHeard = false;
    };

    void Hear(uint64_t id, const platform::Heard& voice) {
        constexpr float Near = 0.1f; // of its volume
        constexpr int FireFrames = FramesPerSecond / 2;
        const platform::Clip& clip = **voice.clip;
        const content::SoundPicture& picture = PictureOf(clip.name);
        Sound& sound = _sounds[id];
        // An empty name marks a sound that is met for the first time. Its name and fire state are
        // settled here, once. Trailing digits are dropped so that numbered clips share a row:
        // Step3 would count as Step.
        if (sound.name.empty()) {
            sound.name = clip.name.substr(0, clip.name.find_last_not_of("0123456789") + 1);
            if (sound.name == "Crack") {
                _lastShot = _frame;
            }
            // After a shot in frame 100, sounds that start up to frame 129 count as under fire.
            // The shot has set _lastShot by now, so it counts itself too: 0 < 30.
            sound.isUnderFire = _frame - _lastShot < FireFrames;
        }
        sound.isNear |= voice.gain >= Near; // some fade in
        // Folds a loop back into its clip: 2.5 s into a clip of 1 s is position 0.5. The time is
        // advanced only afterwards, so a sound starts at 0.
        _hearing.Add(id, picture, voice.loops ? std::fmod(sound.seconds, clip.Seconds()) : sound.seconds, voice.gain);
        sound.seconds += voice.pitch / FramesPerSecond;
    }

    const content::SoundPicture& PictureOf(const std::string& name) {
        // Reads and analyses a clip once per name. A std::map keeps references valid when entries
        // are added, so returning one is fine.
        const auto known = _pictures.find(name);
        if (known != _pictures.end()) {
            return known->second;
        }
        const platform::Clip clip = platform::Clip::Read(platform::Clip::PathOf(name));
        std::vector<float> samples;
        for (size_t i = 0; i < clip.samples.size(); i += static_cast<size_t>(clip.channels)) {
            samples.push_back(static_cast<float>(clip.samples[i]) / 32767);
        }
        return _pictures.emplace(name, content::PictureOf(samples)).first->second;
    }

    platform::Speakers& _speakers;
    content::Hearing _hearing;
    std::map<std::string, content::SoundPicture> _pictures;
    std::map<uint64_t, Sound> _sounds;
    std::vector<float> _mix;
    int _frame = 0;
    int _lastShot = -FramesPerSecond;
};

struct Arguments {
    std::string file;
    int seconds = 120;
    int32_t seed = 1;
};

// clang-format off
constexpr core::Option<Arguments> Options[] = {
    {"FILE",      "", "where it is written, as match.wav",
        [](Arguments& arguments, std::string_view text) { arguments.file = text; }},
    {"[SECONDS]", "", "how long to listen (120)",
        [](Arguments& arguments, std::string_view text) { arguments.seconds = core::ReadCount(text); }},
    {"[SEED]",    "", "another match (1)",
        [](Arguments& arguments, std::string_view text) { arguments.seed = core::ReadCount(text); }},
};
// clang-format on

void Run(const Arguments& arguments) {
    // Comes before the game is built, so that random draws during its construction follow the seed
    // too.
    core::SeedProcess(arguments.seed);
    app::Game game(
        {.mode = game::EGameMode::Deathmatch, .language = "English", .seed = arguments.seed, .isSample = true});
    platform::Host& host = game.Host();
    host.Speakers().Connect(platform::SoundDevice::Kind::Memory);
    game.StartMatch();
    host.Advance(1.0 / FramesPerSecond);
    app::LeadByItself(game.Match());
    Listener listener(host.Speakers());
    for (int frame = 0; frame < arguments.seconds * FramesPerSecond; ++frame) {
        host.Advance(1.0 / FramesPerSecond);
        host.Input().BeginFrame();
        listener.Frame();
    }
    listener.Save(arguments.file);
    listener.Tell();
    host.Quit();
}

} // namespace

int main(int count, char** texts) {
    return core::RunProgram("fracas-mix",
                            "Plays a match without pictures, writes what the person at the device hears, and tells "
                            "what of it came through.",
                            Options, {texts + 1, texts + count}, Run);
}
