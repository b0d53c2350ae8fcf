#include "content/sounds/Synthesis.h"

#include "core/Errors.h"
#include "core/random/Random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <numbers>

namespace content {

namespace {

constexpr float Silence = 0.001f;
constexpr float Ceiling = 0.9f;

float At(const Glide& glide, float seconds) {
    return glide.from > 0 ? glide.to * std::pow(glide.from / glide.to, std::exp(-seconds / glide.seconds)) : 0;
}

/// A two-pole filter whose frequency can change while it runs.
class Filter {
public:
    void Set(float hertz, float resonance) {
        _g = std::tan(std::numbers::pi_v<float> * std::min(hertz, 0.45f * SampleRate) / SampleRate);
        _k = 1 / resonance;
        _a = 1 / (1 + _g * (_g + _k));
    }
    void Take(float sample) {
        const float rest = sample - _second;
        const float middle = _a * (_first + _g * rest);
        low = _second + _g * middle;
        high = sample - _k * middle - low;
        _first = 2 * middle - _first;
        _second = 2 * low - _second;
    }

    float low = 0;
    float high = 0;

private:
    float _g = 0, _k = 1, _a = 1;
    float _first = 0, _second = 0;
};

class Oscillator {
public:
    /// Saw waves start at a random phase. As a result, the left and right channels and all voices of a tone differ,
    /// which makes the sound wide. All other waves start at the beginning of their cycle, which suits percussive
    /// sounds.
    Oscillator(Wave wave, core::Random& random)
        : _wave(wave), _random(random), _phase(wave == Wave::Saw ? static_cast<float>(random.NextDouble()) : 0) {}

    float Next(float hertz) {
        const float step = hertz / SampleRate;
        _phase += step;
        _phase -= std::floor(_phase);
        switch (_wave) {
        case Wave::Noise:
            return Any();
        case Wave::Grains:
            return _random.NextDouble() < step ? 8 * Any() : 0;
        case Wave::Sine:
            return std::sin(2 * std::numbers::pi_v<float> * _phase);
        case Wave::Triangle:
            return 1 - 4 * std::abs(_phase - 0.5f);
        case Wave::Saw:
            return 2 * _phase - 1;
        }
        return 0;
    }

private:
    float Any() { return static_cast<float>(2 * _random.NextDouble() - 1); }

    Wave _wave;
    core::Random& _random;
    float _phase;
};

/// The volume of a layer, sample by sample.
class Envelope {
public:
    explicit Envelope(const Layer& layer) : _layer(layer), _decay(std::pow(Silence, 1 / (layer.decay * SampleRate))) {}

    float At(float seconds) {
        if (seconds < _layer.attack) {
            return seconds / _layer.attack;
        }
        if (seconds > _layer.attack + _layer.hold) {
            _level *= _decay;
        }
        return _level;
    }

private:
    const Layer& _layer;
    float _decay;
    float _level = 1;
};

void Add(const Layer& layer, float tune, core::Random& random, std::vector<float>& samples) {
    constexpr size_t Step = 16; // samples between two updates of the filters
    Oscillator oscillator(layer.wave, random);
    Envelope envelope(layer);
    float hertz = 0;
    Filter highPass;
    Filter lowPass;
    const auto first = static_cast<size_t>(layer.start * SampleRate);
    const auto length = static_cast<size_t>((layer.attack + layer.hold + layer.decay) * SampleRate);
    for (size_t i = 0; i < length && first + i < samples.size(); ++i) {
        const float seconds = static_cast<float>(i) / SampleRate;
        if (i % Step == 0) {
            hertz = At(layer.pitch, seconds) * tune;
            highPass.Set(At(layer.highPass, seconds) * tune, layer.resonance);
            lowPass.Set(At(layer.lowPass, seconds) * tune, layer.resonance);
        }
        float sample = oscillator.Next(hertz);
        if (layer.highPass.from > 0) {
            highPass.Take(sample);
            sample = highPass.high;
        }
        if (layer.lowPass.from > 0) {
            lowPass.Take(sample);
            sample = lowPass.low;
        }
        samples[first + i] += sample * layer.gain * envelope.At(seconds);
    }
}

/// Adds reverb: echoes that grow denser and duller, as between walls.
void AddReverb(float amount, std::vector<float>& samples) {
    struct Echo {
        std::vector<float> line;
        float back;
        float dull = 0;
        size_t place = 0;

        float Take(float sample) {
            float& cell = line[place];
            place = (place + 1) % line.size();
            const float heard = cell;
            dull += 0.35f * (heard - dull);
            cell = sample + dull * back;
            return heard;
        }
    };
    std::array<Echo, 6> echoes;
    // The lengths are in samples. They have no common factors, because those would make the echoes ring.
    constexpr std::array Lengths{1433, 1801, 2269, 2647, 3181, 3671};
    for (size_t i = 0; i < echoes.size(); ++i) {
        echoes[i] = {std::vector<float>(Lengths[i]), 0.78f};
    }
    std::array<std::vector<float>, 2> scatters{std::vector<float>(241), std::vector<float>(563)};
    for (size_t i = 0; i < samples.size(); ++i) {
        float sum = 0;
        for (Echo& echo : echoes) {
            sum += echo.Take(samples[i]);
        }
        for (std::vector<float>& scatter : scatters) { // rough walls scatter the sound
            constexpr float Roughness = 0.6f;
            float& cell = scatter[i % scatter.size()];
            const float heard = cell - Roughness * sum;
            cell = sum + Roughness * heard;
            sum = heard;
        }
        samples[i] += amount * sum / echoes.size();
    }
}

/// Makes a loop seamless by crossfading its end into its beginning.
void Close(std::vector<float>& samples, size_t length) {
    const size_t seam = samples.size() - length;
    for (size_t i = 0; i < seam; ++i) {
        const float part = static_cast<float>(i) / static_cast<float>(seam);
        samples[i] = samples[i] * std::sqrt(part) + samples[length + i] * std::sqrt(1 - part);
    }
    samples.resize(length);
}

/// Adds everything past the loop's end to its beginning.
void Fold(std::vector<float>& samples, size_t length) {
    for (size_t i = length; i < samples.size(); ++i) {
        samples[i % length] += samples[i];
    }
    samples.resize(length);
}

/// Removes the inaudible end, and fades out to avoid a click.
void Trim(std::vector<float>& samples) {
    constexpr size_t EndFade = SampleRate / 50;
    const auto last = std::find_if(samples.rbegin(), samples.rend(), [](float s) { return std::abs(s) > Silence; });
    samples.resize(std::min<size_t>(samples.size(), samples.rend() - last + EndFade));
    for (size_t i = 0; i < std::min(EndFade, samples.size()); ++i) {
        samples[samples.size() - 1 - i] *= static_cast<float>(i) / EndFade;
    }
}

/// Brings a sound to the given loudness. Peaks are rounded off instead of clipped.
void Master(float loudness, std::vector<float>& samples) {
    Filter rumble;
    rumble.Set(35, 0.7f);
    for (float& sample : samples) {
        rumble.Take(sample);
        sample = rumble.high;
    }
    std::vector<float> bent = samples;
    float gain = 1;
    // Several passes, because rounding off the peaks makes the sound quieter again.
    for (int pass = 0; pass < 8; ++pass) {
        gain *= std::pow(10.0f, (loudness - Loudness(bent)) / 20);
        std::ranges::transform(samples, bent.begin(),
                               [=](float sample) { return Ceiling * std::tanh(sample * gain / Ceiling); });
    }
    samples = std::move(bent);
}

/// Returns the layers of one variant. The first variant is unchanged. In the others, layers become louder or quieter,
/// longer or shorter, and brighter or duller. Deep thumps keep their volume.
std::vector<Layer> Bend(std::vector<Layer> layers, int variant) {
    constexpr float Gain = 1.78f; // 5 decibels
    constexpr float Fade = 1.35f;
    constexpr float Band = 1.2f;
    if (variant == 1) {
        return layers;
    }
    for (size_t i = 0; i < layers.size(); ++i) {
        const size_t lean = i / static_cast<size_t>(variant - 1) + static_cast<size_t>(variant);
        const auto bend = [&](float amount, size_t lean) { return lean % 2 == 0 ? 1 / amount : amount; };
        Layer& layer = layers[i];
        const bool isBass = layer.wave == Wave::Sine && layer.pitch.to < 120;
        layer.gain *= isBass ? 1 : bend(Gain, lean);
        layer.decay *= bend(Fade, lean + i);
        for (float* hertz : {&layer.highPass.from, &layer.highPass.to, &layer.lowPass.from, &layer.lowPass.to}) {
            *hertz *= bend(Band, lean + 1);
        }
    }
    return layers;
}

} // namespace

std::vector<float> Synthesize(const Recipe& recipe, int variant, int side) {
    constexpr float ReverbSeconds = 0.9f;
    constexpr float SeamSeconds = 0.3f;
    core::Random random(variant);
    const float tune = variant == 1 ? 1 : 0.94f + 0.12f * static_cast<float>(random.NextDouble());
    if (side != 0) {
        random = core::Random(VariantCount + variant); // so that the noise differs between the sides
    }

    const std::vector<Layer> layers = Bend(recipe.layers, variant);
    float seconds = 0;
    for (const Layer& layer : layers) {
        seconds = std::max(seconds, layer.start + layer.attack + layer.hold + layer.decay);
    }
    const bool isSeamless = recipe.loopSeconds > 0 && !recipe.hasOverlappingTail;
    seconds = isSeamless ? recipe.loopSeconds + SeamSeconds : seconds + (recipe.reverb > 0 ? ReverbSeconds : 0);

    std::vector<float> samples(static_cast<size_t>(seconds * SampleRate));
    for (const Layer& layer : layers) {
        Add(layer, tune, random, samples);
    }
    for (float& sample : samples) {
        sample = std::tanh(sample * recipe.drive);
    }
    if (recipe.reverb > 0) {
        AddReverb(recipe.reverb, samples);
    }
    const auto length = static_cast<size_t>(std::lround(recipe.loopSeconds * SampleRate));
    if (recipe.hasOverlappingTail) {
        Fold(samples, length);
    }
    Master(recipe.loudness, samples);
    if (isSeamless) {
        Close(samples, length);
    } else if (!recipe.hasOverlappingTail) {
        Trim(samples);
    }
    return samples;
}

float Loudness(std::span<const float> samples) {
    constexpr size_t Moment = SampleRate / 20;
    Filter bass; // low frequencies are removed, because ears are less sensitive to them
    bass.Set(200, 0.7f);
    float loudest = 0;
    for (size_t start = 0; start < samples.size(); start += Moment) {
        float sum = 0;
        for (const float sample : samples.subspan(start, std::min(Moment, samples.size() - start))) {
            bass.Take(sample);
            sum += bass.high * bass.high;
        }
        loudest = std::max(loudest, sum / Moment);
    }
    return 10 * std::log10(std::max(loudest, 1e-12f));
}

void WriteWave(const std::filesystem::path& path, std::span<const float> samples, uint16_t channels) {
    const auto size = static_cast<uint32_t>(samples.size() * sizeof(int16_t));
    std::ofstream file(path, std::ios::binary);
    const auto write = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof(value)); };
    file << "RIFF";
    write(size + 36);
    file << "WAVEfmt ";
    write(uint32_t(16));
    write(uint16_t(1)); // uncompressed samples
    write(channels);
    write(uint32_t(SampleRate));
    write(uint32_t(SampleRate * channels * sizeof(int16_t)));
    write(uint16_t(channels * sizeof(int16_t)));
    write(uint16_t(16));
    file << "data";
    write(size);
    for (const float sample : samples) {
        write(static_cast<int16_t>(std::lround(sample * 32767)));
    }
    if (!file.flush()) {
        throw core::Error("Cannot write " + path.string());
    }
}

static std::vector<float> Interleave(const std::vector<float>& left, const std::vector<float>& right) {
    std::vector<float> both;
    both.reserve(2 * left.size());
    for (size_t i = 0; i < left.size(); ++i) {
        both.insert(both.end(), {left[i], right[i]});
    }
    return both;
}

void WriteSounds(const std::filesystem::path& folder) {
    std::filesystem::create_directories(folder);
    for (const Recipe& recipe : Recipes()) {
        for (int variant = 1; variant <= (recipe.varies ? VariantCount : 1); ++variant) {
            const std::string number = recipe.varies ? std::to_string(variant) : "";
            std::vector<float> samples = Synthesize(recipe, variant);
            if (recipe.isStereo) {
                samples = Interleave(samples, Synthesize(recipe, variant, 1));
            }
            WriteWave(folder / (std::string(recipe.name) + number + ".wav"), samples, recipe.isStereo ? 2 : 1);
        }
    }
}

} // namespace content
