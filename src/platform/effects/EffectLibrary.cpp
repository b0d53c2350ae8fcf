#include "platform/effects/EffectLibrary.h"

#include "core/config/DataFolder.h"
#include "core/config/Json.h"
#include "platform/effects/EffectTextures.h"

#include <algorithm>

namespace platform {

static std::string FaultOf(const std::string& picture) {
    return EffectTextures::Has(picture) ? "" : "Picture: there is no picture '" + picture + "'";
}

std::string ParticleKind::Fault() const {
    return FaultOf(Picture);
}

std::string Mark::Fault() const {
    return FaultOf(Picture);
}

std::string Ribbon::Fault() const {
    return FaultOf(Picture);
}

std::string Effect::Fault() const {
    const auto hasRoom = [this](const ParticleKind& kind) { return kind.Amount <= Most; };
    return std::ranges::all_of(Particles, hasRoom) ? "" : "Most: expected at least the Amount of each particle kind";
}

const EffectLibrary& EffectLibrary::Shared() {
    static const EffectLibrary book = [] {
        constexpr const char* File = "Effects.json";
        return Read(core::ReadDataFile(File), File);
    }();
    return book;
}

EffectLibrary EffectLibrary::Read(const std::string& text, const std::string& source) {
    return core::FromJson<EffectLibrary>(text, source, core::LogJsonWarning);
}

} // namespace platform
