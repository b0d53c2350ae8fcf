#pragma once

namespace core {
class DataCheck;
} // namespace core

namespace bots {

/// Whether matches of all modes can be played with what the designers have written.
void CheckMatchData(core::DataCheck& check);

} // namespace bots
