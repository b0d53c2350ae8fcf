#include "platform/effects/EffectBook.h"

#include "core/Errors.h"
#include "core/config/DataFolder.h"
#include "core/config/Json.h"
#include "platform/effects/EffectPictures.h"

#include <fstream>

namespace platform {

const EffectBook& EffectBook::OfGame() {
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
    auto book = core::FromJson<EffectBook>(text, source);
    for (const auto& [name, effect] : book.Effects) {
        if (effect.Most < 1) {
            throw core::ArgumentError(source + ": the effect '" + name + "' has no room for particles");
        }
        for (const ParticleKind& kind : effect.Particles) {
            EffectPictures::Find(kind.Picture);
        }
    }
    for (const auto& [name, ribbon] : book.Ribbons) {
        EffectPictures::Find(ribbon.Picture);
    }
    return book;
}

} // namespace platform
