/*
 * Runs the sound, music and ducking controllers on the mixer of a host and checks the parameters
 * that its sounds end up with. Studio connects the controllers through shared settings, groups and
 * a memory store; the tests start sounds, let time go by with Pass and read the results through
 * Playing or a returned voice. A fade must be given more time than it lasts before its final
 * volume can be compared exactly. Playing goes by the order in which sounds start, so an
 * additional sound near the beginning of a test shifts the numbers used after it.
 */
#include "platform/host/Host.h"
#include "shell/audio/SoundControllers.h"
#include "storage/DataServices.h"

#include <gtest/gtest.h>

#include <set>

namespace shell {

namespace {

using game::SoundId;

AudioSettings SomeSounds() {
    AudioSettings settings;
    // The test for dropped sounds depends on this size: one looping and two short sounds fill the
    // pool, and the fourth is refused.
    settings.Pool3D.BufferSize = 3;
    // Entries with the same id are variants of one sound. The fraction in 12.7 shows that the
    // reported distance is cut to 12 rather than rounded to 13.
    settings.SoundEntries = {{SoundId("Step"), {{"StepStone1", 0.5f}, 12.7f}},
                             {SoundId("Step"), {{"StepStone2", 0.5f}, 12.7f}},
                             {SoundId("Step"), {{"StepStone3", 0.5f}, 12.7f}},
                             {SoundId("Theme"), {{"GameMusic", 0.8f}}},
                             {SoundId("Choir"), {{"LobbyMusic", 0.4f}}}};
    // Both entries are for the same kind on purpose: the later one, Back, has to win.
    settings.UiSounds = {{EUiAudioClipKind::Close, {{"Click"}}}, {EUiAudioClipKind::Close, {{"Back"}}}};
    return settings;
}

/// The audio layer without a sound device.
struct Studio {
    Studio() {
        volumes.InitializeContainer();
        sounds.OnDebugSoundPlay.Subscribe(_subscriptions,
                                          [this](const DebugSoundData& sound) { played.push_back(sound); });
    }

    // Moves time in steps of 0.05 seconds until at least the requested time has been counted, so
    // it can overshoot by up to about one step. Small steps let fades go through intermediate
    // volumes.
    void Pass(float seconds) {
        for (float passed = 0; passed < seconds; passed += 0.05f) {
            host.Advance(0.05f);
        }
    }
    /// Returns the parameters of a sound, or null if it has ended. Sounds are numbered from 0, in the order in which
    /// they started.
    const platform::SoundParameters* Playing(uint32_t place) { return host.AudioMixer().Find({place, 1}); }

    // The order of the members matters. The controllers take references to members declared above
    // them, and moving one further up would hand it objects that aren't constructed yet.
    platform::Host host;
    AudioSettings settings = SomeSounds();
    AudioGroups groups;
    SoundDatabase database{settings};
    storage::MemoryDataService store;
    DefaultAudioSettingsController volumes{settings, groups, store, host.AudioMixer()};
    DefaultSoundController controller{host.AudioMixer(), settings, groups, database, volumes};
    ISoundController& sounds = controller;
    DefaultMusicController music{host.AudioMixer(), settings, groups, database, host.Scheduler()};
    AudioDucking ducking{sounds, music};
    std::vector<DebugSoundData> played;

private:
    // Declared last and therefore destroyed first, so that the handler is gone before the list it
    // writes to.
    core::Lifetime _subscriptions;
};

} // namespace

TEST(AudioLayer, PlaysRandomVariantsWithTheirOwnMaximumDistance) {
    Studio studio;
    std::set<std::string> variants;
    for (int i = 0; i < 50; ++i) {
        // The requested distance of 99 must have no effect, because the entry configures its own.
        studio.sounds.Play(SoundId("Step"), {.Position = core::Vector3(1, 0, 0), .MaxDistance = 99});
        // Frees the slot. Otherwise the pool of three would be full after three rounds and later
        // sounds would be dropped.
        studio.host.AudioMixer().StopAll();
        EXPECT_EQ(studio.played.back().MaxDistance, 12);
        variants.insert(studio.played.back().ClipName);
    }
    // If all three variants are equally likely, the chance that 50 draws miss one is about 5 in a
    // billion.
    EXPECT_EQ(variants.size(), 3);
    studio.sounds.Play(SoundId("Step"), {.Position = core::Vector3(), .DistanceMultiplier = 0.5f});
    // Half of 12.7 is 6.35, which is cut to 6.
    EXPECT_EQ(studio.played.back().MaxDistance, 6) << "quiet steps can't be heard from as far away";

    studio.sounds.Play(AudioClipEntry{"Click"}, {.Position = core::Vector3(), .DistanceMultiplier = 0.33f});
    EXPECT_EQ(studio.played.back().MaxDistance, 6);
    // This clip configures no distance, so here the requested one is used: 7.9 becomes 7, not 8.
    studio.sounds.Play(AudioClipEntry{"Click"}, {.Position = core::Vector3(), .MaxDistance = 7.9f});
    EXPECT_EQ(studio.played.back().MaxDistance, 7);
    // Generation 0 means that no sound was started, here because the id is unknown.
    EXPECT_EQ(studio.sounds.Play(SoundId("Nothing")).generation, 0);
}

TEST(AudioLayer, DropsSoundsWhenAllSlotsAreInUse) {
    Studio studio;
    const auto play = [&](bool loops) {
        return studio.sounds.Play(AudioClipEntry{"Tick"}, {.Position = core::Vector3(), .Loop = loops});
    };
    const platform::Voice loop = play(true);
    play(false);
    play(false);
    EXPECT_EQ(play(false).generation, 0);
    EXPECT_NE(studio.sounds.Play(AudioClipEntry{"Tick"}).generation, 0)
        << "sounds without a position have slots of their own";
    // After a second the two short sounds have ended and given back their slots, while the loop
    // keeps its own. That is why the next sound can start again.
    studio.Pass(1);
    EXPECT_TRUE(studio.host.AudioMixer().IsPlaying(loop));
    EXPECT_NE(play(false).generation, 0);
    studio.sounds.StopAll();
    EXPECT_FALSE(studio.host.AudioMixer().IsPlaying(loop));
}

TEST(AudioLayer, ConvertsThePlayersVolumesToDecibels) {
    Studio studio;
    EXPECT_NEAR(studio.groups.Sound->decibels, 0, 0.01f);
    studio.volumes.SetMusicVolume(0.8f);
    // Copied while the music volume is 0.8. The check wants this level to be exactly the one that
    // the music group has at 0.6.
    const float environment = studio.groups.Environment->decibels;
    studio.volumes.SetMusicVolume(0.6f);
    EXPECT_EQ(studio.groups.Music->decibels, environment);

    // Holds the level of the previous, higher volume. It starts at 0 decibels, the level of full
    // volume, so the first pass may equal it but not exceed it. Each drop must stay below 41
    // decibels, even the last one from 0.05 to 0, which means that silence needs a finite level as
    // well.
    float louder = 0;
    // The sound must get steadily quieter, without large steps.
    for (const float volume : {1.0f, 0.75f, 0.5f, 0.25f, 0.1f, 0.05f, 0.0f}) {
        studio.volumes.SetSoundVolume(volume);
        EXPECT_LE(studio.groups.Sound->decibels, louder) << volume;
        EXPECT_GT(studio.groups.Sound->decibels, louder - 41) << volume;
        louder = studio.groups.Sound->decibels;
    }
    // The level in decibels is finite, yet the gain at volume 0 has to be exactly 0.
    EXPECT_EQ(studio.groups.Sound->Gain(), 0);

    // Marks the limit of what counts as silent: at 0.01 a sound isn't even started, slightly above
    // it is.
    studio.volumes.SetSoundVolume(0.01f);
    EXPECT_EQ(studio.sounds.Play(AudioClipEntry{"Tick"}).generation, 0);
    studio.volumes.SetSoundVolume(0.011f);
    EXPECT_NE(studio.sounds.Play(AudioClipEntry{"Tick"}).generation, 0);
}

TEST(AudioLayer, RestoresSavedVolumes) {
    Studio studio;
    // Imitates a restart with a second controller that reads the same store. It knows nothing of
    // the changes made in studio.volumes until those have been saved, so the first call still
    // returns the defaults 1.0, 0.6 and Automatic.
    const auto atNextStart = [&] {
        DefaultAudioSettingsController volumes(studio.settings, studio.groups, studio.store, studio.host.AudioMixer());
        volumes.InitializeContainer();
        return std::tuple(volumes.SoundVolume(), volumes.MusicVolume(), volumes.Headphones());
    };
    using enum platform::Headphones;
    studio.volumes.SetSoundVolume(0.4f);
    studio.volumes.SetMusicVolume(0);
    studio.volumes.SetHeadphones(On);
    EXPECT_EQ(atNextStart(), std::tuple(1.0f, 0.6f, Automatic));
    studio.volumes.Save();
    EXPECT_EQ(atNextStart(), std::tuple(0.4f, 0.0f, On));
    // Both values are damaged behind the controller's back: a volume far above 1 has to come back
    // as 1.0, and a number without a matching headphone setting as Automatic. The saved music
    // volume of 0 must survive next to them.
    studio.store.SetFloat("Settings.SoundVolume", 1e9f);
    studio.store.SetInt("Settings.Headphones", 77);
    EXPECT_EQ(atNextStart(), std::tuple(1.0f, 0.0f, Automatic)) << "damaged values must not make the game too loud";
}

TEST(AudioLayer, FadesAllMusicAndRestoresTheVolumes) {
    Studio studio;
    studio.music.PlayMusic(SoundId("Theme"), true);
    studio.music.PlayMusic(SoundId("Choir"), true);
    // An unknown id starts nothing, so the theme stays number 0 and the choir number 1.
    studio.music.PlayMusic(SoundId("Nothing"), true);
    studio.music.Fade(0, 1);
    studio.Pass(0.5f);
    // Halfway through the fade the theme has gone from 0.8 to 0.4. The tolerance covers one time
    // step, which changes the volume by 0.04.
    EXPECT_NEAR(studio.Playing(0)->volume, 0.4f, 0.05f);
    studio.Pass(0.6f);
    EXPECT_EQ(studio.Playing(1)->volume, 0);
    // Replaced at once by the next call. If the slow fade continued, the theme would still be far
    // below 0.8 after 1.1 seconds.
    studio.music.Fade(1, 9);
    studio.music.FadeBack(1);
    studio.Pass(1.1f);
    EXPECT_FLOAT_EQ(studio.Playing(0)->volume, 0.8f);
    EXPECT_FLOAT_EQ(studio.Playing(1)->volume, 0.4f);
    studio.music.StopMusic();
    EXPECT_FALSE(studio.Playing(0) || studio.Playing(1));
}

TEST(AudioLayer, FadesIndividualPiecesEvenWhileAllMusicIsLowered) {
    Studio studio;
    studio.music.PlayMusic(SoundId("Theme"), true);
    studio.music.PlayMusic(SoundId("Choir"), true, 0);
    // Each step builds on the state left by those before it, so their order matters. Fade sets the
    // volume itself instead of multiplying: lowering to 0.2 gives the theme 0.2, not 0.8 times
    // 0.2. The choir's own part is applied on top, so it stays silent at part 0, reaches 0.2 at
    // part 1 while all music is lowered, and returns to its configured 0.4 afterwards.
    struct Step {
        const char* what;
        std::function<void()> action;
        float theme;
        float choir;
    };
    for (const Step& step :
         {Step{"the choir is silent at first", [] {}, 0.8f, 0},
          Step{"all music is lowered", [&] { studio.music.Fade(0.2f, 0.5f); }, 0.2f, 0},
          Step{"the choir fades in", [&] { studio.music.SetPart(SoundId("Choir"), 1, 0.5f); }, 0.2f, 0.2f},
          Step{"the volume is restored", [&] { studio.music.FadeBack(0.5f); }, 0.8f, 0.4f},
          Step{"the choir fades out", [&] { studio.music.SetPart(SoundId("Choir"), 0, 0.5f); }, 0.8f, 0}}) {
        SCOPED_TRACE(step.what);
        step.action();
        // A little longer than the fades of 0.5 seconds, so that they have reached their exact
        // targets.
        studio.Pass(0.6f);
        EXPECT_FLOAT_EQ(studio.Playing(0)->volume, step.theme);
        EXPECT_FLOAT_EQ(studio.Playing(1)->volume, step.choir);
    }
}

TEST(AudioLayer, LowersAllOtherSoundsDuringAnAbility) {
    Studio studio;
    // Uses the same ducking object as the studio, which connects its fades to the studio's sounds
    // and music.
    SoundPlayerWithFade player(studio.host.AudioMixer(), studio.settings, studio.groups, studio.host.Scheduler(),
                               studio.ducking);
    studio.music.PlayMusic(SoundId("Theme"), true);
    player.FadeSoundAndMusic(0.2f, 0.2f, 0.5f);
    player.PlayWithFade({"Hunt", 0.9f}, true, true, 1);
    studio.Pass(1.1f);
    EXPECT_FLOAT_EQ(studio.Playing(0)->volume, 0.2f);
    // The ability's own sound reaches its full 0.9, although everything else has been lowered to
    // 0.2.
    EXPECT_FLOAT_EQ(studio.Playing(1)->volume, 0.9f);
    EXPECT_TRUE(studio.Playing(1)->pausesWithGame) << "the sound is silent while the game is paused";
    studio.sounds.Play(AudioClipEntry{"Tick"});
    // Lowering also applies to sounds that start later. The theme is number 0, the ability's sound
    // 1 and this one 2.
    EXPECT_FLOAT_EQ(studio.Playing(2)->volume, 0.2f);

    player.StopWithFade(true, 0.5f);
    player.GetBackSoundAndMusic();
    studio.Pass(1.1f);
    EXPECT_FALSE(studio.Playing(1));
    EXPECT_FLOAT_EQ(studio.Playing(0)->volume, 0.8f);
}

TEST(AudioLayer, UsesTheLowestVolumeOfAllDuckingCauses) {
    Studio studio;
    studio.music.PlayMusic(SoundId("Theme"), true);
    // Sounds and music take the lowest value among the active causes, each on its own. With the
    // ability at 0.2 and 0.3 and near death at 0.6 and 0.2, the result is 0.2 for both. When near
    // death ends, music goes back to the ability's 0.3, and raising the same cause again changes
    // nothing. Once no cause is left, sounds return to 1 and the theme to its configured 0.8.
    struct Step {
        const char* what;
        std::function<void()> action;
        float sounds;
        float music;
    };
    using enum EDuckingCause;
    for (const Step& step :
         {Step{"an ability starts", [&] { studio.ducking.Lower(Ability, 0.2f, 0.3f, 0.5f); }, 0.2f, 0.3f},
          Step{"the player is nearly dead", [&] { studio.ducking.Lower(NearDeath, 0.6f, 0.2f, 0.5f); }, 0.2f, 0.2f},
          Step{"the player recovers", [&] { studio.ducking.Raise(NearDeath, 0.5f); }, 0.2f, 0.3f},
          Step{"recovering again changes nothing", [&] { studio.ducking.Raise(NearDeath, 0.5f); }, 0.2f, 0.3f},
          Step{"the match ends", [&] { studio.ducking.Lower(MatchEnd, 1, 0, 0.5f); }, 0.2f, 0},
          Step{"the ability ends", [&] { studio.ducking.Raise(Ability, 0.5f); }, 1, 0},
          Step{"the results appear", [&] { studio.ducking.Raise(MatchEnd, 0.5f); }, 1, 0.8f}}) {
        SCOPED_TRACE(step.what);
        step.action();
        studio.Pass(0.6f);
        // A new sound in each step shows the current level for sounds. It has no position, because
        // positioned sounds vary in volume and couldn't be compared exactly.
        const platform::Voice voice = studio.sounds.Play(AudioClipEntry{"Tick"});
        EXPECT_FLOAT_EQ(studio.host.AudioMixer().Find(voice)->volume, step.sounds);
        EXPECT_FLOAT_EQ(studio.Playing(0)->volume, step.music);
        studio.Pass(0.5f);
    }
}

TEST(AudioLayer, VariesPitchAndVolumeOfRepeatedSounds) {
    Studio studio;
    std::set<float> pitches;
    std::set<float> volumes;
    for (int i = 0; i < 20; ++i) {
        const platform::Voice voice = studio.sounds.Play(AudioClipEntry{"Tick"}, {.Position = core::Vector3()});
        const platform::SoundParameters& parameters = *studio.host.AudioMixer().Find(voice);
        pitches.insert(parameters.pitch);
        volumes.insert(parameters.volume);
        // Without this the three slots for positioned sounds would fill up. The next voice would
        // then be invalid, and the lookup above dereferences its result unchecked.
        studio.host.AudioMixer().StopAll();
    }
    EXPECT_GT(pitches.size(), 10);
    EXPECT_GT(volumes.size(), 10);
    // The sets are sorted, so the first element is the lowest value and the last one the highest.
    // Volumes may rise above 1, but must stay below 1.2.
    EXPECT_GE(*pitches.begin(), 0.96f);
    EXPECT_LE(*pitches.rbegin(), 1.04f);
    EXPECT_GT(*volumes.begin(), 0.83f);
    EXPECT_LT(*volumes.rbegin(), 1.2f);
}

TEST(AudioLayer, PlaysTheLastClipConfiguredForAUiSound) {
    Studio studio;
    UiSoundController ui(studio.sounds, studio.settings);
    // SomeSounds configures clips for Close only. The other two kinds must stay silent without an
    // error.
    for (const auto kind : {EUiAudioClipKind::Close, EUiAudioClipKind::NoSound, EUiAudioClipKind::NewRank}) {
        ui.Play(kind);
    }
    // Stops the test here on a wrong count, as reading the first element of an empty list would be
    // undefined.
    ASSERT_EQ(studio.played.size(), 1);
    EXPECT_EQ(studio.played[0].ClipName, "Back");
}

} // namespace shell
