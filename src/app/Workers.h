#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <functional>
#include <type_traits>
#include <vector>

namespace app {

/// Does the work of PlayAll, for outcomes of that size.
std::vector<std::byte> PlayInProcesses(int32_t matches, int32_t processes, size_t size,
                                       const std::function<void(int32_t match, void* outcome)>& play);

/// What `play` returns for each match from 0 on, in any order. So many processes play them at once: matches can't share
/// one, for its random numbers are theirs.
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
