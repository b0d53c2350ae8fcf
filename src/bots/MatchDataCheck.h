#pragma once

namespace core {
class DataCheck;
} // namespace core

namespace bots {

/// Checks that matches of all modes can be played with the designers' data.
void CheckMatchData(core::DataCheck& check);

} // namespace bots
