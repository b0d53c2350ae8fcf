/*
 * Synthesises the game's sounds from their recipes and measures the samples, so that a changed
 * recipe can't silently spoil loudness, character or variety. The tests fetch samples through a
 * shared cache, turn them into spectrograms where needed, and compare them with fixed limits or
 * with each other. Because those verdicts depend on the measuring functions, a separate test feeds
 * these with pure tones whose results are known. The last test checks which simultaneous sounds
 * the masking analysis still reports as audible.
 */
#include "content/sounds/MaskingAnalyser.h"
#include "content/sounds/Synthesis.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>
#include <numbers>

using namespace content;

namespace {

// The name must match a recipe exactly, because the search result is dereferenced directly.
const Recipe& RecipeOf(std::string_view name) {
    return *std::ranges::find(Recipes(), name, &Recipe::name);
}

/// Returns the samples of one variant. They are synthesised only once for all tests.
const std::vector<float>& SamplesOf(const Recipe& recipe, int variant) {
    // References handed out earlier stay valid while entries are added, because a std::map doesn't
    // move its elements. The key holds only a view of the name, so recipe names must live as long
    // as this map.
    static std::map<std::pair<std::string_view, int>, std::vector<float>> made;
    std::vector<float>& samples = made[{recipe.name, variant}];
    // An empty vector means that the entry was just created by the lookup above.
    if (samples.empty()) {
        samples = Synthesize(recipe, variant);
    }
    return samples;
}

// Makes a sine wave that starts at zero and whose peak is gain. Its length is cut to whole
// samples.
std::vector<float> Tone(float hertz, float gain, float seconds = 0.3f) {
    std::vector<float> samples(static_cast<size_t>(seconds * SampleRate));
    for (size_t i = 0; i < samples.size(); ++i) {
        samples[i] = gain * std::sin(2 * std::numbers::pi_v<float> * hertz * static_cast<float>(i) / SampleRate);
    }
    return samples;
}

} // namespace

TEST(Sounds, HaveTheIntendedLoudnessWithoutClippingOrClicks) {
    for (const Recipe& recipe : Recipes()) {
        // Variants count from 1, and a recipe that doesn't vary has just that one.
        for (int variant = 1; variant <= (recipe.varies ? VariantCount : 1); ++variant) {
            SCOPED_TRACE(std::string(recipe.name) + std::to_string(variant));
            const std::vector<float>& samples = SamplesOf(recipe, variant);
            ASSERT_FALSE(samples.empty());
            EXPECT_NEAR(Loudness(samples), recipe.loudness, 1);
            // The projection finds the sample furthest from zero but returns it with its sign,
            // hence the outer abs. A sample of -0.95 is found and fails.
            EXPECT_LT(std::abs(*std::ranges::max_element(samples, {}, [](float s) { return std::abs(s); })), 0.9f);

            // A loop's last sample is followed by its first, so the jump between them is what
            // could click. Other sounds begin and end in silence, so both ends must be near zero.
            // A loop from 0.3 to 0.25 passes with a jump of 0.05, though neither end would do for
            // a single sound.
            const float seam = recipe.loopSeconds > 0 ? std::abs(samples.front() - samples.back())
                                                      : std::max(std::abs(samples.front()), std::abs(samples.back()));
            EXPECT_LT(seam, recipe.loopSeconds > 0 ? 0.1f : 0.01f);
        }
    }
}

TEST(Sounds, MeetTheirAcousticTargets) {
    // Switches off a maximum, as no measurement comes near it. Minimums are switched off by 0.
    constexpr float Any = 1e9f;
    struct Target {
        const char* sound;
        float shortest = 0;  // minimum milliseconds until the sound stays 10 decibels below its loudest moment
        float highest = Any; // maximum frequency around which the sound's power is centred, in hertz
        float lost = Any;    // maximum decibels lost on small speakers
        float loudest = Any; // maximum loudness in LUFS
        float bass = 0;      // minimum share of power below 120 hertz
        float crest = 0;     // minimum height of the peak above the average of the loudest moment, in decibels
        const char* reason;
    };
    constexpr float Bass = 0.25f;
    constexpr float Crest = 10;
    // The numbers follow the order of the fields in Target. The row for BootStone, for example,
    // limits just the loss on small speakers, to 6 decibels, while a Bass entry demands that a
    // quarter of the power lies below 120 hertz.
    constexpr Target Targets[] = {
        {"Pistol", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"HeavyPistol", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"Rifle", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"SubmachineGun", 70, 1700, 9, Any, Bass, Crest, "light, because it fires ten shots per second"},
        {"MachineGun", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"Shotgun", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"SniperRifle", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"RocketLauncher", 110, 1200, 9, Any, Bass, Crest, "shots need body and bass"},
        {"Explosion", 250, Any, Any, Any, Bass, Crest, "explosions need length and bass"},
        {"HitRocket", 190, Any, Any, Any, Bass, Crest, "explosions need length and bass"},
        {"BootStone", 0, Any, 6, Any, 0, 0, "steps must be audible even on a phone"},
        {"BootMetal", 0, Any, 6, Any, 0, 0, "steps must be audible even on a phone"},
        {"BootWood", 0, Any, 6, Any, 0, 0, "steps must be audible even on a phone"},
        {"Hunt", 0, Any, Any, -30, 0, 0, "players must hear steps while they use Hunt"},
        // At the default volume, the game plays ambience another 14 decibels quieter.
        {"Harbour", 0, Any, Any, -23.5f, 0, 0, "ambience must not cover other sounds"},
        {"Hall", 0, Any, Any, -23.5f, 0, 0, "ambience must not cover other sounds"},
        {"Wind", 0, Any, Any, -23.5f, 0, 0, "ambience must not cover other sounds"},
    };
    for (const Target& target : Targets) {
        const Recipe& recipe = RecipeOf(target.sound);
        for (int variant = 1; variant <= (recipe.varies ? VariantCount : 1); ++variant) {
            SCOPED_TRACE(std::string(target.sound) + std::to_string(variant) + ": " + target.reason);
            const std::vector<float>& samples = SamplesOf(recipe, variant);
            const Spectrogram picture = SpectrogramOf(samples);
            EXPECT_GE(LengthOf(picture), target.shortest);
            EXPECT_LE(CentreOf(picture), target.highest);
            EXPECT_LE(LossOnSmallSpeakers(samples), target.lost);
            EXPECT_LE(LoudnessOf(samples), target.loudest);
            EXPECT_GE(EnergyShareBelow(120, samples), target.bass);
            EXPECT_GE(CrestFactorOf(samples), target.crest);
        }
    }
}

TEST(Sounds, DifferBetweenWeaponsAndVaryBetweenShots) {
    constexpr const char* Weapons[] = {"Pistol",     "HeavyPistol", "Rifle",       "SubmachineGun",
                                       "MachineGun", "Shotgun",     "SniperRifle", "RocketLauncher"};
    std::vector<std::pair<const char*, Spectrogram>> shots;
    for (const char* weapon : Weapons) {
        for (int variant = 1; variant <= VariantCount; ++variant) {
            const Spectrogram picture = SpectrogramOf(SamplesOf(RecipeOf(weapon), variant));
            for (const auto& [other, shot] : shots) {
                // Comparing the pointers is enough here, since both come from the Weapons array.
                // Shots of the same weapon are exempt, because the loop further down sets its own
                // limits for variants.
                EXPECT_TRUE(other == weapon || SpectralDistance(shot, picture) >= 5)
                    << weapon << variant << " and " << other;
            }
            shots.emplace_back(weapon, picture);
        }
    }
    for (const Recipe& recipe : Recipes()) {
        SCOPED_TRACE(recipe.name);
        std::vector<Spectrogram> variants;
        // Testing varies in the condition skips recipes with a single variant before anything is
        // synthesised.
        for (int variant = 1; recipe.varies && variant <= VariantCount; ++variant) {
            variants.push_back(SpectrogramOf(SamplesOf(recipe, variant)));
            // Compares the newest variant with the earlier ones and stops before itself, where the
            // distance of 0 would fail. The third variant is thus compared with the first and
            // second. Below 2 the variants would sound repetitive, and above 8 they would no
            // longer pass as the same sound.
            for (size_t i = 0; i + 1 < variants.size(); ++i) {
                EXPECT_GE(SpectralDistance(variants[i], variants.back()), 2);
                EXPECT_LE(SpectralDistance(variants[i], variants.back()), 8);
            }
        }
    }
}

TEST(Sounds, AreDistinctForEachEvent) {
    constexpr const char* Events[] = {"TakingOurs", "TakingTheirs",  "PointOurs",       "PointTheirs", "DrawWeapon",
                                      "DrawBlade",  "EmptyMagazine", "PickUpWeapon",    "PickUp",      "Return",
                                      "Dash",       "GrenadePin",    "DischargeCharge", "Discharge"};
    std::vector<std::pair<std::string_view, Spectrogram>> all;
    for (const Recipe& recipe : Recipes()) {
        // Loops are left out of the comparison, and the first variant stands for the others.
        if (recipe.loopSeconds == 0) {
            all.emplace_back(recipe.name, SpectrogramOf(SamplesOf(recipe, 1)));
        }
    }
    for (const char* event : Events) {
        const Spectrogram picture = SpectrogramOf(SamplesOf(RecipeOf(event), 1));
        for (const auto& [name, other] : all) {
            // The list also contains the event itself, at distance 0, so it must be exempt. This
            // compares text, not pointers, because name is a string_view.
            EXPECT_TRUE(name == event || SpectralDistance(picture, other) >= 5) << event << " and " << name;
        }
    }
}

TEST(SoundMeasurements, AreCorrectForPureTones) {
    const std::vector<float> low = Tone(120, 0.5f);
    const std::vector<float> high = Tone(1000, 0.5f);
    EXPECT_NEAR(CentreOf(SpectrogramOf(high)), 1000, 100);
    // A peak of 0.5 is 6 decibels below full scale, and the average of a sine lies another 3 below
    // its peak.
    EXPECT_NEAR(LoudnessOf(high), -9, 0.7f); // decibels; a full-scale tone would measure -3
    EXPECT_GT(LossOnSmallSpeakers(low), 20);
    EXPECT_GT(EnergyShareBelow(240, low), 0.9f);
    EXPECT_LT(EnergyShareBelow(300, high), 0.05f);
    EXPECT_NEAR(CrestFactorOf(Tone(1000, 0.5f, 1)), 3, 0.1f)
        << "the peak of a pure tone is 3 decibels above its average";
    EXPECT_LT(LossOnSmallSpeakers(high), 0.5f);
    // The second tone has a tenth of the gain, 20 decibels less, yet the distance must stay near
    // 0.
    EXPECT_NEAR(SpectralDistance(SpectrogramOf(high), SpectrogramOf(Tone(1000, 0.05f))), 0, 0.1f)
        << "loudness doesn't count";
    EXPECT_GT(SpectralDistance(SpectrogramOf(high), SpectrogramOf(low)), 10);
    std::vector<float> knock = Tone(1000, 0.5f, 0.05f);
    // Appends silence up to half a second, so that the measurement can see the 50 millisecond tone
    // end. The length must come out between 15 and 65 milliseconds.
    knock.resize(SampleRate / 2);
    EXPECT_NEAR(LengthOf(SpectrogramOf(knock)), 40, 25);
}

TEST(Sounds, AreAudibleUnlessOthersMaskThem) {
    enum : uint64_t { Rumble = 1, Thunder, Whistle };
    struct Sound {
        uint64_t number;
        float hertz;
        float left;
        float right;
    };
    // Plays the sounds together for one moment and returns the numbers of those that remain
    // audible. Each call has its own analyser, so nothing carries over from the previous case.
    const auto findAudible = [](std::initializer_list<Sound> sounds) {
        MaskingAnalyser masking;
        for (const Sound& sound : sounds) {
            std::vector<float> ears;
            for (const float sample : Tone(sound.hertz, 0.3f, MaskingAnalyser::MomentSeconds)) {
                // The analyser takes interleaved stereo: one left and one right sample for each
                // moment in time.
                ears.insert(ears.end(), {sample * sound.left, sample * sound.right});
            }
            masking.Add(sound.number, ears);
        }
        return masking.EndMoment();
    };
    using SoundIds = std::vector<uint64_t>;
    EXPECT_EQ(findAudible({{Rumble, 250, 0.1f, 0}, {Whistle, 2000, 1, 0}}), (SoundIds{Rumble, Whistle}))
        << "different pitches don't mask each other";
    // At nearly the same pitch, a tenth of the gain is 20 decibels less, and Rumble is drowned
    // out. In the next case 0.7 is only 3 decibels less, so both are heard.
    EXPECT_EQ(findAudible({{Rumble, 250, 0.1f, 0}, {Thunder, 260, 1, 0}}), SoundIds{Thunder});
    EXPECT_EQ(findAudible({{Rumble, 250, 0.7f, 0}, {Thunder, 260, 1, 0}}), (SoundIds{Rumble, Thunder}));
    EXPECT_EQ(findAudible({{Rumble, 250, 0, 0.1f}, {Thunder, 260, 1, 0}}), (SoundIds{Rumble, Thunder}))
        << "audible at the other ear";
    // Nothing else plays here, so the absolute limit of hearing decides: the peak is 0.3 * 0.0001,
    // about 90 decibels below full scale.
    EXPECT_EQ(findAudible({{Rumble, 250, 0.0001f, 0}}), SoundIds{}) << "too quiet";
}
