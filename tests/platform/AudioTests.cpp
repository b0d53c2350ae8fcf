#include "core/Errors.h"
#include "core/random/Random.h"
#include "platform/DriverLeaks.h"
#include "platform/audio/SoundSource.h"
#include "platform/host/Host.h"

#include <dlfcn.h>
#include <gtest/gtest.h>

#include <atomic>
#include <chrono>
#include <cmath>
#include <fstream>
#include <future>
#include <mutex>
#include <thread>

using namespace platform;

namespace {

std::shared_ptr<const Clip> Tone(float seconds) {
    Clip clip{.name = "Tone"};
    for (int i = 0; i < static_cast<int>(seconds * clip.rate); ++i) {
        clip.samples.push_back(static_cast<int16_t>(16000 * std::sin(i * 0.1)));
    }
    return std::make_shared<const Clip>(std::move(clip));
}

/// The mean volume in each ear.
struct Sides {
    float left = 0;
    float right = 0;

    float Both() const { return left + right; }
};

std::shared_ptr<const Clip> Noise(int channels = 1, int sign = 1) {
    Clip clip{.name = "Hiss", .channels = channels};
    core::Random random(1);
    for (int i = 0; i < clip.rate; ++i) {
        clip.samples.push_back(static_cast<int16_t>(sign * random.Next(-8000, 8000)));
    }
    return std::make_shared<const Clip>(std::move(clip));
}

/// A game whose sound output can be measured.
struct Room {
    explicit Room(Headphones headphones = Headphones::Automatic) {
        host.AudioMixer().SetHeadphones(headphones);
        host.AudioMixer().Connect(SoundDevice::Kind::Memory);
        host.Tree().Add("Listener").Add<AudioListener>(host.AudioMixer());
    }

    Sides Listen(double seconds) {
        constexpr double Frame = 1.0 / 50;
        Sides loudness;
        const int frames = static_cast<int>(std::lround(seconds / Frame));
        for (int i = 0; i < frames; ++i) {
            host.Advance(Frame);
            const auto samples = host.AudioMixer().Device()->Record(SoundDevice::RecordRate / 50);
            for (size_t s = 0; s < samples.size(); s += 2) {
                loudness.left += std::abs(samples[s]) / (samples.size() / 2) / frames;
                loudness.right += std::abs(samples[s + 1]) / (samples.size() / 2) / frames;
            }
        }
        return loudness;
    }
    /// Waits until the sound has settled after a change, and then measures it.
    Sides ListenThen(double seconds) {
        Listen(0.1);
        return Listen(seconds);
    }

    SoundSource& AddSource(const core::Vector3& position) {
        SceneObject& object = host.Tree().Add("Source");
        object.SetPosition(position);
        SoundSource& source = object.Add<SoundSource>(host.AudioMixer());
        source.clip = Tone(0.5f);
        source.parameters.loops = true;
        host.Advance(0);
        return source;
    }

    DriverLeaks ignored;
    Host host;
};

/// Advances in real time until the mixer has a device, or has lost it. Returns false if that takes too long.
bool AdvanceUntil(AudioMixer& mixer, bool hasDevice) {
    for (int frame = 0; frame < 1000 && hasDevice != (mixer.Device() != nullptr); ++frame) {
        mixer.Advance(0.1f);
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    return hasDevice == (mixer.Device() != nullptr);
}

std::mutex soundServer; // locked while it doesn't answer
std::atomic<int> closedDevices = 0;

template <class F>
F Next(const char* name) {
    return reinterpret_cast<F>(dlsym(RTLD_NEXT, name));
}

} // namespace

// These replace OpenAL's functions, to simulate a sound server that doesn't answer.
extern "C" void* alcOpenDevice(const char* name) {
    const std::lock_guard answer(soundServer);
    return Next<void* (*)(const char*)>("alcOpenDevice")(name);
}
extern "C" char alcCloseDevice(void* device) {
    const std::lock_guard answer(soundServer);
    const char isClosed = Next<char (*)(void*)>("alcCloseDevice")(device);
    ++closedDevices;
    closedDevices.notify_all();
    return isClosed;
}
extern "C" char alcResetDeviceSOFT(void* device, const int* attributes) {
    const std::lock_guard answer(soundServer);
    return Next<char (*)(void*, const int*)>("alcResetDeviceSOFT")(device, attributes);
}

TEST(Audio, PansSoundsByPositionAndFadesThemWithDistance) {
    Room room;
    SoundSource& source = room.AddSource({5, 0, 0});
    source.Play();
    const Sides right = room.ListenThen(0.2);
    EXPECT_GT(right.right, 2 * right.left);

    source.Object().SetPosition({-5, 0, 0});
    const Sides left = room.ListenThen(0.2);
    EXPECT_GT(left.left, 2 * left.right);

    source.Object().SetPosition({-10, 0, 0});
    const Sides far = room.ListenThen(0.2);
    EXPECT_GT(left.Both(), 1.8f * far.Both());
    EXPECT_GT(far.Both(), 0.001f);

    source.Object().SetPosition({-21, 0, 0});
    EXPECT_LT(room.ListenThen(0.2).Both(), 1e-4f);
    source.isEverywhere = true;
    const Sides everywhere = room.ListenThen(0.2);
    EXPECT_NEAR(everywhere.left, everywhere.right, 0.01f * everywhere.left);
    EXPECT_GT(everywhere.left, left.left);

    room.host.SetHidden(true);
    EXPECT_LT(room.ListenThen(0.2).Both(), 1e-4f);
    room.host.SetHidden(false);
    EXPECT_GT(room.ListenThen(0.2).Both(), 0.01f);

    room.host.Clock().isPaused = source.parameters.pausesWithGame = true;
    EXPECT_LT(room.ListenThen(0.2).Both(), 1e-4f);
}

TEST(Audio, MufflesDistantSoundsAndThoseBehindTheListenerOrAWall) {
    Room room;
    SoundSource& source = room.AddSource({0, 0, 5});
    source.parameters.farthest = 1e6f; // so that the distance doesn't change the volume
    source.parameters.nearest = 1e5f;
    source.clip = Noise();
    source.Play();
    const float ahead = room.ListenThen(0.2).Both();
    const auto from = [&](const core::Vector3& position, bool isBehindWall) {
        source.Object().SetPosition(position);
        source.parameters.isBehindWall = isBehindWall;
        return room.ListenThen(0.2).Both() / ahead;
    };
    EXPECT_LT(from({0, 0, 5}, true), 0.8f);
    EXPECT_LT(from({0, 0, 60}, false), 0.8f);
    const float behind = from({0, 0, -5}, false);
    EXPECT_LT(behind, 0.6f);
    EXPECT_LT(from({0, 0, -5}, true), 0.9f * behind);
}

TEST(Audio, BlendsLeftAndRightForHeadphonesWithoutChangingMusic) {
    Room room;
    SoundSource& source = room.AddSource({5, 0, 0});
    source.Play();
    const Sides apart = room.ListenThen(0.2);
    room.host.AudioMixer().SetHeadphones(Headphones::On);
    const Sides together = room.ListenThen(0.2);
    EXPECT_GT(apart.left, 0.1f * apart.right) << "even without headphones, the far ear hears a little";
    EXPECT_LT(apart.left, 0.25f * apart.right);
    EXPECT_GT(together.left, 0.35f * together.right);
    EXPECT_LT(together.left, 0.8f * together.right);
    source.Stop();

    const auto hear = [&] {
        const Voice music = room.host.AudioMixer().Play(Noise(2), {.loops = true});
        const Sides loudness = room.ListenThen(1);
        room.host.AudioMixer().Stop(music);
        room.Listen(0.1);
        return loudness.Both();
    };
    const float coloured = hear();
    room.host.AudioMixer().SetHeadphones(Headphones::Off);
    EXPECT_NEAR(hear(), coloured, 0.02f * coloured);
}

TEST(Audio, KeepsSoundsInSyncIfTheyStartTogether) {
    Room room;
    room.Listen(0.1);
    room.host.AudioMixer().Play(Noise(), {.loops = true});
    room.host.AudioMixer().Play(Noise(1, -1), {.loops = true});
    EXPECT_LT(room.Listen(3).Both(), 1e-4f) << "the clips are the inverse of each other, so they cancel out";
}

TEST(Audio, ContinuesSoundsInTimeOnTheNextDevice) {
    Room room;
    Clip beat = *Tone(0.5f);
    beat.samples.resize(beat.rate); // the second half is silent
    room.host.AudioMixer().Play(std::make_shared<const Clip>(beat), {.loops = true});
    room.host.AudioMixer().Play(Tone(1.5f)); // ends just before the device is replaced
    room.Listen(1.6);
    room.host.AudioMixer().Connect(SoundDevice::Kind::Memory);
    EXPECT_LT(room.Listen(0.3).Both(), 1e-3f);
    EXPECT_GT(room.ListenThen(0.4).Both(), 0.01f) << "the loop begins again after 2 seconds";
}

TEST(Audio, OpensAnotherDeviceWhenTheOutputDisappears) {
    const DriverLeaks ignored;
    AudioMixer mixer;
    mixer.Connect();
    ASSERT_TRUE(mixer.Device()) << "ALSOFT_DRIVERS=null provides a device on machines without sound";
    std::this_thread::sleep_for(std::chrono::milliseconds(1500)); // a younger device may be silent for other reasons
    for (int frame = 0; frame < 5; ++frame) {
        mixer.Advance(1);
    }
    ASSERT_TRUE(mixer.Device()) << "frames can pass faster than real time";
    mixer.Device()->SetPaused(true); // stops the device's clock, like a restart of the sound server
    EXPECT_TRUE(AdvanceUntil(mixer, false));
    EXPECT_TRUE(AdvanceUntil(mixer, true));
}

TEST(Audio, RespondsWhileTheSoundServerIsFrozen) {
    const DriverLeaks ignored;
    const auto returns = [](const std::function<void()>& call) {
        std::unique_lock frozen(soundServer);
        const std::future<void> called = std::async(std::launch::async, call);
        const bool hasReturned = called.wait_for(std::chrono::seconds(10)) == std::future_status::ready;
        frozen.unlock();
        return hasReturned;
    };
    auto mixer = std::make_unique<AudioMixer>();
    EXPECT_TRUE(returns([&] { mixer->Connect(); }));
    EXPECT_TRUE(AdvanceUntil(*mixer, true));
    EXPECT_TRUE(returns([&] { mixer->SetHeadphones(Headphones::On); }));
    EXPECT_TRUE(AdvanceUntil(*mixer, true));
    const int closedBefore = closedDevices;
    EXPECT_TRUE(returns([&] { mixer.reset(); }));
    closedDevices.wait(closedBefore);
}

TEST(Audio, MultipliesTheVolumesOfASourceAndItsGroup) {
    Room room;
    const auto group = std::make_shared<SoundGroup>();
    SoundSource& source = room.AddSource({0, 0, 1});
    source.parameters.group = group;
    source.Play();
    const float full = room.ListenThen(0.2).Both();

    group->decibels = -6.02f;
    EXPECT_NEAR(room.ListenThen(0.2).Both(), full / 2, 0.03f * full);
    source.FadeTo(0.5f, 0.2f);
    room.Listen(0.2);
    EXPECT_NEAR(room.ListenThen(0.2).Both(), full / 4, 0.03f * full);
    group->decibels = SoundGroup::Silence;
    EXPECT_LT(room.ListenThen(0.2).Both(), 1e-4f);

    group->decibels = 0;
    source.FadeTo(0, 0.1f, true);
    room.Listen(0.2);
    EXPECT_FALSE(source.IsPlaying());
}

TEST(Audio, EndsSoundsOnTimeWithAndWithoutADevice) {
    for (const bool isHeard : {false, true}) {
        SCOPED_TRACE(isHeard);
        const DriverLeaks ignored;
        AudioMixer mixer;
        if (isHeard) {
            mixer.Connect(SoundDevice::Kind::Memory);
        }
        const Voice once = mixer.Play(Tone(0.5f));
        const Voice fast = mixer.Play(Tone(0.5f), {.pitch = 2});
        const Voice endless = mixer.Play(Tone(0.5f), {.loops = true});
        const Voice lowest = mixer.Play(Tone(0.05f), {.pitch = 0});
        mixer.Advance(0.3f);
        EXPECT_TRUE(mixer.IsPlaying(once));
        EXPECT_FALSE(mixer.IsPlaying(fast));
        mixer.Advance(0.3f);
        EXPECT_FALSE(mixer.IsPlaying(once));
        mixer.Advance(10);
        EXPECT_FALSE(mixer.IsPlaying(lowest)) << "even a sound with the lowest pitch ends";
        EXPECT_TRUE(mixer.IsPlaying(endless));
        mixer.Stop(endless);
        EXPECT_FALSE(mixer.IsPlaying(endless));
    }
}

TEST(Audio, IgnoresRequestsToStopASoundThatHasBeenReplaced) {
    AudioMixer mixer;
    const Voice first = mixer.Play(Tone(0.1f));
    mixer.Advance(1);
    std::vector<Voice> loops;
    for (size_t i = 0; i + 1 < AudioMixer::VoiceCount; ++i) {
        loops.push_back(mixer.Play(Tone(0.1f), {.loops = true}));
    }
    const Voice shot = mixer.Play(Tone(1));
    const Voice next = mixer.Play(Tone(1));
    mixer.Stop(first);
    mixer.Stop(shot);
    EXPECT_FALSE(mixer.Find(shot)) << "the next one-shot sound has replaced it";
    EXPECT_TRUE(mixer.IsPlaying(next));
    for (const Voice& loop : loops) {
        EXPECT_TRUE(mixer.IsPlaying(loop));
    }

    mixer.Play(Tone(1), {.loops = true});
    EXPECT_FALSE(mixer.IsPlaying(mixer.Play(Tone(1)))) << "loops are never replaced";
    mixer.StopAll();
    EXPECT_FALSE(mixer.IsPlaying(loops.front()));
    EXPECT_FALSE(mixer.IsPlaying({}));
}

TEST(Audio, StopsASourceWhenItsObjectIsDeactivated) {
    Room room;
    SoundSource& source = room.AddSource({0, 0, 1});
    source.Play();
    source.PlayOnce(Tone(5));
    EXPECT_GT(room.ListenThen(0.1).Both(), 0.01f);
    source.Object().SetActive(false);
    EXPECT_FALSE(source.IsPlaying());
    EXPECT_LT(room.ListenThen(0.1).Both(), 1e-4f);
}

TEST(Audio, ReadsWaveFilesAndRejectsIncompleteOnes) {
    const auto sound = Clip::Find("Rifle1");
    ASSERT_TRUE(sound);
    EXPECT_GT(sound->Seconds(), 0.3f);
    Room room;
    room.host.AudioMixer().Play(sound);
    EXPECT_GT(room.Listen(0.2).Both(), 1e-3f);
    EXPECT_EQ(Clip::Find("Rifle1"), sound);
    EXPECT_FALSE(Clip::Find("No such sound"));

    std::string bytes;
    const std::string path = testing::TempDir() + "fracas-broken.wav";
    std::ifstream file(Clip::PathOf("Rifle1"), std::ios::binary);
    bytes.resize(200);
    file.read(bytes.data(), 200);
    for (const size_t length : {0, 10, 30, 43, 44, 200}) {
        std::ofstream(path, std::ios::binary) << bytes.substr(0, length);
        EXPECT_THROW(Clip::Read(path), core::Error) << length;
    }
}

TEST(Audio, AvoidsClippingWhenManyLoudSoundsPlay) {
    Room room;
    for (int i = 0; i < 10; ++i) {
        room.host.AudioMixer().Play(Tone(1));
    }
    room.Listen(0.3);
    float peak = 0;
    for (const float sample : room.host.AudioMixer().Device()->Record(4000)) {
        peak = std::max(peak, std::abs(sample));
    }
    EXPECT_GT(peak, 0.5f);
    EXPECT_LE(peak, 1.01f);
}
