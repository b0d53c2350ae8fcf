#pragma once

#include "content/sounds/MaskingAnalyser.h"
#include "platform/audio/AudioMixer.h"

#include <array>
#include <functional>
#include <map>
#include <optional>
#include <string>

namespace app {

/// Listens to what the mixer gives out, to each sound also by itself, and remembers what came through.
class Listener {
public:
    static constexpr int FramesPerSecond = 60;

    explicit Listener(platform::Headphones headphones) : _headphones(headphones) {}

    /// Begins to listen to a match. Its events are counted to those of the matches before.
    using IsFriend = std::function<bool(const core::Vector3& feet)>;
    void BeginMatch(platform::AudioMixer& mixer, IsFriend isFriend);
    /// Takes in a frame. To be called after each one of the game.
    void Frame(bool isLastHalfMinute);
    void EndMatch();

    void Print() const;
    /// All that was heard, left and right in turn.
    const std::vector<float>& Mix() const { return _mix; }

private:
    enum class EMusic { Plain, Close, Last }; // by what it knows of the match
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
        uint32_t number = 0; // the device would take another sound of the same for this one
        std::unique_ptr<platform::SoundDevice> alone;
        std::vector<float> moment;
        std::vector<float> all; // of what shoots or bursts
    };

    void Begin(Sound& sound, platform::Voice voice, const platform::VoiceState& heard);
    void End(Sound& sound);
    void EndMoment();

    const platform::Headphones _headphones;
    platform::AudioMixer* _mixer = nullptr;
    IsFriend _isFriend;
    content::MaskingAnalyser _masking;
    std::map<uint64_t, Sound> _sounds; // that play now
    std::vector<std::unique_ptr<platform::SoundDevice>> _idle;
    uint32_t _number = 0;
    std::vector<float> _mix;
    double _mixingSeconds = 0;                   // that a processor took for it
    std::vector<float> _moment;                  // of all together, before it is turned down
    std::map<EMusic, std::vector<float>> _music; // left
    int _frame = 0;
    int _lastShot = 0;

    std::map<std::string, std::array<Count, ColumnCount>> _counts;
    std::map<std::string, Shots> _shots;
    std::vector<float> _peaks; // of each moment, as parts of what the device can give
};

/// What comes to the ears of a step from several places.
void PrintPlaces(platform::Headphones headphones);

} // namespace app
