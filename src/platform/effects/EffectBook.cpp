/*
 * Loads effects and ribbons from JSON and rejects unsuitable limits at once, so that errors appear
 * on loading and not when an effect is played. OfGame finds the file and hands its text to Read,
 * which does all the checks.
 */
#include "platform/effects/EffectBook.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/config/Json.h"
#include "platform/effects/EffectPictures.h"

#include <fstream>

namespace platform {

static constexpr int MostMarks = 1000;
static constexpr int MostParticles = 100'000; // of one effect: more would stand still

const EffectBook& EffectBook::OfGame() {
    // Initialized once, on the first call. If reading throws, nothing is kept and the next call
    // tries again.
    static const EffectBook book = [] {
        const std::string path = core::DataPath("Effects.json");
        std::ifstream file(path);
        if (!file) {
            throw core::KeyNotFoundError("There are no effects in " + path);
        }
        return Read(std::string(std::istreambuf_iterator<char>(file), {}), path);
    }();
    return book;
}

EffectBook EffectBook::Read(const std::string& text, const std::string& source) {
    auto book = core::FromJson<EffectBook>(text, source, core::EUnknownKeys::Logged);
    for (const auto& [name, effect] : book.Effects) {
        if (effect.Most < 1 || effect.Most > MostParticles) {
            throw core::ArgumentError(source + ": the effect '" + name + "' has no room for particles, or too much");
        }
        if (effect.Mark) {
            // The result isn't used: the lookup is made here so that any error about the name
            // comes up during loading.
            EffectPictures::Find(effect.Mark->Picture);
            if (effect.Mark->Most < 1 || effect.Mark->Most > MostMarks) {
                throw core::ArgumentError(source + ": the effect '" + name + "' has no room for marks, or too much");
            }
        }
        for (const ParticleKind& kind : effect.Particles) {
            // An Amount of 200 with a Most of 128 is refused, because the first particles would
            // already exceed the limit.
            if (kind.Amount > effect.Most || kind.PerSecond > MostParticles) {
                throw core::ArgumentError(source + ": the effect '" + name + "' has no room for all its particles");
            }
            EffectPictures::Find(kind.Picture);
        }
    }
    for (const auto& [name, ribbon] : book.Ribbons) {
        EffectPictures::Find(ribbon.Picture);
    }
    return book;
}

} // namespace platform
