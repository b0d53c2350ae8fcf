/*
 * Finds out which sounds of a match a player can make out, and how loud the whole mix is. Frame
 * records the real mix, then plays each active voice that has a clip again on a memory device of
 * its own, so that the masking analyser can judge the sounds separately at the end of each moment.
 * A sound passes from Begin through EndMoment to End, where it is added to the totals. These carry
 * on across matches: call BeginMatch, then Frame for each frame, then EndMatch, and Print when all
 * matches are over.
 */
#include "app/audioreport/Listener.h"

#include "battle/sounds/MatchSoundPlayers.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <ctime>

namespace app {

namespace {

constexpr int SamplesPerFrame = platform::SoundDevice::RecordRate / Listener::FramesPerSecond;

constexpr const char* Guns[] = {"Pistol",  "HeavyPistol", "Rifle",          "SubmachineGun", "MachineGun",
                                "Shotgun", "SniperRifle", "RocketLauncher", "Explosion",     "HitRocket"};

bool IsGun(const std::string& sound) {
    return std::ranges::count(Guns, sound) > 0;
}

/// Returns the category of a sound. Sounds in the same category mean the same thing to a player.
std::string KindOf(const std::string& sound) {
    // The first matching prefix wins, so the longer ones must precede "Hit": "HitRocket" becomes
    // "Blast", not "Wall hit".
    constexpr std::pair<const char*, const char*> Kinds[] = {
        {"Explosion", "Blast"},  {"HitRocket", "Blast"}, {"HitBody", "Own hit"}, {"HitArmour", "Own hit"},
        {"HitHead", "Own hit"},  {"Hit", "Wall hit"},    {"Death", "Death cry"}, {"Hurt", "Own cry"},
        {"Reload", "Reloading"}, {"Shell", "Reloading"}, {"Step", "Own step"},   {"Boot", "Step"}};
    for (const auto& [begin, kind] : Kinds) {
        if (sound.starts_with(begin)) {
            return kind;
        }
    }
    return IsGun(sound) ? "Shot" : sound;
}

float Decibels(float power) {
    // The floor keeps log10 away from zero; silence gives -120 dB.
    return 10 * std::log10(std::max(power, 1e-12f));
}

float PowerOf(const std::vector<float>& samples) {
    float sum = 0;
    for (const float sample : samples) {
        sum += sample * sample;
    }
    return sum / static_cast<float>(std::max<size_t>(samples.size(), 1));
}

// Samples of the two ears alternate, starting with the left, which is side 0. Side 1 of {a, b, c,
// d} is {b, d}.
std::vector<float> SideOf(const std::vector<float>& samples, size_t side) {
    std::vector<float> one;
    for (size_t i = side; i < samples.size(); i += 2) {
        one.push_back(samples[i]);
    }
    return one;
}

} // namespace

void Listener::BeginMatch(platform::AudioMixer& mixer, IsFriend isFriend) {
    _mixer = &mixer;
    _isFriend = std::move(isFriend);
    _frame = 0;
    // Far enough back that sounds at frame 0 don't count as played in fire.
    _lastShot = -FramesPerSecond;
}

void Listener::Frame(bool isLastHalfMinute) {
    // Times the match's own mixer alone, because the extra devices below exist just for this
    // analysis.
    const std::clock_t start = std::clock();
    const std::vector<float> samples = _mixer->Device()->Record(SamplesPerFrame);
    _mixingSeconds += static_cast<double>(std::clock() - start) / CLOCKS_PER_SEC;
    _mix.insert(_mix.end(), samples.begin(), samples.end());
    // Appends zeros, to which the loop below adds the voices. The peaks are taken from this sum,
    // not from the recorded mix.
    _moment.resize(_moment.size() + samples.size());
    std::vector<float> music(SamplesPerFrame);
    bool isCloseScore = false;
    for (auto& [id, sound] : _sounds) {
        // Marks every sound as over; those still among the active voices are unmarked below.
        sound.isOver = true;
    }
    uint32_t slot = 0;
    for (const platform::VoiceState& heard : _mixer->ActiveVoices()) {
        // The position in the list is the slot, so the number must also advance for voices that
        // are skipped.
        const platform::Voice voice{slot++, heard.generation};
        if (!heard.clip || !*heard.clip) {
            continue;
        }
        Sound& sound = _sounds[static_cast<uint64_t>(voice.slot) << 32 | voice.generation];
        sound.isOver = false;
        if (!sound.alone) {
            Begin(sound, voice, heard);
        }
        platform::VoiceState alone = heard;
        // Devices are reused, so the voice gets a number unique to its sound; an earlier sound on
        // the same device had a different one.
        alone.generation = sound.number;
        sound.alone->Play({&alone, 1});
        const std::vector<float> own = sound.alone->Record(SamplesPerFrame);
        sound.moment.insert(sound.moment.end(), own.begin(), own.end());
        for (size_t i = 0; i < own.size(); ++i) {
            _moment[_moment.size() - own.size() + i] += own[i];
        }
        if (sound.name.starts_with("GameMusic")) {
            std::ranges::transform(SideOf(own, 0), music, music.begin(), std::plus());
            // The part may be active at zero gain, so being listed isn't enough.
            isCloseScore |= sound.name == battle::MusicPartsController::Close && heard.gain > 0;
        }
    }
    std::vector<float>& piece = _music[isLastHalfMinute ? EMusic::Last : isCloseScore ? EMusic::Close : EMusic::Plain];
    piece.insert(piece.end(), music.begin(), music.end());
    ++_frame;
    if (_frame % static_cast<int>(content::MaskingAnalyser::MomentSeconds * FramesPerSecond) == 0) {
        EndMoment();
    }
}

void Listener::Begin(Sound& sound, platform::Voice voice, const platform::VoiceState& heard) {
    constexpr int FireFrames = FramesPerSecond / 2;
    if (_idle.empty()) {
        _idle.push_back(std::make_unique<platform::SoundDevice>(platform::SoundDevice::Kind::Memory, 1, _headphones));
    }
    sound.alone = std::move(_idle.back());
    _idle.pop_back();
    sound.number = ++_number;
    const std::string& clip = (*heard.clip)->name;
    // Drops trailing digits, so that variants share a name: "BootStone1" becomes "BootStone".
    sound.name = clip.substr(0, clip.find_last_not_of("0123456789") + 1);
    if (sound.name == "Crack") {
        _lastShot = _frame;
    }
    sound.isInFire = _frame - _lastShot < FireFrames;

    constexpr std::pair<float, Column> Reaches[] = {{2.5f, Own}, {6, To6}, {12, To12}, {24, To24}};
    // The limits are exclusive: 2.5 m falls into To6, and 24 m or more into Beyond.
    const auto reach = std::ranges::find_if(Reaches, [&](const auto& row) { return heard.from.length() < row.first; });
    sound.distance = reach == std::end(Reaches) ? Beyond : reach->second;

    sound.kind = KindOf(sound.name);
    const platform::SoundParameters* parameters = _mixer->Find(voice);
    if (sound.kind == "Step" && parameters && parameters->position) {
        sound.kind += _isFriend(*parameters->position) ? " of a teammate" : " of an enemy";
    }
    // The new sound is already in _sounds under its name, so the Hunt sound itself would make
    // IsHunting true.
    if (IsHunting() && sound.name != "Hunt") {
        sound.kind += ", during Hunt";
    }
}

bool Listener::IsHunting() const {
    return std::ranges::any_of(_sounds, [](const auto& entry) { return entry.second.name == "Hunt"; });
}

// The order matters: finished sounds stay in the map until their last samples have been judged,
// and only then go to End.
void Listener::EndMoment() {
    for (auto& [id, sound] : _sounds) {
        _masking.Add(id, sound.moment);
        if (IsGun(sound.name)) {
            const std::vector<float> left = SideOf(sound.moment, 0);
            const std::vector<float> right = SideOf(sound.moment, 1);
            std::ranges::transform(left, right, std::back_inserter(sound.all), std::plus());
        }
        sound.moment.clear();
    }
    for (const uint64_t id : _masking.EndMoment()) {
        // exchange returns the old flag, so OnHeard is raised once per sound, in the first moment
        // in which it is audible. The id is split back into slot and generation.
        if (!std::exchange(_sounds[id].isHeard, true)) {
            OnHeard({static_cast<uint32_t>(id >> 32), static_cast<uint32_t>(id)});
        }
    }
    _peaks.push_back(std::abs(*std::ranges::max_element(_moment, {}, [](float sample) { return std::abs(sample); })));
    _moment.clear();
    for (auto sound = _sounds.begin(); sound != _sounds.end();) {
        if (sound->second.isOver) {
            End(sound->second);
            sound = _sounds.erase(sound);
        } else {
            ++sound;
        }
    }
}

void Listener::End(Sound& sound) {
    _idle.push_back(std::move(sound.alone));
    std::array<Count, ColumnCount>& counts = _counts[sound.kind];
    // A sound counts in the column of its distance and, if it began in fire, a second time under
    // InFire.
    for (const Column column : {sound.distance, InFire}) {
        if (column != InFire || sound.isInFire) {
            ++counts[column].played;
            counts[column].heard += sound.isHeard;
        }
    }
    // Only sounds that pass IsGun fill `all`, so the power is 0 for others. The comparison relies
    // on the order of the Column values.
    if (sound.distance <= To12 && PowerOf(sound.all) > 0) {
        Shots& shots = _shots[sound.name];
        ++shots.count;
        shots.bass += content::EnergyShareBelow(120, sound.all);
        shots.crest += content::CrestFactorOf(sound.all);
    }
}

void Listener::EndMatch() {
    // Sounds still playing are counted as they stand; samples since the last full moment are not
    // judged.
    for (auto& [id, sound] : _sounds) {
        End(sound);
    }
    _sounds.clear();
    _masking.EndMoment();
    _moment.clear();
}

void Listener::Print() const {
    std::printf("%-28s %12s %12s %12s %12s %12s %12s\n", "Played, and share heard", "own", "to 6 m", "to 12 m",
                "to 24 m", "further", "while firing");
    for (const auto& [kind, counts] : _counts) {
        std::printf("%-28s", kind.c_str());
        for (const Count& count : counts) {
            if (count.played > 0) {
                std::printf(" %5d %4d %%", count.played, 100 * count.heard / count.played);
            } else {
                std::printf(" %12s", "-");
            }
        }
        std::printf("\n");
    }
    std::printf("\n%-28s %12s %12s\n", "Weapons and explosions", "below 120 Hz", "crest");
    for (const auto& [name, shots] : _shots) {
        const auto count = static_cast<float>(shots.count);
        std::printf("%-28s %10.0f %% %9.1f dB\n", name.c_str(), 100 * shots.bass / count, shots.crest / count);
    }
    const auto above = std::ranges::count_if(_peaks, [](float peak) { return peak > 1; });
    const auto loudness = [this](EMusic when) {
        const auto piece = _music.find(when);
        return piece == _music.end() ? "-" : core::Format("{0:F1} LUFS", content::LoudnessOf(piece->second));
    };
    std::printf("\nMusic: %s; with a close score: %s; in the last half minute: %s\n", loudness(EMusic::Plain).c_str(),
                loudness(EMusic::Close).c_str(), loudness(EMusic::Last).c_str());
    // Adds the ears as powers: two at -23 LUFS give about -20. Decibels expects a power, so an
    // amplitude needs the factor 2: a peak of 0.5 is about -6 dB. At least one moment must have
    // ended, because _peaks may not be empty here.
    std::printf("Whole mix: %.1f LUFS, peaks at %.1f dB, clipping %.2f %% of the time\n",
                Decibels(std::pow(10.0f, content::LoudnessOf(SideOf(_mix, 0)) / 10) +
                         std::pow(10.0f, content::LoudnessOf(SideOf(_mix, 1)) / 10)),
                2 * Decibels(*std::ranges::max_element(_peaks)),
                100 * static_cast<double>(above) / static_cast<double>(_peaks.size()));
    // The mix holds two samples per instant, one for each ear, so size / 2 / RecordRate is the
    // recorded time in seconds.
    std::printf("Mixing uses %.1f %% of a CPU core\n",
                100 * _mixingSeconds / (static_cast<double>(_mix.size()) / 2 / platform::SoundDevice::RecordRate));
}

void PrintFootsteps(platform::Headphones headphones) {
    struct SoundPosition {
        const char* name;
        core::Vector3 from;
        bool isBehindWall = false;
    };
    std::printf("%-28s %12s %12s %12s\n", "Footstep", "left ear", "right ear", "above 2 kHz");
    for (const SoundPosition& position : {SoundPosition{"6 m ahead", {0, 0, 6}},
                                          {"6 m to the right", {6, 0, 0}},
                                          {"6 m behind", {0, 0, -6}},
                                          {"15 m ahead", {0, 0, 15}},
                                          {"6 m ahead, behind a wall", {0, 0, 6}, true}}) {
        platform::AudioMixer mixer;
        mixer.SetHeadphones(headphones);
        mixer.Connect(platform::SoundDevice::Kind::Memory);
        mixer.SetListener({}, core::Quaternion::getIdentity());
        mixer.Play(platform::Clip::Find("BootStone1"),
                   {.position = position.from, .farthest = 30, .isBehindWall = position.isBehindWall});
        mixer.Advance(0);
        const std::vector<float> samples = mixer.Device()->Record(platform::SoundDevice::RecordRate / 2);
        const std::vector<float> left = SideOf(samples, 0);
        const std::vector<float> right = SideOf(samples, 1);
        // The last column is relative to the whole sound in the right ear: a tenth of the energy
        // above 2 kHz gives -10 dB.
        std::printf("%-28s %9.1f dB %9.1f dB %9.1f dB\n", position.name, Decibels(PowerOf(left)),
                    Decibels(PowerOf(right)), Decibels(1 - content::EnergyShareBelow(2000, right)));
    }
    std::printf("\n");
}

} // namespace app
