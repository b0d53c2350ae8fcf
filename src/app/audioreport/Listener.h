#pragma once

#include "content/sounds/MaskingAnalyser.h"
#include "core/runtime/Event.h"
#include "platform/audio/AudioMixer.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>

namespace app {

/// Analyses the output of the mixer, and each sound on its own, to find out which sounds players can hear.
class Listener {
public:
    static constexpr int FramesPerSecond = 60;

    explicit Listener(platform::Headphones headphones) : _headphones(headphones) {}

    /// Whether the player at this position is a teammate of the local player.
    using IsFriend = std::function<bool(const core::Vector3& feet)>;
    /// Starts analysing a match. Its sounds are added to the statistics of earlier matches.
    void BeginMatch(platform::AudioMixer& mixer, IsFriend isFriend);
    /// Analyses one frame. Call it after each frame of the game.
    void Frame(bool isLastHalfMinute);
    void EndMatch();
    /// Whether the player is using the ability Hunt, which makes all other sounds quieter.
    bool IsHunting() const;

    /// Raised when the player hears a sound for the first time.
    core::Event<platform::Voice> OnHeard;

    void Print() const;
    /// Returns the complete audio as interleaved stereo samples.
    const std::vector<float>& Mix() const { return _mix; }

private:
    enum class EMusic { Plain, Close, Last }; // variants for close matches and for the last half minute
    enum Column { Own, To6, To12, To24, Beyond, InFire, ColumnCount };
    struct Count {
        int played = 0;
        int heard = 0;
    };
    struct Shots {
        int count = 0;
        float bass = 0;
        float crest = 0;
    };
    struct Sound {
        std::string name;
        std::string kind;
        Column distance = Own;
        bool isInFire = false;
        bool isHeard = false;
        bool isOver = false;
        uint32_t number = 0; // unique, so that a reused sound device recognises a new sound
        std::unique_ptr<platform::SoundDevice> alone;
        std::vector<float> moment;
        std::vector<float> all; // samples of the whole sound; only kept for shots and explosions
    };

    void Begin(Sound& sound, platform::Voice voice, const platform::VoiceState& heard);
    void End(Sound& sound);
    void EndMoment();

    const platform::Headphones _headphones;
    platform::AudioMixer* _mixer = nullptr;
    IsFriend _isFriend;
    content::MaskingAnalyser _masking;
    std::map<uint64_t, Sound> _sounds; // currently playing
    std::vector<std::unique_ptr<platform::SoundDevice>> _idle;
    uint32_t _number = 0;
    std::vector<float> _mix;
    double _mixingSeconds = 0;                   // CPU time spent on mixing
    std::vector<float> _moment;                  // sum of all sounds in this interval, before the volume is limited
    std::map<EMusic, std::vector<float>> _music; // left channel only
    int _frame = 0;
    int _lastShot = 0;

    std::map<std::string, std::array<Count, ColumnCount>> _counts;
    std::map<std::string, Shots> _shots;
    std::vector<float> _peaks; // peak of each interval of MomentSeconds, relative to full scale
};

/// Prints how loud a footstep is at each ear when it comes from various directions and distances, or from behind a
/// wall.
void PrintFootsteps(platform::Headphones headphones);

} // namespace app
