#pragma once

#include "core/config/ConsoleConfigReader.h"
#include "match/SampleMatch.h"
#include "platform/host/Host.h"
#include "sandbox/Viewpoint.h"

#include <filesystem>

namespace sandbox {

/// A match with all that shows it and lets a person take part, in a host with or without a window.
class ShownMatch {
public:
    /// `player` counts from 1; others than the first lead themselves. Who has a mouse needs no help to aim.
    ShownMatch(platform::Host& host, const std::filesystem::path& configs, EView view = EView::Eyes, int player = 1,
               core::EGameMode mode = core::EGameMode::Deathmatch, bool helpsToAim = false, bool isDebug = false);

    core::Container& Container() { return _match.Container(); }
    std::vector<core::EntityId> Players() { return _match.Players(); }
    const Viewpoint& View() const { return _viewpoint; }

private:
    core::ConsoleConfigReader _reader;
    Viewpoint _viewpoint;
    core::Container _project;
    match::SampleMatch _match;
};

} // namespace sandbox
