#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "match/ABTestConfig.h"
#include "shell/settings/VersionText.h"

#include <filesystem>
#include <optional>

// Some stores deliver the large files of a game beside it.

namespace shell {

/// The store's own way to fetch the large files. Devices without such a store have none.
class IExpansionFileDownloader {
public:
    virtual ~IExpansionFileDownloader() = default;
    /// The folder for the files; nothing where there is no room for them.
    virtual std::optional<std::filesystem::path> Folder() const = 0;
    /// The main file; nothing until it is there.
    virtual std::optional<std::filesystem::path> MainFile() const = 0;
    /// Called again in each frame, until the main file is there.
    virtual void Fetch() = 0;
};

/// Sees to it at the start that the game's large files are there. Nothing waits for it.
class ObbDownloadController final : public core::Implements<core::IContainerInitializable> {
public:
    ObbDownloadController(const match::ABTestConfig& config, core::Scheduler& scheduler,
                          IExpansionFileDownloader* downloader)
        : _build(config.BuildSettings), _scheduler(scheduler), _downloader(downloader) {
        _build.Version = VersionCodeHelper::GetVersion();
    }

    void InitializeContainer() override { _scheduler.Start(_checking, CheckObb()); }

private:
    core::Routine CheckObb();

    match::CurrentBuildSettings _build;
    core::Scheduler& _scheduler;
    IExpansionFileDownloader* _downloader;
    core::Lifetime _checking;
};

} // namespace shell
