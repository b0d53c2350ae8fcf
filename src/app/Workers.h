#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <functional>
#include <type_traits>
#include <vector>

namespace app {

/// Implements PlayAll, for outcomes of `size` bytes.
std::vector<std::byte> PlayInProcesses(int32_t matches, int32_t processes, size_t size,
                                       const std::function<void(int32_t match, void* outcome)>& play);

/// Returns the results of `play` for all matches, in no particular order. The matches are numbered from 0, and several
/// processes play them at once. They can't share a process, because each needs its own global random number generator.
template <class TOutcome>
std::vector<TOutcome> PlayAll(int32_t matches, int32_t processes, const std::function<TOutcome(int32_t match)>& play) {
    static_assert(std::is_trivially_copyable_v<TOutcome>, "An outcome goes from one process to another.");
    const std::vector<std::byte> bytes =
        PlayInProcesses(matches, processes, sizeof(TOutcome),
                        [&](int32_t match, void* outcome) { *static_cast<TOutcome*>(outcome) = play(match); });
    std::vector<TOutcome> outcomes(static_cast<size_t>(matches));
    std::memcpy(outcomes.data(), bytes.data(), bytes.size());
    return outcomes;
}

} // namespace app
