#pragma once

#include "core/collections/Collections.h"
#include "core/collections/Dictionary.h"
#include "core/logging/Logger.h"
#include "core/text/EnumName.h"
#include "shell/audio/AudioSettings.h"

namespace shell {

/// Finds the sound of an event's kind. Of two bindings of a kind the later one holds.
template <class Kind>
class SoundBindings {
public:
    explicit SoundBindings(const std::vector<SoundBinding<Kind>>& bindings) {
        for (const SoundBinding<Kind>& binding : bindings) {
            _entries.Set(binding.ClipKind, binding.Entries);
        }
    }

    /// Finds any of the kind's entries, or null; a kind without a binding is logged, but not the kind 0, which is none.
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
