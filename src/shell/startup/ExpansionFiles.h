#pragma once

#include "core/container/Implements.h"
#include "core/mediation/Lifecycle.h"
#include "core/runtime/Scheduler.h"
#include "match/ABTestConfig.h"
#include "shell/settings/VersionText.h"

#include <filesystem>
#include <optional>

// Some app stores deliver the large files of a game separately.

namespace shell {

/// Downloads the game's large files through the app store. Not available on devices without such a store.
class IExpansionFileDownloader {
public:
    virtual ~IExpansionFileDownloader() = default;
    /// Returns the folder for the files, or nullopt if there is no storage for them.
    virtual std::optional<std::filesystem::path> Folder() const = 0;
    /// Returns the main file, or nullopt if it hasn't been downloaded yet.
    virtual std::optional<std::filesystem::path> MainFile() const = 0;
    /// Continues the download. Called every frame until the main file is complete.
    virtual void Fetch() = 0;
};

/// Downloads missing large files at startup, in the background.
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
