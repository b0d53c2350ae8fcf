/*
 * Reads the effect library from JSON, checks its entries and looks them up by name. The Fault
 * methods return an empty string if an entry is fine, and otherwise a message that starts with the
 * field at fault.
 */
#include "platform/effects/EffectLibrary.h"

#include "core/Errors.h"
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
    // Compares each kind on its own, not their sum: two kinds with an Amount of 100 pass if Most
    // is 128. An effect without particles passes too.
    const auto hasRoom = [this](const ParticleKind& kind) { return kind.Amount <= Most; };
    return std::ranges::all_of(Particles, hasRoom) ? "" : "Most: expected at least the Amount of each particle kind";
}

// The result refers to the entry inside the table, so it must not outlive the library. EffectName
// only proves that a name is in the list of needed ones; the data may still lack it.
template <class T>
static const T& Get(const core::Dictionary<std::string, T>& table, std::string_view name) {
    if (const T* found = table.Find(std::string(name))) {
        return *found;
    }
    throw core::KeyNotFoundError(core::Format("Effects.json: there is no '{0}'", name));
}

const Effect& EffectLibrary::GetEffect(EffectName name) const {
    return Get(Effects, name.text);
}

const Ribbon& EffectLibrary::GetRibbon(RibbonName name) const {
    return Get(Ribbons, name.text);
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
