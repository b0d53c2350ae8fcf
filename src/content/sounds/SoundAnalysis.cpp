#include "content/sounds/SoundAnalysis.h"

#include "content/sounds/Synthesis.h"

#include <algorithm>
#include <cmath>
#include <complex>
#include <numbers>
#include <numeric>
#include <utility>

namespace content {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr float Least = 1e-12f;

float Decibels(float power) {
    return 10 * std::log10(std::max(power, Least));
}

constexpr size_t Window = 1024; // samples

/// Computes the Fourier transform in place.
void Transform(std::span<std::complex<float>, Window> values) {
    static const std::vector<std::complex<float>> angles = [] {
        std::vector<std::complex<float>> all;
        for (size_t i = 0; i < Window / 2; ++i) {
            all.push_back(std::polar(1.0f, -2 * Pi * static_cast<float>(i) / Window));
        }
        return all;
    }();
    const size_t count = values.size();
    for (size_t i = 1, reversed = 0; i < count; ++i) {
        size_t bit = count / 2;
        for (; reversed & bit; bit /= 2) {
            reversed ^= bit;
        }
        reversed ^= bit;
        if (i < reversed) {
            std::swap(values[i], values[reversed]);
        }
    }
    for (size_t length = 2; length <= count; length *= 2) {
        for (size_t start = 0; start < count; start += length) {
            for (size_t i = 0; i < length / 2; ++i) {
                const std::complex<float> angle = angles[i * (count / length)];
                std::complex<float>& even = values[start + i];
                std::complex<float>& other = values[start + i + length / 2];
                // Multiplies the complex numbers without the standard operator's checks for infinity.
                const std::complex<float> odd(angle.real() * other.real() - angle.imag() * other.imag(),
                                              angle.real() * other.imag() + angle.imag() * other.real());
                other = even - odd;
                even += odd;
            }
        }
    }
}

/// A filter with a fixed frequency, given by its five coefficients.
struct Biquad {
    std::array<float, 3> in;
    std::array<float, 2> out;

    void Pass(std::vector<float>& samples) const {
        float in1 = 0, in2 = 0, out1 = 0, out2 = 0;
        for (float& sample : samples) {
            const float next = in[0] * sample + in[1] * in1 + in[2] * in2 - out[0] * out1 - out[1] * out2;
            in2 = std::exchange(in1, sample);
            out2 = std::exchange(out1, next);
            sample = next;
        }
    }
};

Biquad HighPass(float hertz, float resonance) {
    const float k = std::tan(Pi * hertz / SampleRate);
    const float all = 1 + k / resonance + k * k;
    return {{1 / all, -2 / all, 1 / all}, {2 * (k * k - 1) / all, (1 - k / resonance + k * k) / all}};
}

/// Returns a filter that amplifies high frequencies, as the listener's head does.
Biquad Shelf(float hertz, float decibels, float resonance) {
    const float k = std::tan(Pi * hertz / SampleRate);
    const float high = std::pow(10.0f, decibels / 20);
    const float middle = std::pow(high, 0.4996667741545416f);
    const float all = 1 + k / resonance + k * k;
    return {{(high + middle * k / resonance + k * k) / all, 2 * (k * k - high) / all,
             (high - middle * k / resonance + k * k) / all},
            {2 * (k * k - 1) / all, (1 - k / resonance + k * k) / all}};
}

float PowerOf(std::span<const float> samples) {
    float sum = 0;
    for (const float sample : samples) {
        sum += sample * sample;
    }
    return sum / static_cast<float>(std::max<size_t>(samples.size(), 1));
}

float PowerOf(const Spectrogram::Frame& frame) {
    return std::accumulate(frame.begin(), frame.end(), 0.0f);
}

float CentreOfBand(int band) {
    return 100 * std::pow(2.0f, static_cast<float>(band) / 3);
}

} // namespace

Spectrogram SpectrogramOf(std::span<const float> samples) {
    constexpr auto Step = static_cast<size_t>(Spectrogram::FrameSeconds * SampleRate);
    constexpr float BinHertz = static_cast<float>(SampleRate) / Window;
    const float halfBand = std::pow(2.0f, 1.0f / 6);

    static const std::vector<float> window = [] {
        std::vector<float> all;
        for (size_t i = 0; i < Window; ++i) {
            all.push_back(0.5f - 0.5f * std::cos(2 * Pi * static_cast<float>(i) / Window));
        }
        return all;
    }();

    Spectrogram picture;
    std::array<std::complex<float>, Window> values;
    for (size_t start = 0; start < samples.size(); start += Step) {
        for (size_t i = 0; i < Window; ++i) {
            const size_t place = start + i;
            values[i] = place >= Window / 2 && place - Window / 2 < samples.size()
                            ? samples[place - Window / 2] * window[i]
                            : 0;
        }
        Transform(values);
        Spectrogram::Frame frame{};
        for (int band = 0; band < Spectrogram::BandCount; ++band) {
            const float from = CentreOfBand(band) / halfBand / BinHertz + 0.5f;
            const float to = CentreOfBand(band) * halfBand / BinHertz + 0.5f;
            for (auto bin = static_cast<size_t>(from); bin < Window / 2 && static_cast<float>(bin) < to; ++bin) {
                const float low = std::max(from, static_cast<float>(bin));
                const float high = std::min(to, static_cast<float>(bin + 1));
                frame[band] += std::norm(values[bin]) * (high - low);
            }
        }
        for (float& power : frame) {
            // Converts the power in the window to the mean square of the samples.
            constexpr float MeanSquare = 16.0f / 3 / Window / Window;
            power *= MeanSquare;
        }
        picture.frames.push_back(frame);
    }
    return picture;
}

float LengthOf(const Spectrogram& picture) {
    std::vector<float> levels;
    for (const Spectrogram::Frame& frame : picture.frames) {
        levels.push_back(Decibels(PowerOf(frame)));
    }
    const auto loudest = std::ranges::max_element(levels);
    const auto last = std::find_if(levels.rbegin(), levels.rend(), [&](float level) { return level > *loudest - 10; });
    return static_cast<float>(last.base() - loudest) * Spectrogram::FrameSeconds * 1000;
}

float CentreOf(const Spectrogram& picture) {
    float sum = 0;
    float all = 0;
    for (const Spectrogram::Frame& frame : picture.frames) {
        for (int band = 0; band < Spectrogram::BandCount; ++band) {
            sum += frame[band] * CentreOfBand(band);
            all += frame[band];
        }
    }
    return sum / all;
}

float SpectralDistance(const Spectrogram& one, const Spectrogram& other) {
    constexpr float Depth = 30;         // decibels below the loudest cell; anything quieter is ignored
    constexpr size_t FramesPerCell = 3; // frames added up before comparing, to even out random noise
    const auto levels = [](const Spectrogram& picture) {
        std::vector<float> cells((picture.frames.size() / FramesPerCell + 1) * Spectrogram::BandCount);
        for (size_t i = 0; i < picture.frames.size(); ++i) {
            for (size_t band = 0; band < Spectrogram::BandCount; ++band) {
                cells[i / FramesPerCell * Spectrogram::BandCount + band] += picture.frames[i][band];
            }
        }
        const float loudest = Decibels(*std::ranges::max_element(cells));
        for (float& cell : cells) {
            cell = std::max(Decibels(cell) - loudest + Depth, 0.0f);
        }
        return cells;
    };
    std::vector<float> first = levels(one);
    std::vector<float> second = levels(other);
    first.resize(std::max(first.size(), second.size()));
    second.resize(first.size());
    float sum = 0;
    float count = 0;
    for (size_t i = 0; i < first.size(); ++i) {
        sum += std::abs(first[i] - second[i]);
        count += first[i] > 0 || second[i] > 0;
    }
    return sum / std::max(count, 1.0f);
}

float EnergyShareBelow(float hertz, std::span<const float> samples) {
    std::vector<float> rest(samples.begin(), samples.end());
    for (int pass = 0; pass < 2; ++pass) {
        HighPass(hertz, 0.7071f).Pass(rest);
    }
    return 1 - PowerOf(rest) / std::max(PowerOf(samples), Least);
}

float LossOnSmallSpeakers(std::span<const float> samples) {
    return -Decibels(1 - EnergyShareBelow(300, samples));
}

float CrestFactorOf(std::span<const float> samples) {
    constexpr size_t Moment = SampleRate * 2 / 5; // time over which ears average loudness
    constexpr size_t Step = Moment / 20;
    float loudest = 0;
    float peak = 0;
    for (size_t start = 0; start < samples.size(); start += Step) {
        const std::span<const float> moment = samples.subspan(start, std::min(Moment, samples.size() - start));
        loudest = std::max(loudest, PowerOf(moment) * static_cast<float>(moment.size()) / Moment);
        for (const float sample : moment) {
            peak = std::max(peak, sample * sample);
        }
    }
    return Decibels(peak) - Decibels(loudest);
}

float LoudnessOf(std::span<const float> samples) {
    std::vector<float> heard(samples.begin(), samples.end());
    Shelf(1681.9745f, 3.9998439f, 0.7071752f).Pass(heard);
    HighPass(38.135471f, 0.5003270f).Pass(heard);
    return Decibels(PowerOf(heard)) - 0.691f;
}

} // namespace content
