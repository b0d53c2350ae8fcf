#pragma once

#include "core/collections/Collections.h"
#include "core/collections/Dictionary.h"
#include "core/logging/Logger.h"
#include "core/text/EnumName.h"
#include "shell/audio/AudioSettings.h"

namespace shell {

/// Finds the sound for a kind of event. If a kind is bound twice, the later binding wins.
template <class Kind>
class SoundBindings {
public:
    explicit SoundBindings(const std::vector<SoundBinding<Kind>>& bindings) {
        for (const SoundBinding<Kind>& binding : bindings) {
            _entries.Set(binding.ClipKind, binding.Entries);
        }
    }

    /// Returns a random entry for this kind, or null if there is none. Logs a warning for kinds without a binding,
    /// except for kind 0, which means "no sound".
    const AudioClipEntry* TryGet(Kind kind) const {
        const std::vector<AudioClipEntry>* entries = _entries.Find(kind);
        if (!entries && kind != Kind{}) {
            core::Logger::LogWarning("AudioClipEntries were not found for {0}", core::EnumName(kind));
        }
        return entries && !entries->empty() ? &core::RandomElem(*entries) : nullptr;
    }

private:
    core::Dictionary<Kind, std::vector<AudioClipEntry>> _entries;
};

} // namespace shell
