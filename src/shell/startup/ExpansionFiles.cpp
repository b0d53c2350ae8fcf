/*
 * Fetches the main expansion file at startup if the build uses such files and both a downloader
 * and a folder exist.
 */
#include "shell/startup/ExpansionFiles.h"

#include "core/logging/Logger.h"

namespace shell {

core::Routine ObbDownloadController::CheckObb() {
    core::Logger::Log("Check OBB");
    core::Logger::Log("{0}", _build);
    if (!_build.UseAPKExpansionFiles) {
        co_return;
    }
    if (!_downloader) {
        core::Logger::LogWarning("The expansion-file downloader can be used only on an Android device!");
        co_return;
    }
    if (!_downloader->Folder()) {
        core::Logger::LogError("External storage is not available!");
        co_return;
    }
    // Skipped if the file is already there; otherwise Fetch runs once a frame.
    while (!_downloader->MainFile()) {
        core::Logger::Log("Download OBB");
        _downloader->Fetch();
        co_await core::NextFrame();
    }
}

} // namespace shell
